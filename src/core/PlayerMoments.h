#pragma once

#include "engine/scene/Event.h"

/// What the player does and lives through, for whoever works around the game: adverts, tasks, rewards. The
/// game only says so, and waits for nobody. Deaths and announcements of the battle are news of its own.
struct PlayerMoments
{
    // Of his soldier
    Event<> onRunning;   // in every frame
    Event<> onReloading; // asked for, even if there is nothing to reload
    Event<> onKnockedOver, onDied;

    // Of the battle
    Event<> onJoined;     // he goes there for the first time
    Event<> onBattleSeen; // in every frame
    Event<> onFlagNear, onResultShown;

    // Of the screens
    Event<> onMapEnlarged, onLoadoutOpened, onWeaponChosen, onAmmoBoxTaken;
    Event<> onSettingsOpened, onMenuButton, onAutoFireSwitched;
    Event<> onQuitting; // whoever listens ends the game

    // Of the main menu
    Event<> onMapsSeen, onMapTouched, onMenuSettingsOpened, onBattleChosen;

    // Of what he has earned
    Event<> onLeagueReward, onTaskRewarded;

    // Of the first screen
    Event<> onLoginSeen; // now and then
    Event<> onSinglePlayer;

    // Of what fingers touch
    Event<> onRunButton, onAimButton, onActionButton;
};

inline PlayerMoments playerMoments;
