#pragma once

#include "battle/SmokeTarget.h"
#include "places/TriggerVolumeData.h"
#include "soldiers/ActorData.h"
#include "soldiers/Fighter.h"

#include <array>
#include <unordered_map>
#include <vector>

class Actor;
class AiActorController;
class DamageZone;
class Ladder;
class SpawnPoint;
class SpeedLimitZone;
class Squad;
class Vehicle;

using ActorList = std::vector<Ref<Actor>>;

/// Everything that acts in one level. Pairs of lists go by team.
struct LevelRegistry
{
    /// Scripts may have removed some.
    template <class Visit>
    void EachActor(const Visit& visit) const
    {
        for (const Ref<Fighter> actor : actors)
            if (actor)
                visit(*actor);
    }

    // A soldier's place in the first three lists is his actorIndex, that in his team's list his
    // teamActorIndex. He keeps both, dead or alive.
    ActorList actors;
    std::vector<Ref<AiActorController>> aiActorControllers; // none for the player
    std::vector<ActorData> actorData;
    std::array<ActorList, 2> actorsOnTeam, aliveActors;
    Ref<Fighter> player;
    int playerActorIndex = -1;
    int team0Bots = 0, team1Bots = 0;

    std::vector<Ref<SpawnPoint>> spawnPoints; // capture points too
    std::array<std::vector<Ref<Squad>>, 2> squadsOnTeam;
    std::vector<Ref<Vehicle>> vehicles;
    std::unordered_map<Ref<SpawnPoint>, std::vector<Ref<Vehicle>>> availableVehiclesBySpawnPoint;
    std::vector<Ref<Ladder>> ladders;
    std::vector<Ref<DamageZone>> damageZones;
    std::vector<Ref<SpeedLimitZone>> speedLimitZones;
    std::vector<TriggerVolumeRuntimeData> activeTriggers;
    std::vector<TriggerVolumeActorState> triggerStates;
    std::array<std::vector<SmokeTarget>, 2> smokeTargets;
};
