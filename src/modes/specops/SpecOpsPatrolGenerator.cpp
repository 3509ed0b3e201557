/*
 * Works out the rounds that patrols follow. Rough ground gets a penalty tag first, then paths are
 * searched between the places of one connected graph for each kind of movement, and two points are
 * drawn from each usable path. The answers share one counter across the kinds; the one that brings
 * it to zero has the points thinned, put into a loop and handed to the mode. A generator must be
 * held by a shared pointer, since the searches take shares in it.
 */
#include "modes/specops/SpecOpsPatrolGenerator.h"

#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsScenario.h"
#include "places/SpawnPoint.h"

#include <algorithm>
#include <numeric>

namespace
{
constexpr std::array kinds{PathfindingBoxType::Infantry, PathfindingBoxType::Car, PathfindingBoxType::Boat};

/// The corners of the smallest fence around all points, seen from above.
std::vector<int> ComputeHull(const std::vector<Vector3>& points)
{
    // Points are named by their index, so the caller can tell which ones the hull leaves out.
    // Sorted by x, then z, one sweep builds one side and the sweep back the other.
    std::vector<int> order(points.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, {}, [&](int i) { return std::pair(points[i].x, points[i].z); });
    const auto addHalf = [&](std::vector<int>& hull, const auto& indices) {
        const std::size_t start = hull.size();
        for (const int i : indices)
        {
            // A corner goes unless the way from a over it to the new point turns strictly to the
            // one side. Points in a straight line give 0 and go as well: of (0,0), (1,0) and (2,0)
            // only the outer two remain.
            const auto turnsIn = [&] {
                const Vector3 &a = points[hull[hull.size() - 2]], &b = points[hull.back()];
                return Cross(ToVector2XZ(b - a), ToVector2XZ(points[i] - a)) <= 0;
            };
            while (hull.size() >= start + 2 && turnsIn())
                hull.pop_back();
            hull.push_back(i);
        }
        hull.pop_back(); // the other half begins there
    };
    if (points.size() < 3)
        return order;
    std::vector<int> hull;
    addHalf(hull, order);
    std::ranges::reverse(order);
    addHalf(hull, order);
    return hull;
}
} // namespace

SpecOpsPatrolGenerator::SpecOpsPatrolGenerator(SpecOpsMode& specOps) : specOps(specOps) {}

void SpecOpsPatrolGenerator::Start()
{
    PreprocessNavmesh();
    for (const PathfindingBoxType type : kinds)
        PopulateWaypointsOfType(type);
}

/// Guards rather keep to smooth ground: creases and bumps cost them a detour.
void SpecOpsPatrolGenerator::PreprocessNavmesh() const
{
    constexpr float NORMAL_Y_PENALTY_THRESHOLD = 0.97f, SMOOTHNESS_THRESHOLD = 0.98f;
    const int penaltyTag = specOps->defendingTeam == 0
                               ? PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM0_TAG
                               : PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM1_TAG;
    const auto isPlain = [](const NavNode& node) {
        return !node.IsLink() && node.GetTag() <= PathfindingManager::STEEP_TAG;
    };
    NavWorld& world = Navigation::GetWorld();
    std::vector<NavNode> rough;
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        for (const NavNode& node : world.GetNodes(graph))
        {
            // With normals of length 1, 0.97 is a slope of about 14 degrees; anything flatter is
            // left alone, whatever lies around it.
            const Vector3 normal = node.GetNormal();
            if (!isPlain(node) || normal.y >= NORMAL_Y_PENALTY_THRESHOLD)
                continue;
            int neighbours = 0, smooth = 0;
            for (const NavNode& next : node.GetConnections())
                if (isPlain(next))
                {
                    ++neighbours;
                    smooth += Dot(next.GetNormal(), normal) >= SMOOTHNESS_THRESHOLD;
                }
            // One neighbour at an angle is forgiven, two are not: with three plain neighbours, two
            // smooth ones pass and one does not. Fewer than two plain neighbours count as rough
            // too.
            if (neighbours < 2 || smooth < neighbours - 1)
                rough.push_back(node);
        }
    // Tags change only after every node has been judged, because isPlain reads the tags of
    // neighbours and would otherwise see some already altered.
    for (const NavNode& node : rough)
        node.SetTag(penaltyTag);
}

