/*
 * Works out how fast a squad may go and what each of its vehicles drives after. GetMaxTopSpeed
 * gives the squad's own pace, from which SquadCluster forms the common limit, and
 * GetSpeedRestriction hands that limit back to host and children. A squad with a parent can't lead
 * a cluster, and joining a parent destroys the cluster it hosts.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadCluster.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
constexpr float INFANTRY_MAX_SPEED_OUTSIDE_COMBAT = 5.5f, INFANTRY_MAX_SPEED_IN_COMBAT = 3.2f,
                INFANTRY_COVER_CLUSTER_SPEED = 2; // metres per second
}

/// Ground vehicles of a squad drive one behind the other.
Vector3 Squad::GetVehicleConvoyFollowTarget(const Vehicle& vehicle) const
{
    std::vector<const Vehicle*> convoy;
    for (const Ref<ActorController>& member : members)
        if (const Ref<Seat> seat = member->actor->seat;
            seat && !seat->vehicle->IsAircraft() &&
            std::ranges::find(convoy, &*seat->vehicle) == convoy.end())
            convoy.push_back(&*seat->vehicle);
    // The convoy follows the order of members, each vehicle once. The second gets the place of the
    // first; the first, or a vehicle that isn't in the list, gets the leader's place.
    const auto place = std::ranges::find(convoy, &vehicle);
    return place == convoy.begin() || place == convoy.end() ? leader->actor->Position()
                                                            : place[-1]->GetTransform().GetPosition();
}

bool Squad::IsInVehicleFollowerRange(const Vehicle& vehicle) const
{
    // A pathingRadius of 2 allows 26 metres.
    return Distance(GetVehicleConvoyFollowTarget(vehicle), vehicle.GetTransform().GetPosition()) <
           3 * vehicle.pathingRadius + 20;
}

float Squad::GetMaxTopSpeed() const
{
    // A car with a topSpeed of 20 counts as 16, but only once all are seated; until then the squad
    // goes at the pace of infantry in combat.
    if (squadVehicle && squadVehicle->IsLandcraft())
        return EveryoneSeatedInSquadVehicle() ? squadVehicle->topSpeed * 0.8f : INFANTRY_MAX_SPEED_IN_COMBAT;
    if (anyMemberIsInTemporaryCover)
        return INFANTRY_COVER_CLUSTER_SPEED;
    return IsTakingFire() ? INFANTRY_MAX_SPEED_IN_COMBAT : INFANTRY_MAX_SPEED_OUTSIDE_COMBAT;
}

float Squad::GetSpeedRestriction() const
{
    const Ref<SquadCluster>& cluster = hostCluster ? hostCluster : parentCluster;
    if (!cluster || !cluster->ShouldRestrictSpeed())
        return infinity;
    // The bonus is for children only: with a limit of 5.5 a child that lags behind may go 6.5, the
    // host 5.5.
    return cluster->GetMaxAllowedSpeed() + (hostCluster ? 0 : bonusSpeedInParentCluster);
}

bool Squad::CanLeadCluster() const
{
    return !parentCluster && squadVehicle && squadVehicle->IsLandcraft() && !squadVehicle->IsInWater() &&
           EveryoneSeatedInSquadVehicle();
}

void Squad::CreateHostCluster()
{
    hostCluster = *new SquadCluster(*this);
}

void Squad::JoinParentCluster(SquadCluster& cluster)
{
    // Destroy releases the squads that follow this one and clears hostCluster, which
    // GetSpeedRestriction would otherwise prefer to the new parent.
    if (hostCluster)
        hostCluster->Destroy();
    parentCluster = cluster;
    cluster.AddChild(*this);
}

void Squad::LeaveParentCluster()
{
    if (parentCluster)
        parentCluster->RemoveChild(*this);
    parentCluster = {};
    bonusSpeedInParentCluster = 0;
}
