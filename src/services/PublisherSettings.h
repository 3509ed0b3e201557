#pragma once

#include "engine/scene/Class.h"

#include <array>
#include <string>
#include <vector>

/// What the publisher sets for all players. Files from elsewhere may hold more than this, or less.
struct PublisherSettings
{
    static void Describe(Class<PublisherSettings>& type);

    /// Throws ContentError if it can't be one.
    static PublisherSettings Read(const std::string& json);

    static PublisherSettings ins; // what counts now

    std::string version; // there is none without one

    // The first start
    bool OpenDL = false; // asks for the player's consent
    int NetworkModeUnlockMatchCount = 3;
    std::string newGameImageURL, newGameClickURL;

    // Adverts: which kinds there are, and which network is asked first
    bool EnableADBanner = true, EnableADReward = true, EnableNewChaPing = true; // "ChaPing" fill the screen
    bool WeaponsAD = false;    // silences the numbered points
    bool SimulatedAds = false; // cards stand in for the networks
    std::vector<std::string> OrderADBanner, OrderADFullScreen, OrderADReward;
    int BlanceTime = 10;                                    // seconds between two adverts for falling over
    int FirstFullDjsTime = 0, FullDJS = 0, ChaPingTime = 0; // seconds between others, see AdPauses

    // At numbered points of the game: how often what comes, and where it stands
    std::array<std::string, 42> AdPoint; // from 1 on
    std::array<std::string, 19> AdPos;

    // Codes of what is shown at certain buttons and moments; 0: nothing
    int EnableADMain = 0, EnableADMainSingle = 0, EnableADBattleUIRun = 0, EnableADBattleUIJump = 0,
        EnableADBattleUIAim = 0, EnableADBattleUISetting = 0, EnableADSceneLoading = 0, EnableADBattleDie = 0;
};
