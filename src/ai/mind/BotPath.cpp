/*
 * Asks the seeker for paths and makes waypoints of its answers. Search and Flee mark the bot as
 * waiting, and OnPath ends the wait, whether the search succeeded or not. A good path is then
 * worked over in a fixed order: ladders are found, the way of an attack is marked for the team,
 * vehicles get room at the sides, extra points are added, and the beginning is cut to where the
 * bot now stands. Bots of one team share the marked nodes through PathfindingManager, so later
 * attackers can be led around them.
 */
#include "ai/mind/BotWay.h"
#include "ai/squads/Order.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr std::uint32_t ALTERNATIVE_PATH_TAG_PENALTY = 30000;

int GetAlternativeTag(int team)
{
    return team == 0 ? PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM0_TAG
                     : PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM1_TAG;
}
} // namespace

void BotWay::Search(const Vector3& destination, std::uint32_t graphs)
{
    calculatingPath = true;
    // The penalty has to be set before the search starts. OnPath takes it back once a path has
    // come.
    if (ShouldUseAlternativePath())
        SetAlternativePathPenalty(ALTERNATIVE_PATH_TAG_PENALTY);
    seeker->StartPath(FindStart(), destination, graphs);
    lastWaypoint = bot.actor->Position();
}

/// From a parachute the way begins where he will come down.
Vector3 BotWay::FindStart()
{
    constexpr float radius = 0.3f, farthest = 9999; // metres
    const Vector3 place = bot.actor->Position();
    if (!bot.actor->parachuteDeployed)
        return place;
    const auto ground =
        Physics::Sweep(Probe::Sphere(place, radius), -Vector3::up, farthest, Layers::walkable);
    // Without ground below him, his present place has to serve as the landing point.
    bot.parachuteLandPosition = ground ? ground->point : place;
    return *bot.parachuteLandPosition;
}

void BotWay::Flee(const Vector3& fleePoint, std::uint32_t graphs)
{
    calculatingPath = true;
    // Otherwise OnPath would hang the extra points of an earlier way onto the flight.
    pathAppendedNodes.clear();
    seeker->StartFlee(bot.actor->Position(), fleePoint, 10000, 4000, graphs);
}

/// Squads that attack don't all come the same way. Those who leave a trail needn't go so far out of it.
bool BotWay::ShouldUseAlternativePath() const
{
    return bot.isSquadLeader && bot.squad && !bot.IsInTemporaryCover() && bot.squad->order &&
           bot.squad->order->type == OrderType::Attack && seeker->trailPenalty == 0;
}

void BotWay::SetAlternativePathPenalty(std::uint32_t penalty)
{
    seeker->traveller.tagPenalties[GetAlternativeTag(bot.actor->team)] = penalty;
    seeker->traveller.tagPenalties[PathfindingManager::ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG] = penalty;
}

void BotWay::OnPath(const Path& path)
{
    calculatingPath = false;
    if (bot.actor->dead)
        return;
    // The callback is taken out before it is called, so it judges one path only. If it refuses,
    // the bot keeps the path he had.
    if (const AiActorController::VerifyPath verify = std::exchange(verifyPathCallback, {});
        verify && !verify(path))
        return;
    hasPath = !path.HasFailed() && !path.points.empty();
    if (!hasPath)
    {
        // Each failure while swimming switches the exact end on or off, so that the next search is
        // made in the other manner.
        if (PathfindingManager::HasAnyBoatGraphs() && !bot.isSeated && bot.actor->IsSwimming())
            swimmingToShore = seeker->traveller.exactEnd = !swimmingToShore;
        if (bot.isDriver && bot.IsOnPlayerSquad() && !GetVehicle().isTurret && !GetVehicle().playerIsInside)
            bot.squad->PlayerOrderExitVehicle(GetVehicle()); // on foot they get there
        return;
    }
    vectorPath = path.points;
    waypoint = 0;
    nextWaypointIsCorner = false;
    // Ladders are stored with an index into vectorPath, so the points must be in place. Later
    // steps move points or append some, but insert none in between.
    FindLadders(path);
    if (ShouldUseAlternativePath())
    {
        WishForSmoke(path);
        MarkPath(path);
        SetAlternativePathPenalty(0);
    }
    if (bot.isDriver && !bot.aquatic)
        MakeRoom();
    // Added after MakeRoom, which therefore doesn't shift them.
    vectorPath.insert(vectorPath.end(), pathAppendedNodes.begin(), pathAppendedNodes.end());
    if (bot.cover && !bot.inCover)
        vectorPath.push_back(bot.cover->GetTransform().GetPosition());
    cachedTargetNode = path.nodes.back().IsLink() ? NavNode() : path.nodes.back();
    // This and the next step may move the first waypoint on, so NewWaypoint comes last.
    TrimStart();
    LeaveRoof();
    NewWaypoint(lastWaypoint, vectorPath[waypoint]);
}

/// A ladder stands in the path with both its ends.
void BotWay::FindLadders(const Path& path)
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
        // Nodes and points needn't match one to one, so the entry is the point nearest to the
        // node.
        const auto nearest = std::ranges::min_element(
            vectorPath, {}, [&](const Vector3& point) { return Length(point - entry); });
        laddersInPath.push_back(
            {ladder, path.nodes[i] == ladder->bottomNode, static_cast<int>(nearest - vectorPath.begin())});
        // The next node is the ladder's other end. Without the skip, the ladder would be listed
        // twice.
        ++i;
    }
}