// Takes the first graph in the given order that holds the place of an active scenario. If there is
// none, this kind gets no points and so no patrol.
void SpecOpsPatrolGenerator::PopulateWaypointsOfType(PathfindingBoxType type)
{
    const auto graphs = SpawnPointNeighborManager::GetSortedConnectionGraphsByNavmesh(type);
    const auto found = std::ranges::find_if(graphs, [&](const SpawnPointConnectionGraph& graph) {
        return std::ranges::any_of(specOps->activeScenarios,
                                   [&](const auto& scenario) { return graph.Contains(*scenario->spawn); });
    });
    if (found != graphs.end())
        PopulateWaypointsOfGraph(*found, type);
}

void SpecOpsPatrolGenerator::PopulateWaypointsOfGraph(const SpawnPointConnectionGraph& graph,
                                                      PathfindingBoxType type)
{
    constexpr std::uint32_t dry = ~(1u << PathfindingManager::UNDERWATER_TAG);
    PathRequest request;
    request.limits.graphs = PathfindingManager::GetGraphMask(type);
    request.limits.area = graph.areaId;
    if (type != PathfindingBoxType::Boat)
        request.limits.tags = request.traveller.tags = dry;
    // Each pair is searched in one direction only: five places make 4 + 3 + 2 + 1 = 10 searches
    // and at most 20 points.
    for (std::size_t i = 0; i < graph.spawns.size(); ++i)
        for (std::size_t j = i + 1; j < graph.spawns.size(); ++j)
        {
            request.from = graph.spawns[i]->GetTransform().GetPosition();
            request.to = graph.spawns[j]->GetTransform().GetPosition();
            ++queriesLeft;
            Navigation::FindPath(request, [self = shared_from_this(), type](const Path& path) {
                if (self->specOps) // the battle may be over
                    self->OnWaypointPathCompleted(path, type);
            });
        }
}

void SpecOpsPatrolGenerator::OnWaypointPathCompleted(const Path& path, PathfindingBoxType type)
{
    constexpr std::array WAYPOINT_NORMALIZED_PATH_DISTANCES{0.3f, 0.7f};
    constexpr float WAYPOINT_NORMALIZED_PATH_DISTANCE_RANDOM = 0.2f;
    constexpr std::size_t tooShort = 10;
    if (!path.HasFailed() && path.points.size() > tooShort)
        for (const float share : WAYPOINT_NORMALIZED_PATH_DISTANCES)
        {
            // The share lies between 0.1 and 0.9, which keeps clear of both ends. With 11 points,
            // the fewest accepted, the index runs from 1 to 9.
            const float drawn = share + Random::Range(-WAYPOINT_NORMALIZED_PATH_DISTANCE_RANDOM,
                                                      WAYPOINT_NORMALIZED_PATH_DISTANCE_RANDOM);
            waypoints.at(static_cast<std::size_t>(type))
                .push_back(
                    path.points.at(static_cast<std::size_t>(drawn * static_cast<float>(path.points.size()))));
        }
    // Failed and short paths count down as well, otherwise the last answer would never be
    // recognised.
    if (--queriesLeft == 0)
        ClusterWaypoints();
}

void SpecOpsPatrolGenerator::ClusterWaypoints()
{
    for (const PathfindingBoxType type : kinds)
    {
        Route& route = waypoints.at(static_cast<std::size_t>(type));
        // Distant points go first, since the thinning keeps a share of what it is given and
        // measures from its middle.
        RemoveFarawayWaypoints(route);
        DecimateWaypoints(route, type != PathfindingBoxType::Infantry);
        const Route loop = ConstructWaypointPath(route);
        if (loop.size() > 1)
            specOps->RegisterPatrol(type, loop);
    }
}

