/*
 * Asks for paths and makes them fit to walk or drive. The Goto variants record the request and
 * start a search, calculatingPath marks the time until the answer, and OnPath takes it in: it
 * finds ladders, shifts points for vehicles, appends the extra points, trims the beginning and
 * sets the first waypoint. Where there is no graph, GotoDirect makes a path of a single point
 * instead. The fields of the last request are kept, so that RecalculatePath can repeat it.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float MIN_GOTO_DELTA = 2; // metres
constexpr std::uint32_t ALTERNATIVE_PATH_TAG_PENALTY = 30000;

int GetAlternativeTag(int team)
{
    return team == 0 ? PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM0_TAG
                     : PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM1_TAG;
}
} // namespace

void AiActorController::Goto(const Vector3& destination, bool isMovementOverride)
{
    Goto(destination, {}, GetPathfindingGraphType(), isMovementOverride);
}

void AiActorController::Goto(const MovePathSegment& leg, bool isMovementOverride)
{
    Goto(leg.destination, leg.appendedNodes, leg.graphType.value_or(GetPathfindingGraphType()),
         isMovementOverride);
}

void AiActorController::Goto(const Vector3& destination, const std::vector<Vector3>& appendedNodes,
                             PathfindingBoxType graphType, bool isMovementOverride)
{
    // The flag is cleared even if the request is turned down below, so a caller who wants it set
    // must do so after the call.
    combatMovementHasOverridenLeaderPath = false;
    if (IsBarred(isMovementOverride))
        return;
    reachedWaypoint = false;
    // Requests made during a search are dropped, not queued, so callers have to ask again. A
    // passenger who doesn't drive can't choose a way, and a destination within 2 metres of the
    // present end isn't worth a search.
    if (calculatingPath || (isSeated && !isDriver) ||
        (hasPath && Length(vectorPath.back() - destination) < MIN_GOTO_DELTA))
        return;
    lastGotoPoint = destination;
    pathAppendedNodes = appendedNodes;
    pathGraphType = graphType;
    const std::uint32_t graphs = PathfindingManager::GetGraphMask(graphType);
    if (graphs == 0)
        return GotoDirect(destination, isMovementOverride); // open ground without a map
    calculatingPath = true;
    // The penalty must be in place before the search starts, or it wouldn't influence the path.
    // OnPath sets it back to 0 on the same condition.
    if (ShouldUseAlternativePath())
        SetAlternativePathPenalty(ALTERNATIVE_PATH_TAG_PENALTY);
    seeker->StartPath(FindPathStart(), destination, graphs);
    // OnPath uses this as the start of the first leg.
    lastWaypoint = actor->Position();
}

/// From a parachute the way begins where he will come down.
Vector3 AiActorController::FindPathStart()
{
    constexpr float radius = 0.3f, farthest = 9999; // metres
    const Vector3 place = actor->Position();
    if (!actor->parachuteDeployed)
        return place;
    const auto ground =
        Physics::Sweep(Probe::Sphere(place, radius), -Vector3::up, farthest, Actor::PROJECT_TO_GROUND_MASK);
    // If the sweep finds no ground, he has to make do with the place where he is now.
    parachuteLandPosition = ground ? ground->point : place;
    return *parachuteLandPosition;
}

void AiActorController::GotoDirect(const Vector3& targetPoint, bool isMovementOverride)
{
    // Other methods call this without passing through Goto, so the bar is checked here too.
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

/// For a goal that moves a little all the time: on the ground that he is heading for, he needn't wait for a
/// new way.
void AiActorController::GotoCheckCachedTargetNode(const Vector3& targetPoint, bool isMovementOverride)
{
    LeaveCover();
    Goto(targetPoint, isMovementOverride);
    // After Goto, calculatingPath tells whether a search is running at all. The shortcut is taken
    // only if the goal lies in the node where his last path ended.
    if (!calculatingPath || IsBarred(isMovementOverride) || !cachedTargetNode ||
        !cachedTargetNode.Contains(targetPoint))
        return;
    if (!hasPath)
    {
        GotoDirect(targetPoint, isMovementOverride);
        // GotoDirect has cleared the flag, but the search that Goto started is still running and
        // its answer is still wanted.
        calculatingPath = true;
        return;
    }
    // Only the end of the path moves; if he is already on the last leg, currentWaypoint is a copy
    // and has to move as well.
    vectorPath.back() = targetPoint;
    if (waypoint + 1 == static_cast<int>(vectorPath.size()))
        currentWaypoint = targetPoint;
}

void AiActorController::GotoTargetVehicle(bool isMovementOverride)
{
    const Vector3 place = targetVehicle->GetTransform().GetPosition();
    // The place is also given as an appended point, so wherever the search ends, the way leads on
    // to the vehicle itself. ThinkOfOrders compares the path's end with the vehicle to notice that
    // it has moved.
    Goto(place, {place}, GetPathfindingGraphType(), isMovementOverride);
}

void AiActorController::DropPath()
{
    // The check belonged to the dropped request and mustn't judge the path of a later one.
    verifyPathCallback = {};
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
    // With the old path still there, Goto could refuse the same destination as too close to the
    // present end.
    if (!isDefaultMovementOverridden)
        DropPath();
    if (IsEnteringVehicle())
        return GotoTargetVehicle(false);
    const std::vector<Vector3> appended = pathAppendedNodes;
    Goto(lastGotoPoint, appended, GetPathfindingGraphType(), false);
}

PathfindingBoxType AiActorController::GetPathfindingGraphType() const
{
    using enum PathfindingBoxType;
    if (isDriver)
        return aquatic ? Boat : Car;
    // On his way to a vehicle in the water he swims along the boat graphs, provided that there are
    // some.
    const bool swimsToVehicle = actor->IsSwimming() && IsEnteringVehicle() &&
                                (targetVehicle->IsWatercraft() || targetVehicle->IsInWater());
    const bool swims = swimmingToShore || swimsToVehicle;
    return swims && PathfindingManager::HasAnyBoatGraphs() ? Boat : Infantry;
}

/// Squads that attack don't all come the same way.
bool AiActorController::ShouldUseAlternativePath() const
{
    return isSquadLeader && squad && getInTemporaryCoverAction.TrueDone() && squad->order &&
           squad->order->type == OrderType::Attack;
}

void AiActorController::SetAlternativePathPenalty(std::uint32_t penalty)
{
    seeker->traveller.tagPenalties[GetAlternativeTag(actor->team)] = penalty;
    seeker->traveller.tagPenalties[PathfindingManager::ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG] = penalty;
}

// Anybody seated passes, while on foot an empty path counts as a failure.
bool AiActorController::VerifyPathDestinationIsNotUnderwater(const Path& path) const
{
    return isSeated ||
           (!path.nodes.empty() && path.nodes.back().GetTag() != PathfindingManager::UNDERWATER_TAG);
}

void AiActorController::OnPath(const Path& path)
{
    calculatingPath = false;
    if (actor->dead)
        return;
    // The check is taken out before it runs, so it serves for one path only. If it says no,
    // hasPath and vectorPath stay as they are, and he continues on the way he had.
    if (const VerifyPath verify = std::exchange(verifyPathCallback, {}); verify && !verify(path))
        return;
    hasPath = !path.HasFailed() && !path.points.empty();
    if (!hasPath)
    {
        // A swimmer for whom no path was found switches to swimmingToShore, so that
        // GetPathfindingGraphType chooses the boat graphs for his next request.
        if (PathfindingManager::HasAnyBoatGraphs() && !isSeated && actor->IsSwimming() && !swimmingToShore)
            SwimToShore();
        return;
    }
    vectorPath = path.points;
    waypoint = 0;
    nextWaypointIsCorner = false;
    // The ladders remember indices into vectorPath. They stay valid because the steps below move
    // points or add them at the end but don't remove any.
    FindLadders(path);
    if (ShouldUseAlternativePath())
    {
        WishForSmoke(path);
        MarkPath(path);
        SetAlternativePathPenalty(0);
    }
    // This runs before the extra points are added, so those aren't pushed aside.
    if (isDriver && !aquatic)
        MakeRoom();
    vectorPath.insert(vectorPath.end(), pathAppendedNodes.begin(), pathAppendedNodes.end());
    if (cover && !inCover)
        vectorPath.push_back(cover->GetTransform().GetPosition());
    // A goal on a link leaves the cached node empty, and GotoCheckCachedTargetNode then waits for
    // the search.
    cachedTargetNode = path.nodes.back().IsLink() ? NavNode() : path.nodes.back();
    // TrimStart may move waypoint on to 1, so the first waypoint is set only afterwards.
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
        // Nodes and points needn't correspond one to one, so the point nearest to the entry is
        // looked up.
        const auto nearest = std::ranges::min_element(
            vectorPath, {}, [&](const Vector3& point) { return Length(point - entry); });
        laddersInPath.push_back(
            {ladder, path.nodes[i] == ladder->bottomNode, static_cast<int>(nearest - vectorPath.begin())});
        // The following node is the ladder's other end; looked at by itself, it would add the same
        // ladder again in the opposite direction.
        ++i;
    }
}

/// Where others of his team have gone before, the enemy is waiting by now.
void AiActorController::WishForSmoke(const Path& path) const
{
    const auto count = static_cast<int>(path.nodes.size());
    // The squad needs no check because OnPath calls this only after ShouldUseAlternativePath has
    // made sure of it.
    if (isSeated || squad->hasSetSmokeTarget)
        return;
    // The beginning and the end of the path are left out: of 30 nodes, 11 to 24 are looked at. The
    // upper limit also keeps i + 2 inside the list.
    for (int i = std::max(3, count / 3) + 1; i < count - 5; ++i)
    {
        const int tag = path.nodes[i].GetTag();
        if (tag != GetAlternativeTag(actor->team) &&
            tag != PathfindingManager::ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG)
            continue;
        // Ends that are 100 metres apart give a lifetime of 52.5.
        const float lifetime = Distance(path.points.front(), path.points.back()) * 1.4f / 3.2f * 1.2f;
        if (ActorManager::RegisterSmokeTarget(path.nodes[i + 2].GetPosition(), actor->team, lifetime))
        {
            // The flag is set only if the target was accepted; otherwise a later marked node gets
            // its chance.
            squad->hasSetSmokeTarget = true;
            return;
        }
    }
}

void AiActorController::MarkPath(const Path& path) const
{
    const auto count = static_cast<int>(path.nodes.size());
    // A path of 23 nodes gets 4 random picks, among which a node can occur twice.
    if (count > 4)
        for (int i = 0; i < count / 5; ++i)
            PathfindingManager::PushAlternatePathNode(Random::Pick(path.nodes), pathGraphType, actor->team);
}

/// The graph knows neither how wide his vehicle is nor what came after the level: he passes that at the side.
void AiActorController::MakeRoom()
{
    constexpr int solid = 1 | 1 << Vehicle::LAYER;
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Vector3 room{vehicle.avoidanceSize.x / 2 + 0.5f, 0.5f, seeker->traveller.spacing / 2};
    const NodeLimits roads{.graphs = PathfindingManager::GetGraphMask(pathGraphType)};
    // The first and last points stay put, as the direction at a point is taken from both its
    // neighbours.
    for (std::size_t i = 1; i + 1 < vectorPath.size(); ++i)
    {
        if (Distance(vectorPath[i], GetTravelPosition()) < vehicle.GetAvoidanceCoarseRadius() + room.z)
            continue; // that is his own place
        const Quaternion along = Quaternion::LookRotation(vectorPath[i + 1] - vectorPath[i - 1]);
        // The nearest places come first, on alternating sides, so the point moves no farther than
        // needed. If none of the eleven will do, it stays where it was.
        for (const float aside : {0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5}) // metres
        {
            const Vector3 place = vectorPath[i] + along * Vector3(aside, 0, 0);
            // A place must be free of obstacles and also within 1 metre of the graph.
            if (Physics::Check(Probe::Box(place + Vector3::up * 1.1f, room, along), solid) ||
                Navigation::GetWorld().FindNearest(place, roads).distance > 1) // beside a bridge
                continue;
            vectorPath[i] = place;
            break;
        }
    }
}

/// He doesn't turn back for a beginning that lies behind him.
void AiActorController::TrimStart()
{
    if (vectorPath.size() < 2)
        return;
    const Vector3 way = vectorPath[1] - vectorPath[0];
    const float length = Length(way);
    // Two equal points have no direction, and the division below would be by zero.
    if (length <= 0)
        return;
    const Vector3 along = ToGround(way) / length;
    const float passed = Dot(ToGround(actor->Position() - vectorPath[0]), along);
    // If he stands more than 0.2 metres before the start, nothing has to be cut.
    if (passed <= -0.2f)
        return;
    // On a level first leg of 10 metres of which he has passed 3, the start moves to 5 metres. If
    // the leg is only 4 metres long, 2 metres ahead of him would be beyond its end, so he heads
    // for the second point.
    if (length < passed + 2)
        waypoint = 1;
    else
        vectorPath[0] += along * (passed + 2);
}

void AiActorController::SwimToShore()
{
    swimmingToShore = seeker->traveller.exactEnd = true;
}

void AiActorController::ReachedShore()
{
    swimmingToShore = false;
    // Somebody seated keeps exactEnd as it is; only on foot is it switched off again.
    if (!isSeated)
        seeker->traveller.exactEnd = false;
}

void AiActorController::GotoFollowPoint()
{
    // Counter and cooldown restart even if no path is requested below, so StayWithSquad waits its
    // full turn before the next try.
    gotoFollowPointIterationCooldown = 0;
    gotoFollowPointCooldown.Start();
    const bool isInVehicle = IsFollowingInVehicle();
    if (isInVehicle && squad->IsInVehicleFollowerRange(*actor->seat->vehicle))
        return CancelPath();
    const Vector3 place = isInVehicle ? squad->GetVehicleFollowerPosition(*actor->seat->vehicle)
                                      : squad->GetFollowerPosition(*this);
    if (actor->IsOnLadder() || Length(place - actor->Position()) < 3)
        return;
    // The check has to be in place before the request. If the leader himself swims, a destination
    // under water is accepted.
    if (!squad->leader->actor->IsSwimming())
        verifyPathCallback = [this](const Path& path) { return VerifyPathDestinationIsNotUnderwater(path); };
    GotoCheckCachedTargetNode(place);
}

void AiActorController::FleeFrom(const Vector3& fleePoint)
{
    const std::uint32_t graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry);
    lastWaypoint = actor->Position();
    // Without a graph he simply runs 10 metres straight away from the danger.
    if (graphs == 0)
        return GotoDirect(actor->Position() + Normalize(ToGround(actor->Position() - fleePoint)) * 10);
    calculatingPath = true;
    // Otherwise OnPath would attach the extra points of an earlier goal to the way he flees.
    pathAppendedNodes.clear();
    seeker->StartFlee(actor->Position(), fleePoint, 10000, 4000, graphs);
}
