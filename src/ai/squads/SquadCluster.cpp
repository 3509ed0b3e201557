/*
 * Lets squads near a host squad share one pace while the host is close to an enemy spawn point or
 * under fire. Update resets the limit, then UpdateMembership takes in and releases squads by
 * heading and distance, and UpdateChild lowers the limit to the slowest child and corrects each
 * child's spacing. Membership is kept on both sides, in children here and in the squad's
 * parentCluster, so squads come and go through JoinParentCluster and LeaveParentCluster, which
 * call AddChild and RemoveChild.
 */
#include "ai/squads/SquadCluster.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
constexpr float BASE_RADIUS = 35, RADIUS_PER_CHILD_SQUAD = 5; // metres
// Cosine of the widest angle between two headings, about 53 degrees.
constexpr float HEADING_DOT_MIN = 0.6f;
constexpr float KEEP_DISTANCE_FOLLOWER_SPEED_DELTA = 1; // metres per second

Vector3 GetHeading(const Squad& squad)
{
    return Normalize(squad.leader->actor->Velocity());
}
} // namespace

SquadCluster::SquadCluster(Squad& host) : host(host) {}

void SquadCluster::AddChild(Squad& squad)
{
    children.emplace_back(squad);
}

void SquadCluster::RemoveChild(Squad& squad)
{
    std::erase(children, Ref<Squad>(squad));
}

float SquadCluster::GetRadius() const
{
    // Three children and a vehicle with a coarse radius of 4 give 35 + 15 + 8 = 58 metres.
    const float ofVehicle = host->squadVehicle ? 2 * host->squadVehicle->GetAvoidanceCoarseRadius() : 0;
    return BASE_RADIUS + RADIUS_PER_CHILD_SQUAD * static_cast<float>(children.size()) + ofVehicle;
}

void SquadCluster::Update()
{
    constexpr float front = 150; // metres from the enemy's nearest place
    // Both start afresh in each update, so the limit rises again once a slow child has left.
    maxAllowedSpeed = host->GetMaxTopSpeed();
    restrictSpeed = false;
    // The children stay listed here, but with restrictSpeed false GetSpeedRestriction returns
    // infinity and their last bonus has no effect.
    if (host->closestEnemySpawnPointDistance >= front && !host->IsTakingFire())
        return;
    const Vector3 heading = GetHeading(*host);
    UpdateMembership(heading);
    for (const Ref<Squad>& child : children)
        UpdateChild(*child, heading);
}

void SquadCluster::UpdateMembership(const Vector3& heading)
{
    // Measured once before the loop, so a squad that joins doesn't widen the circle for those
    // checked after it.
    const float radius = GetRadius();
    const Vector3 place = host->leader->actor->Position();
    for (const Ref<Squad>& squad : ActorManager::GetSquadsOnTeam(host->team))
    {
        if (squad == host)
            continue;
        const bool isInRange = Dot(GetHeading(*squad), heading) > HEADING_DOT_MIN &&
                               Distance(squad->leader->actor->Position(), place) < radius;
        // A squad in another cluster matches neither branch and is left alone.
        if (isInRange && !squad->parentCluster)
            squad->JoinParentCluster(*this);
        else if (!isInRange && squad->parentCluster == Ref<SquadCluster>(*this))
            squad->LeaveParentCluster();
    }
}

/// Who is too far ahead drives slower than the others, who lags behind faster.
void SquadCluster::UpdateChild(Squad& child, const Vector3& heading)
{
    restrictSpeed = true;
    maxAllowedSpeed = std::min(maxAllowedSpeed, child.GetMaxTopSpeed());
    const Vector3 way = child.leader->actor->Position() - host->leader->actor->Position();
    // In fractions of the radius: at 50 metres, a child 30 ahead (0.6) slows down. One only 5
    // ahead (0.1) hurries and one 5 behind (-0.1) slows down, which moves them out of the host's
    // flank; between 0.2 and 0.5 on either side the pace is kept.
    const float ahead = Dot(way, heading) / GetRadius();
    const bool shallSlowDown = ahead > 0.5f || (ahead > -0.2f && ahead < 0),
               shallHurry = ahead < -0.5f || (ahead > 0 && ahead < 0.2f);
    child.bonusSpeedInParentCluster = shallSlowDown ? -KEEP_DISTANCE_FOLLOWER_SPEED_DELTA
                                      : shallHurry  ? KEEP_DISTANCE_FOLLOWER_SPEED_DELTA
                                                    : 0;
}

void SquadCluster::Destroy()
{
    host->hostCluster = {};
    // Runs over a copy, because LeaveParentCluster erases the squad from children through
    // RemoveChild.
    for (const Ref<Squad>& child : std::vector(children))
        child->LeaveParentCluster();
    ::Destroy(*this);
}
