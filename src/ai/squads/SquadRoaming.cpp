/*
 * Keeps a squad with a vehicle on the move between spawn points. PopulateRoamingList gathers the
 * places its vehicle can get to, UpdateRoaming decides by arrival and two timers when a target is
 * done with, and RoamToNewTarget picks the next. It prefers the order's own position, then a
 * return home, then a stroll if the list is empty, and else a random place from the list.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <utility>

namespace
{
constexpr float ROAM_KEEP_TARGET_MIN_TIME = 30, ROAM_KEEP_TARGET_MAX_TIME = 60,
                ROAM_KEEP_TARGET_MIN_TIME_AIRCRAFT = 10, ROAM_KEEP_TARGET_MAX_TIME_AIRCRAFT = 20; // seconds
}

void Squad::ChangeToRoamOrder()
{
    // The source is carried over because PopulateRoamingList checks connections from it and
    // ComesHome returns to it.
    const Ref<SpawnPoint> source = order->source, target = order->target;
    AssignOrder(OrderManager::Make(OrderType::Roam, source, target, true));
    isCarryingOutOrder = true;
}

/// Wherever the vehicle can go.
void Squad::PopulateRoamingList()
{
    roamingList.clear();
    if (!squadVehicle)
        return;
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        // Aircraft need no connection, boats one by water, all others one by land; the point's
        // filter is asked in each case.
        const bool canGo = squadVehicle->IsAircraft() ||
                           (squadVehicle->IsWatercraft()
                                ? SpawnPointNeighborManager::HasWaterConnection(order->source, spawn)
                                : SpawnPointNeighborManager::HasLandConnection(order->source, spawn));
        if (canGo && spawn->vehicleFilter.VehiclePassesFilter(*squadVehicle))
            roamingList.push_back(spawn);
    }
}

void Squad::UpdateRoaming()
{
    if (!squadVehicle)
        return RequestNewOrder();
    const bool hasArrived =
        !leader->HasPath() || IsNear(leader->PathEndPoint(), squadVehicle->roamCompleteDistance);
    // Arriving early isn't enough, as roamKeepTargetAction has to run out as well. A vehicle that
    // never arrives gets another target after 30 to 60 seconds, an aircraft after 10 to 20.
    if (roamKeepTargetAction.TrueDone() && (hasArrived || roamChangeTargetAction.TrueDone()))
        RoamToNewTarget();
}

/// Planes do after each attack, and circle above their airfield for a moment before they set out again.
bool Squad::ComesHome()
{
    // Reading the flag clears it, so one attack brings one return at most. The old isComingHome is
    // still read in the next statement, so two returns never follow each other directly.
    const bool hasAttacked = std::exchange(hasAttackedFromAir, false);
    isComingHome = hasAttacked && !isComingHome && squadVehicle->targetType == TargetType::AirFastMover &&
                   order->source && order->source->owner == team;
    return isComingHome;
}

void Squad::RoamToNewTarget()
{
    roamKeepTargetAction.Start();
    roamChangeTargetAction.StartLifetime(
        squadVehicle->IsAircraft()
            ? Random::Range(ROAM_KEEP_TARGET_MIN_TIME_AIRCRAFT, ROAM_KEEP_TARGET_MAX_TIME_AIRCRAFT)
            : Random::Range(ROAM_KEEP_TARGET_MIN_TIME, ROAM_KEEP_TARGET_MAX_TIME));
    if (order->hasOverrideTargetPosition)
        return MoveTo(order->overrideTargetPosition);
    if (ComesHome())
        return MoveTo(order->source->GetTransform().GetPosition());
    if (roamingList.empty())
    {
        constexpr float stroll = 100; // metres
        const Quaternion turn = Quaternion::Euler({0, Random::Range(0, 360), 0});
        // Turns a vector of 100 metres around the vertical axis by a random angle, so the stroll
        // goes in any direction from the leader.
        return MoveTo(leader->actor->Position() + turn * Vector3(0, 0, stroll));
    }
    Ref<SpawnPoint> next = Random::Pick(roamingList);
    // Places of the own team are drawn again once, and the second draw stands. If half of an
    // evenly drawn list is theirs, the chance of going to one falls from 1/2 to 1/4.
    if (next->owner == team)
        next = Random::Pick(roamingList);
    MoveTo(next->RandomPositionInCaptureZone());
}