/// Where others of his team have gone before, the enemy is waiting by now.
void BotWay::WishForSmoke(const Path& path) const
{
    const auto count = static_cast<int>(path.nodes.size());
    const int team = bot.actor->team;
    if (bot.isSeated || bot.squad->hasSetSmokeTarget)
        return;
    // Neither the first third nor the last five nodes are looked at: of 30 nodes, those from 11 to
    // 24. Paths of fewer than 10 nodes get no smoke.
    for (int i = std::max(3, count / 3) + 1; i < count - 5; ++i)
    {
        const int tag = path.nodes[i].GetTag();
        if (tag != GetAlternativeTag(team) &&
            tag != PathfindingManager::ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG)
            continue;
        // Long enough to walk there: the straight distance gets 1.4 for detours, so 100 metres
        // count as 140, and the time for that gets a fifth in reserve.
        const float lifetime = Distance(path.points.front(), path.points.back()) * 1.4f /
                               AiActorController::NORMAL_WALK_SPEED * 1.2f;
        // If the request is turned down, the next marked node gets its chance. Once one is
        // accepted, the squad asks no more.
        if (ActorManager::RegisterSmokeTarget(path.nodes[i + 2].GetPosition(), team, lifetime))
        {
            bot.squad->hasSetSmokeTarget = true;
            return;
        }
    }
}

void BotWay::MarkPath(const Path& path) const
{
    const auto count = static_cast<int>(path.nodes.size());
    // A fifth of the nodes, rounded down, is marked: 23 give 4. They are picked at random, so one
    // may come up twice.
    if (count > 4)
        for (int i = 0; i < count / 5; ++i)
            PathfindingManager::PushAlternatePathNode(Random::Pick(path.nodes), pathGraphType,
                                                      bot.actor->team);
}

/// The graph knows neither how wide his vehicle is nor what came after the level: he passes that at the side.
void BotWay::MakeRoom()
{
    const Vehicle& vehicle = GetVehicle();
    const Vector3 room{vehicle.avoidanceSize.x / 2 + 0.5f, 0.5f, seeker->traveller.spacing / 2};
    const NodeLimits roads{.graphs = PathfindingManager::GetGraphMask(pathGraphType)};
    // The first and last points stay where they are, since the direction of the way is taken from
    // both neighbours.
    for (std::size_t i = 1; i + 1 < vectorPath.size(); ++i)
    {
        if (Distance(vectorPath[i], bot.GetTravelPosition()) < vehicle.GetAvoidanceCoarseRadius() + room.z)
            continue; // that is his own place
        const Quaternion along = Quaternion::LookRotation(vectorPath[i + 1] - vectorPath[i - 1]);
        // The smallest shift that fits wins, and to the right before the left. If none of the
        // eleven does, the point stays as it was.
        for (const float aside : {0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5}) // metres
        {
            const Vector3 place = vectorPath[i] + along * Vector3(aside, 0, 0);
            // The box begins 0.6 metres above the point, so kerbs and low bumps don't count. A
            // place more than a metre from the roads is refused even if nothing stands there.
            if (Physics::Check(Probe::Box(place + Vector3::up * 1.1f, room, along), Layers::solid) ||
                Navigation::GetWorld().FindNearest(place, roads).distance > 1) // beside a bridge
                continue;
            vectorPath[i] = place;
            break;
        }
    }
}

/// He doesn't turn back for a beginning that lies behind him.
void BotWay::TrimStart()
{
    if (vectorPath.size() < 2)
        return;
    const Vector3 first = vectorPath[1] - vectorPath[0];
    const float length = Length(first);
    if (length <= 0)
        return;
    const Vector3 along = ToGround(first) / length;
    // How far along the first leg he already is, seen from above. If it is 10 metres long and he
    // has passed 3, the start moves to 5. If it is only 4 long, he heads for the second point at
    // once. More than 0.2 metres before the start, he still goes to it.
    const float passed = Dot(ToGround(bot.actor->Position() - vectorPath[0]), along);
    if (passed <= -0.2f)
        return;
    if (length < passed + 2)
        waypoint = 1;
    else
        vectorPath[0] += along * (passed + 2);
}

/// From a roof on which he has landed his way begins somewhere in the house below. He makes for the first
/// place on it that lies under the open sky, and jumps.
void BotWay::LeaveRoof()
{
    constexpr float storey = 3; // metres
    const Vector3 place = bot.actor->Position();
    if (bot.isSeated || bot.actor->parachuteDeployed || bot.actor->IsOnLadder() ||
        place.y - vectorPath.front().y < storey)
        return;
    // Each point is checked from a metre above it up to just over his own height, and whatever has
    // a ceiling in between is skipped. If all are covered, he is left with the last one.
    while (!IsLastWaypoint() &&
           Physics::IsBlocked(vectorPath[waypoint] + Vector3::up,
                              {vectorPath[waypoint].x, place.y + 1, vectorPath[waypoint].z}, Layer::Scenery))
        ++waypoint;
    // Ladders at points that he has skipped would never be reached, so they go.
    std::erase_if(laddersInPath,
                  [this](const LadderPathSection& ladder) { return ladder.enterWaypoint < waypoint; });
}