void SpecOpsPatrolGenerator::RemoveFarawayWaypoints(Route& route) const
{
    constexpr float REMOVE_WAYPOINTS_FARAWAY_THRESHOLD = 300;
    std::erase_if(route, [&](const Vector3& point) {
        return std::ranges::none_of(specOps->activeScenarios, [&](const auto& scenario) {
            return Length(scenario->spawn->GetTransform().GetPosition() - point) <=
                   REMOVE_WAYPOINTS_FARAWAY_THRESHOLD;
        });
    });
}

/// Of two that lie close together one is enough.
void SpecOpsPatrolGenerator::DecimateWaypoints(Route& waypoints, bool biasAwayFromCenter)
{
    constexpr std::size_t fewest = 4;
    // A third stays, but not fewer than four: 20 points shrink to 6, 9 shrink to 4, and four or
    // less are left as they are.
    const std::size_t keep = std::max(waypoints.size() / 3, fewest);
    const Vector3 center = std::accumulate(waypoints.begin(), waypoints.end(), Vector3()) /
                           static_cast<float>(std::max<std::size_t>(waypoints.size(), 1));
    while (waypoints.size() > keep)
    {
        std::size_t first = 0, second = 1;
        float closest = infinity;
        for (std::size_t i = 0; i < waypoints.size(); ++i)
            for (std::size_t j = i + 1; j < waypoints.size(); ++j)
                if (const float distance = Length(waypoints[i] - waypoints[j]); distance < closest)
                {
                    closest = distance;
                    first = i;
                    second = j;
                }
        const bool secondIsFarther = Length(waypoints[second] - center) > Length(waypoints[first] - center);
        // With the bias the point nearer to the middle goes, without it the farther one. So the
        // rounds of cars and boats keep their outer points, those on foot their inner ones.
        const std::size_t surplus = secondIsFarther != biasAwayFromCenter ? second : first;
        waypoints.erase(waypoints.begin() + static_cast<std::ptrdiff_t>(surplus));
    }
}

SpecOpsPatrolGenerator::Route SpecOpsPatrolGenerator::ConstructWaypointPath(const Route& waypoints)
{
    // Starts from the outer fence and takes in the inner points one by one, the one nearest to an
    // edge first. Each insertion splits an edge, so the distances are measured anew every round.
    std::vector<int> loop = ComputeHull(waypoints), rest;
    for (int i = 0; i < std::ssize(waypoints); ++i)
        if (std::ranges::find(loop, i) == loop.end())
            rest.push_back(i);
    while (!rest.empty())
    {
        std::size_t candidate = 0, edge = 0;
        float closest = infinity;
        for (std::size_t c = 0; c < rest.size(); ++c)
            for (std::size_t k = 0; k < loop.size(); ++k)
            {
                const Vector3& point = waypoints[rest[c]];
                const Vector3 onEdge = SMath::LineSegmentVsPointClosest(
                    waypoints[loop[k]], waypoints[loop[(k + 1) % loop.size()]], point);
                if (const float distance = Length(point - onEdge); distance < closest)
                {
                    closest = distance;
                    candidate = c;
                    edge = k;
                }
            }
        // Edge k runs from loop[k] to its successor. A point nearest to the closing edge goes to
        // the front: in a loop of four, edge 3 gives (3 + 1) % 4 = 0, which still lies between the
        // last corner and the first.
        loop.insert(loop.begin() + static_cast<std::ptrdiff_t>((edge + 1) % loop.size()), rest[candidate]);
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(candidate));
    }
    Route route;
    for (const int i : loop)
        route.push_back(waypoints[i]);
    return route;
}
