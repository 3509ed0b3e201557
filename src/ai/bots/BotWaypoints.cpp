/*
 * Walks or drives a bot along vectorPath, with waypoint as the index of the point he is heading
 * for. Movement asks GetWaypointDelta for the way to go, and that same call notices an arrival and
 * moves on through NextWaypoint. NewWaypoint then prepares the next leg with its ladders, corners
 * and view, while PathDone settles him in cover or tells the squad.
 */
#include "ai/bots/AiActorController.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

namespace
{
constexpr float WAYPOINT_COMPLETE_DISTANCE = 0.2f, WAYPOINT_COMPLETE_DISTANCE_VEHICLE = 2.5f,
                WAYPOINT_COMPLETE_DISTANCE_VEHICLE_AQUATIC = 5; // metres
// A cosine: a bend of more than about 18 degrees counts as a corner.
constexpr float WAYPOINT_CORNER_DOT_THRESHOLD = 0.95f;
constexpr int wallsAndScreens = 1 | 1 << 23;
} // namespace

bool AiActorController::CurrentWaypoint(Vector3& point)
{
    point = currentWaypoint;
    return hasPath;
}

bool AiActorController::IsLastWaypoint() const
{
    // With 3 points, index 2 is the last. An empty path counts as being at its end too.
    return waypoint + 1 >= static_cast<int>(vectorPath.size());
}

Vector3 AiActorController::GetTravelPosition() const
{
    return isDriver ? actor->seat->vehicle->GetTransform().GetPosition() : actor->Position();
}

float AiActorController::GetWaypointReach() const
{
    if (!isSeated)
        return WAYPOINT_COMPLETE_DISTANCE;
    // With a pathingRadius of 3 this gives 5.5 metres on land and 8 for the driver of a boat.
    return actor->seat->vehicle->pathingRadius +
           (aquatic ? WAYPOINT_COMPLETE_DISTANCE_VEHICLE_AQUATIC : WAYPOINT_COMPLETE_DISTANCE_VEHICLE);
}

Vector3 AiActorController::GetWaypointDelta()
{
    if (!hasPath || !haltAction.TrueDone())
        return {};
    const Vector3 position = GetTravelPosition(), delta = vectorPath[waypoint] - position;
    waypointDistance = Length(ToGround(delta));
    // Nearly 1 means he is level with the waypoint or past it, which catches one he overshot
    // without coming within reach.
    const float passed = SMath::LineSegmentVsPointClosestT(lastWaypoint, vectorPath[waypoint], position);
    if (reachedWaypoint || passed >= 0.9999f || waypointDistance < GetWaypointReach())
        NextWaypoint();
    // Measured before NextWaypoint, so the call that completes a waypoint still returns the way to
    // the old one.
    return delta;
}

void AiActorController::NextWaypoint()
{
    reachedWaypoint = false;
    lastWaypoint = vectorPath[waypoint];
    if (!IsLastWaypoint())
        return NewWaypoint(lastWaypoint, vectorPath[++waypoint]);
    // Cleared before PathDone, so a new path given in answer to it isn't wiped.
    hasPath = false;
    PathDone();
}

void AiActorController::NewWaypoint(const Vector3& origin, const Vector3& goal)
{
    currentWaypoint = goal;
    hasFutureWaypoint = !IsLastWaypoint();
    const bool isOnFoot = !isSeated && !actor->fallenOver && !actor->parachuteDeployed;
    // The leg after enterWaypoint is the ladder itself: with enterWaypoint 4 he climbs on when 5
    // becomes his goal.
    if (isOnFoot && !laddersInPath.empty() && laddersInPath.front().enterWaypoint + 1 == waypoint)
        return actor->GetOnLadder(*laddersInPath.front().ladder);
    if (actor->parachuteDeployed)
        parachuteLandPosition = goal;
    nextWaypointIsCorner = false;
    if (hasFutureWaypoint)
    {
        futureWaypoint = vectorPath[waypoint + 1];
        const Vector3 before = Normalize(goal - origin), after = Normalize(futureWaypoint - goal);
        if (Dot(before, after) < WAYPOINT_CORNER_DOT_THRESHOLD)
        {
            // Looks along the next leg from 1.5 metres before the bend and a metre up; a wall
            // within 3 metres makes it a blind corner.
            const Ray past{goal - before * 1.5f + Vector3(0, 1, 0), after};
            nextWaypointIsCorner = isInCqcZone && Physics::Raycast(past, 3, wallsAndScreens).has_value();
            // The sign tells the side of the turn: from (0, 0, 1) to (1, 0, 0) it is -1.
            nextWaypointCornerLean = Sign(Cross(after, before).y);
        }
    }
    if (lookAroundDisabledAction.TrueDone() && !HasSpottedTarget() &&
        (isSquadLeader || Random::Value() < 0.5f))
        LookAt(goal);
}

void AiActorController::PathDone()
{
    if (cover)
    {
        LookDirection(cover->GetTransform().GetForward());
        inCover = true;
        stayInCoverAction.Start();
        sprintAction.Stop();
    }
    if (isSquadLeader && squad && getInTemporaryCoverAction.TrueDone() &&
        !combatMovementHasOverridenLeaderPath) // he only stepped aside
        squad->OnLeaderPathDone();
    moveTimeoutAction.Start();
}
