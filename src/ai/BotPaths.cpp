/*
 * Gets a bot from a destination to the waypoint he walks to now. Goto asks the seeker for a path
 * and OnPath takes the answer, while GotoDirect sets a single waypoint without a search.
 * GetWaypointDelta then gives the way to the current waypoint and moves on along vectorPath until
 * PathDone ends the walk. While hasPath is set, waypoint must be a valid index into vectorPath.
 */
#include "ai/AiActorController.h"
#include "ai/CoverPoint.h"
#include "ai/PathfindingManager.h"
#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "core/soldier/Ladder.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"

#include <algorithm>

namespace
{
constexpr float MIN_GOTO_DELTA = 2, WAYPOINT_COMPLETE_DISTANCE = 0.2f, WAYPOINT_CORNER_DOT_THRESHOLD = 0.95f;
constexpr int wallsAndScreens = 1 | 1 << 23;
} // namespace

void AiActorController::Goto(const Vector3& destination, bool isMovementOverride)
{
    if (IsBarred(isMovementOverride))
        return;
    reachedWaypoint = false;
    // A request is dropped while another is being calculated, while he sits, or if his path
    // already ends within 2 m of the destination: with an end at x = 10, a call for x = 11.5
    // changes nothing.
    if (calculatingPath || actor->IsSeated() ||
        (hasPath && Length(vectorPath.back() - destination) < MIN_GOTO_DELTA))
        return;
    lastGotoPoint = destination;
    const std::uint32_t graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry);
    if (graphs == 0)
        return GotoDirect(destination, isMovementOverride); // open ground without a map
    calculatingPath = true;
    seeker->StartPath(actor->Position(), destination, graphs);
    // Origin of the first leg, which OnPath hands to NewWaypoint.
    lastWaypoint = actor->Position();
}

void AiActorController::GotoDirect(const Vector3& targetPoint, bool isMovementOverride)
{
    if (IsBarred(isMovementOverride))
        return;
    vectorPath = {targetPoint};
    laddersInPath.clear();
    waypoint = 0;
    hasPath = true;
    calculatingPath = hasFutureWaypoint = false;
    lastWaypoint = actor->Position();
    currentWaypoint = targetPoint;
}

void AiActorController::DropPath()
{
    hasPath = calculatingPath = false;
    moveTimeoutAction.Start();
}

void AiActorController::CancelPath(bool isMovementOverride)
{
    if (!IsBarred(isMovementOverride))
        DropPath();
}

void AiActorController::RecalculatePath()
{
    if (!hasPath)
        return;
    // Goto ignores a destination close to the end of the present path, so that path has to go
    // first.
    if (!isDefaultMovementOverridden)
        DropPath();
    Goto(lastGotoPoint);
}

void AiActorController::OnPath(const Path& path)
{
    calculatingPath = false;
    if (actor->dead)
        return;
    hasPath = !path.HasFailed() && !path.points.empty();
    if (!hasPath)
        return;
    vectorPath = path.points;
    waypoint = 0;
    nextWaypointIsCorner = false;
    FindLadders(path);
    // Adds the cover point itself as the last waypoint, so that the walk ends on it and PathDone
    // can put him in cover.
    if (cover && !inCover)
        vectorPath.push_back(cover->GetTransform().GetPosition());
    TrimStart();
    NewWaypoint(lastWaypoint, vectorPath[waypoint]);
}

/// A ladder stands in the path with both its ends.
void AiActorController::FindLadders(const Path& path)
{
    laddersInPath.clear();
    for (std::size_t i = 0; i < path.nodes.size(); ++i)
    {
        if (path.nodes[i].GetTag() != Ladder::LADDER_TAG)
            continue;
        const Ref<Ladder> ladder = ActorManager::GetLadderWithNode(path.nodes[i]);
        if (!ladder)
            continue;
        const Vector3 entry = path.nodes[i].GetPosition();
        // The path's points and nodes are separate lists, so the entry is matched to the nearest
        // point. OnPath has made sure that there is at least one.
        const auto nearest = std::ranges::min_element(
            vectorPath, {}, [&](const Vector3& point) { return Length(point - entry); });
        laddersInPath.push_back(
            {ladder, path.nodes[i] == ladder->bottomNode, static_cast<int>(nearest - vectorPath.begin())});
        // Skips the other end of the same ladder: with its ends at nodes 3 and 4, one entry is
        // made and the search goes on at 5.
        ++i;
    }
}

