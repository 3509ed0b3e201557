#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <vector>

class Actor;
class ActorController;
class AiActorController;
class SquadCluster;
class Vehicle;

/// Soldiers who stay together.
class Squad : public Object
{
public:
    bool CanLeadCluster() const { return false; }
    void CreateHostCluster() {}
    void PlayerSquadTakeOverSquadVehicle(Vehicle&) {}

    int team = 0;
    std::vector<Ref<ActorController>> members; // in the order in which they joined
    std::vector<Ref<AiActorController>> aiMembers;
    Ref<Actor> attackTarget;
    Ref<Vehicle> squadVehicle;
    Ref<SquadCluster> hostCluster; // which it leads
};
