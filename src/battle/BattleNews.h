#pragma once

#include "engine/scene/Event.h"
#include "engine/scene/Ref.h"

#include <string>

class AiActorController;
class Fighter;
class SpawnPoint;
class Vehicle;

/// What those hear who watch a battle without taking part: displays, tasks, services. Whatever scripts may
/// hear as well is one of their events instead; what the player's own soldier feels, his controller tells.
struct BattleNews
{
    struct Kill
    {
        Ref<Fighter> killer, dead;
        bool byBomb = false, byGrenade = false; // that was thrown
    };
    struct Announcement
    {
        std::string text;
        float seconds = 3.5f;
    };

    Event<Kill> onKill; // the dead one's last moment alive
    Event<Announcement> onAnnouncement;
    Event<Ref<AiActorController>> onDetection; // he begins to make the player out
    Event<> onTimeToChoose;                    // weapons and a place, for the player
    Event<> onStartNear;                       // a few seconds before the enemy can be there
    Event<int> onWin;                          // the team; a script may still keep them fighting
    Event<bool> onEnd;                         // nobody does; true: bots fight on all the same
    Event<Ref<Vehicle>> onNewVehicle;
    Event<int> onTeamDressed;              // it has its uniforms for this battle
    Event<Ref<SpawnPoint>> onPlaceChanged; // somebody else owns it, or nobody fights over it any more
    Event<Ref<Fighter>> onRecordChanged;   // he has a new score, or another name

    void Announce(const std::string& text, float seconds = 3.5f)
    {
        onAnnouncement.Raise(Announcement{text, seconds});
    }
};

inline BattleNews battleNews;