/// He doesn't turn back for a beginning that lies behind him.
void AiActorController::TrimStart()
{
    // Measures how far he has already come along the first leg and aims 2 m beyond that. On a
    // level leg of 10 m with 1 m passed, the first point moves to 3 m; on one of 2.5 m he goes
    // straight for the second point. If he is still 0.2 m or more before the start, nothing
    // changes.
    if (vectorPath.size() < 2)
        return;
    const Vector3 way = vectorPath[1] - vectorPath[0];
    const float length = Length(way);
    if (length <= 0)
        return;
    const Vector3 along = ToGround(way) / length;
    const float passed = Dot(ToGround(actor->Position() - vectorPath[0]), along);
    if (passed <= -0.2f)
        return;
    if (length < passed + 2)
        waypoint = 1;
    else
        vectorPath[0] += along * (passed + 2);
}

bool AiActorController::CurrentWaypoint(Vector3& point)
{
    point = currentWaypoint;
    return hasPath;
}

Vector3 AiActorController::GetWaypointDelta()
{
    if (!hasPath || !haltAction.TrueDone())
        return {};
    const Vector3 position = actor->Position(), delta = vectorPath[waypoint] - position;
    waypointDistance = Length(ToGround(delta));
    // Being level with the end of the leg also counts as arrival, so he needn't turn back for a
    // waypoint that he passed at more than 0.2 m to the side. The delta returned in this call
    // still belongs to the old waypoint.
    const float passed = SMath::LineSegmentVsPointClosestT(lastWaypoint, vectorPath[waypoint], position);
    if (reachedWaypoint || passed >= 0.9999f || waypointDistance < WAYPOINT_COMPLETE_DISTANCE)
        NextWaypoint();
    return delta;
}

void AiActorController::NextWaypoint()
{
    reachedWaypoint = false;
    lastWaypoint = vectorPath[waypoint];
    if (waypoint + 1 < static_cast<int>(vectorPath.size()))
        return NewWaypoint(lastWaypoint, vectorPath[++waypoint]);
    // Cleared before PathDone, so that a path set from within it isn't wiped afterwards.
    hasPath = false;
    PathDone();
}

void AiActorController::NewWaypoint(const Vector3& origin, const Vector3& goal)
{
    currentWaypoint = goal;
    hasFutureWaypoint = waypoint + 1 < static_cast<int>(vectorPath.size());
    // He has reached the foot or head of the ladder and the next waypoint lies at its far side, so
    // climbing replaces the walk: with enterWaypoint 4 this happens at waypoint 5.
    if (!laddersInPath.empty() && laddersInPath.front().enterWaypoint + 1 == waypoint)
        return actor->GetOnLadder(*laddersInPath.front().ladder);
    nextWaypointIsCorner = false;
    if (hasFutureWaypoint)
    {
        futureWaypoint = vectorPath[waypoint + 1];
        const Vector3 before = Normalize(goal - origin), after = Normalize(futureWaypoint - goal);
        // A turn of more than about 18 degrees. The ray starts 1.5 m before the corner, 1 m up,
        // and runs along the next leg; a hit means that a wall hides what is round it. Turning
        // from +z to +x gives a lean of -1, turning to -x gives 1.
        if (Dot(before, after) < WAYPOINT_CORNER_DOT_THRESHOLD)
        {
            const Ray past{goal - before * 1.5f + Vector3(0, 1, 0), after};
            nextWaypointIsCorner = isInCqcZone && Physics::Raycast(past, 3, wallsAndScreens).has_value();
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
    // A leader who only ducked into temporary cover hasn't finished the squad's way, so it isn't
    // told.
    if (isSquadLeader && squad && getInTemporaryCoverAction.TrueDone())
        squad->OnLeaderPathDone();
    moveTimeoutAction.Start();
}

void AiActorController::GotoFollowPoint()
{
    // Both cooldowns begin even if he turns out to be near enough already.
    gotoFollowPointIterationCooldown = 0;
    gotoFollowPointCooldown.Start();
    const Vector3 place = squad->GetFollowerPosition(*this);
    if (actor->IsOnLadder() || Length(place - actor->Position()) < 3)
        return;
    LeaveCover();
    Goto(place);
}

// Doesn't go through Goto, so a search that is still running doesn't hold up the escape. Without a
// map he runs 10 m straight away from the point.
void AiActorController::FleeFrom(const Vector3& fleePoint)
{
    const std::uint32_t graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry);
    lastWaypoint = actor->Position();
    if (graphs == 0)
        return GotoDirect(actor->Position() + Normalize(ToGround(actor->Position() - fleePoint)) * 10);
    calculatingPath = true;
    seeker->StartFlee(actor->Position(), fleePoint, 10000, 4000, graphs);
}
