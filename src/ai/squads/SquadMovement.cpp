/*
 * Plans a squad's trips as legs and takes it through them. PlanTrip builds the legs,
 * IssueMovePathSegmentQueue starts the first and queues the rest, and OnLeaderPathDone issues the
 * next when the leader has arrived. Only a leader who is a bot is given the path; the other bots
 * just leave cover and vehicles that aren't the squad's. Trips over water put legs to landing
 * zones before the last one, which ends in the capture zone.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/ways/LandingZone.h"
#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

void Squad::MoveTo(const Vector3& point)
{
    // Without this the squad would go on with the rest of its former trip after reaching the
    // point.
    ClearMovePathQueue();
    IssueMovePathSegment({point});
}

void Squad::MoveToSpawnPoint(SpawnPoint& spawn)
{
    IssueMovePathSegmentQueue(PlanTrip(spawn));
}

void Squad::IssueMovePathSegmentQueue(std::vector<MovePathSegment> legs)
{
    // Needs at least one leg, for begin() + 1 and front() alike; PlanTrip sees to that by
    // appending the capture zone at the end.
    pathSegmentQueue.assign(legs.begin() + 1, legs.end());
    IssueMovePathSegment(legs.front());
}

void Squad::IssueMovePathSegment(const MovePathSegment& leg)
{
    const MovePathSegment next = leg; // the active one may have been meant
    activePathSegment = next;
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->LeaveCover();
        // The squad's own vehicle is what they travel in, so they get out of others only.
        if (bot->actor->IsSeated() && bot->actor->seat->vehicle != squadVehicle)
            bot->LeaveVehicle();
    }
    leader->LookAt(next.destination);
    leader->actor->EmoteMove();
    // A player who leads finds his way himself.
    if (auto* const bot = dynamic_cast<AiActorController*>(&*leader))
        bot->Goto(next);
}

void Squad::ReissueLastMoveSegment()
{
    // The queue is left as it is, so later legs still follow.
    if (activePathSegment)
        IssueMovePathSegment(*activePathSegment);
}

void Squad::OnLeaderPathDone()
{
    // Comes before the next leg is issued, so that the leg after a landing begins without the
    // vehicle.
    if (activePathSegment && activePathSegment->exitVehicleOnComplete)
        ExitVehicle();
    activePathSegment.reset();
    if (pathSegmentQueue.empty())
        return;
    // Copied, since pop_front destroys the element it came from.
    const MovePathSegment next = pathSegmentQueue.front();
    pathSegmentQueue.pop_front();
    IssueMovePathSegment(next);
}

std::vector<MovePathSegment> Squad::PlanTrip(SpawnPoint& to) const
{
    std::vector<MovePathSegment> legs;
    if (squadVehicle && squadVehicle->IsAmphibious())
    {
        const Ref<SpawnPoint> from = ActorManager::ClosestSpawnPoint(leader->actor->Position());
        const bool isInWater = squadVehicle->IsInWater();
        // Once afloat there is no choice to make and no leg to a starting beach. If no landing
        // zone is found, the legs stay empty and only the one to the capture zone remains.
        if (isInWater || GoesByWater(*from, to))
            legs = PlanWaterLegs(*from, to, !isInWater);
    }
    else if (squadVehicle && squadVehicle->IsWatercraft() && !to.landingZones.empty())
    {
        constexpr float beach = 6; // metres
        const LandingZone& zone = *Random::Pick(to.landingZones);
        const Vector3 landing = zone.GetLandingPoint();
        // The appended node lies 6 metres beyond the landing point in the zone's forward
        // direction. The squad gets out at the end of this leg and does the last one on foot.
        legs.push_back({.destination = landing,
                        .appendedNodes = {landing + zone.GetTransform().GetForward() * beach},
                        .exitVehicleOnComplete = true});
    }
    legs.push_back({to.RandomPositionInCaptureZone()});
    return legs;
}

/// Whether those who could drive had better swim.
bool Squad::GoesByWater(SpawnPoint& from, SpawnPoint& to)
{
    if (&from == &to)
        return false;
    const SpawnPointNeighbor* const link = SpawnPointNeighborManager::GetNeighborInfo(from, to);
    const bool canLand = !from.landingZones.empty() || !to.landingZones.empty(),
               canSwim = canLand && link && link->waterConnection;
    // Without a way by land it has to be water, even if neither point has a landing zone of its
    // own.
    if (!SpawnPointNeighborManager::HasLandConnection(from, to))
        return true;
    // Where a car could get there too, a draw below 0.7 keeps the squad on land; the rest swim.
    return canSwim && !(SpawnPointNeighborManager::IsConnectedByNavmesh(from, to, PathfindingBoxType::Car) &&
                        Random::Value() < 0.7f);
}

/// To a landing zone, across, and ashore at another. Nothing when there are no such places.
std::vector<MovePathSegment> Squad::PlanWaterLegs(const SpawnPoint& from, const SpawnPoint& to,
                                                  bool startsOnLand) const
{
    const auto find = [](const SpawnPoint& point, const Vector3& place) {
        // A point without landing zones borrows the closest one on the map, which may not exist
        // either.
        return point.landingZones.empty() ? ActorManager::ClosestLandingZone(place)
                                          : Random::Pick(point.landingZones);
    };
    std::vector<MovePathSegment> legs;
    if (startsOnLand)
    {
        const Ref<LandingZone> start = find(from, leader->actor->Position());
        // Returns nothing rather than half a crossing, and PlanTrip then heads straight for the
        // capture zone.
        if (!start)
            return {};
        legs.push_back({start->GetLandingPoint()});
    }
    const Ref<LandingZone> landing = find(to, to.GetTransform().GetPosition());
    if (!landing)
        return {};
    // Only this leg asks for the boat graph; the one to the starting beach leaves graphType at its
    // default.
    legs.push_back({.destination = landing->GetLandingPoint(), .graphType = PathfindingBoxType::Boat});
    return legs;
}

bool Squad::CanReachSpawnPoint(const SpawnPoint& spawn) const
{
    // Checked first, so that the point's filter holds for aircraft and for vehicles with a player
    // inside too.
    if (squadVehicle && !spawn.vehicleFilter.VehiclePassesFilter(*squadVehicle))
        return false;
    if (squadVehicle && (squadVehicle->IsAircraft() || squadVehicle->playerIsInside))
        return true;
    if (leader->actor->parachuteDeployed)
        return true; // he'll see where he lands
    const auto* const bot = dynamic_cast<const AiActorController*>(&*leader);
    const PathfindingBoxType type = bot ? bot->GetPathfindingGraphType() : PathfindingBoxType::Infantry;
    if (PathfindingManager::GetGraphMask(type) == 0)
        return true; // open ground
    const NavNode ground = PathfindingManager::FindClosestNode(leader->actor->Position(), type);
    // Reachable means that the leader's nearest node and the point lie in the same area of the
    // graph. Without a node near him the answer is no.
    return ground && ground.GetArea() == SpawnPointNeighborManager::GetClosestNavmeshArea(spawn, type);
}
