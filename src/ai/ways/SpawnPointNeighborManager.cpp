/*
 * Turns a list of links between spawn points into neighbour lists and connection counts in each
 * point, and into groups of points that reach each other by land or by water. StartGame builds all
 * this from ActorManager's spawnPoints, so that list has to be filled first. Within it the
 * neighbour lists must be ready for every point before the groups are built, because the search
 * for groups walks along them. The land and water queries afterwards only compare group numbers,
 * while the neighbour queries read the links themselves. The navmesh functions stand apart: they
 * compare area ids kept in the points and ignore the links.
 */
#include "ai/ways/SpawnPointNeighborManager.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "places/SpawnPoint.h"

#include <algorithm>

namespace
{
// Matches in one direction only, so callers who don't care about direction ask twice with the
// points swapped. Links with an empty end match nothing, and are sorted out before either end is
// dereferenced.
bool Joins(const SpawnPointNeighbor& link, const SpawnPoint& a, const SpawnPoint& b)
{
    return link.a && link.b && &*link.a == &a && &*link.b == &b;
}

bool IsInPlay(const Ref<SpawnPoint>& point)
{
    return point && point->IsActiveAndEnabled();
}
} // namespace

void SpawnPointNeighbor::Describe(Class<SpawnPointNeighbor>& type)
{
    type.Field("a", &SpawnPointNeighbor::a);
    type.Field("b", &SpawnPointNeighbor::b);
    type.Field("landConnection", &SpawnPointNeighbor::landConnection);
    type.Field("waterConnection", &SpawnPointNeighbor::waterConnection);
    type.Field("oneWay", &SpawnPointNeighbor::oneWay);
}

void SpawnPointNeighborManager::Describe(Class<SpawnPointNeighborManager>& type)
{
    type.Field("neighbors", &SpawnPointNeighborManager::neighbors);
}

void SpawnPointNeighborManager::StartGame()
{
    const Points& points = ActorManager::instance->spawnPoints;
    // With no links given, each pair is linked once, since j starts behind i: 4 points give 6
    // links. The defaults make them two-way and open by land and water.
    if (neighbors.empty())
        for (std::size_t i = 0; i < points.size(); ++i)
            for (std::size_t j = i + 1; j < points.size(); ++j)
                neighbors.push_back({points[i], points[j]});
    for (const Ref<SpawnPoint>& point : points)
        SetupNeighbors(*point);
    // SetupConnections walks allNeighbors, which the loop above has just filled for all points.
    byLand = SetupConnections(&SpawnPointNeighbor::landConnection);
    byWater = SetupConnections(&SpawnPointNeighbor::waterConnection);
}

bool SpawnPointNeighborManager::ValidateSpawnPointNeighbor(const SpawnPointNeighbor& link)
{
    return IsInPlay(link.a) && IsInPlay(link.b);
}

/// Connections are only counted where one can set out.
void SpawnPointNeighborManager::SetupNeighbors(SpawnPoint& point) const
{
    // Emptying the lists and counters first lets the method run again without doubling anything.
    for (Points* const list : {&point.allNeighbors, &point.outgoingNeighbors, &point.incomingNeighbors})
        list->clear();
    point.nAirConnections = point.nLandConnections = point.nWaterConnections = 0;
    for (const SpawnPointNeighbor& link : neighbors)
    {
        const bool isStart = link.a == Ref<SpawnPoint>(point);
        // Skips links with a missing or inactive end, and those that don't touch this point at
        // all.
        if (!ValidateSpawnPointNeighbor(link) || (!isStart && link.b != Ref<SpawnPoint>(point)))
            continue;
        const Ref<SpawnPoint>& other = isStart ? link.b : link.a;
        point.allNeighbors.push_back(other);
        // For a one-way link from a to b, b counts a as incoming and a counts b as outgoing; both
        // appear in each other's allNeighbors. A two-way link fills all three lists on both sides.
        if (!isStart || !link.oneWay)
            point.incomingNeighbors.push_back(other);
        if (!isStart && link.oneWay)
            continue;
        point.outgoingNeighbors.push_back(other);
        ++point.nAirConnections;
        // A bool adds 0 or 1, so only links open to that kind of travel are counted. Air has no
        // flag and counts every outgoing link.
        point.nLandConnections += link.landConnection;
        point.nWaterConnections += link.waterConnection;
    }
}

// Ignores oneWay, so that a group means the same from whichever point the search begins. The first
// link found between the two points decides.
bool SpawnPointNeighborManager::CanTraverse(const SpawnPoint& a, const SpawnPoint& b,
                                            bool SpawnPointNeighbor::*kind) const
{
    const auto link = std::ranges::find_if(neighbors, [&](const SpawnPointNeighbor& candidate) {
        return Joins(candidate, a, b) || Joins(candidate, b, a);
    });
    return link != neighbors.end() && (*link).*kind;
}

SpawnPointNeighborManager::Groups
SpawnPointNeighborManager::SetupConnections(bool SpawnPointNeighbor::*kind) const
{
    Groups groups;
    int number = 0;
    for (const Ref<SpawnPoint>& start : ActorManager::instance->spawnPoints)
    {
        // The number goes up even if the point already has a group, so there may be gaps. With A
        // and B linked and C alone, A and B get 1, B's own turn uses up 2, and C gets 3. Only
        // equality matters.
        if (!groups.emplace(start, ++number).second)
            continue;
        for (Points open{start}; !open.empty();)
        {
            // This has to be a copy of the Ref: pop_back destroys the element that back() refers
            // to.
            const Ref<SpawnPoint> point = open.back();
            open.pop_back();
            for (const Ref<SpawnPoint>& next : point->allNeighbors)
                if (CanTraverse(*point, *next, kind) && groups.emplace(next, number).second)
                    open.push_back(next);
        }
    }
    return groups;
}

bool SpawnPointNeighborManager::AreConnected(const Groups& groups, const Ref<SpawnPoint>& a,
                                             const Ref<SpawnPoint>& b)
{
    const auto first = groups.find(a), second = groups.find(b);
    // A point without a group counts as connected to everything. Before StartGame both maps are
    // empty, so the answer is yes for any pair. A point that was listed but had no usable link
    // does have a group, all to itself.
    return first == groups.end() || second == groups.end() || first->second == second->second;
}

bool SpawnPointNeighborManager::HasLandConnection(const Ref<SpawnPoint>& a, const Ref<SpawnPoint>& b)
{
    return !instance || AreConnected(instance->byLand, a, b);
}

bool SpawnPointNeighborManager::HasWaterConnection(const Ref<SpawnPoint>& a, const Ref<SpawnPoint>& b)
{
    return !instance || AreConnected(instance->byWater, a, b);
}

const SpawnPointNeighbor* SpawnPointNeighborManager::GetNeighborInfo(const SpawnPoint& from,
                                                                     const SpawnPoint& to)
{
    if (instance)
        for (const SpawnPointNeighbor& link : instance->neighbors)
            if (Joins(link, from, to) || (!link.oneWay && Joins(link, to, from)))
                return &link;
    return nullptr;
}

SpawnPointNeighborManager::Points
SpawnPointNeighborManager::GetNeighborsIncludeDisabled(const SpawnPoint& point)
{
    // Reads the links instead of allNeighbors, because SetupNeighbors leaves inactive points out
    // of that list.
    Points found;
    for (const SpawnPointNeighbor& link : instance->neighbors)
        if (link.a && link.b && (&*link.a == &point || &*link.b == &point))
            found.push_back(&*link.a == &point ? link.b : link.a);
    return found;
}

std::uint32_t SpawnPointNeighborManager::GetClosestNavmeshArea(const SpawnPoint& point,
                                                               PathfindingBoxType type)
{
    // Any type other than Car and Boat gets the infantry area.
    return type == PathfindingBoxType::Car    ? point.closestCarNavmeshArea
           : type == PathfindingBoxType::Boat ? point.closestBoatNavmeshArea
                                              : point.closestInfantryNavmeshArea;
}

bool SpawnPointNeighborManager::IsConnectedByNavmesh(const SpawnPoint& a, const SpawnPoint& b,
                                                     PathfindingBoxType type)
{
    return GetClosestNavmeshArea(a, type) == GetClosestNavmeshArea(b, type);
}

SpawnPointConnectionGraph SpawnPointNeighborManager::GetConnectionGraphByNavmesh(SpawnPoint& point,
                                                                                 PathfindingBoxType type)
{
    // The point asked about comes first and is included even if it is inactive; the others must be
    // active.
    SpawnPointConnectionGraph graph{{point}, GetClosestNavmeshArea(point, type)};
    for (const Ref<SpawnPoint>& other : ActorManager::instance->spawnPoints)
        if (&*other != &point && other->GetGameObject().IsActive() &&
            IsConnectedByNavmesh(point, *other, type))
            graph.spawns.push_back(other);
    return graph;
}

std::vector<SpawnPointConnectionGraph>
SpawnPointNeighborManager::GetSortedConnectionGraphsByNavmesh(PathfindingBoxType type)
{
    std::vector<SpawnPointConnectionGraph> graphs;
    // Points share a graph when their area ids are equal, so each active point ends up in exactly
    // one. A point already contained in an earlier graph starts no new one.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (point->GetGameObject().IsActive() &&
            std::ranges::none_of(graphs,
                                 [&](const SpawnPointConnectionGraph& g) { return g.Contains(*point); }))
            graphs.push_back(GetConnectionGraphByNavmesh(*point, type));
    // Graphs of equal size keep the order in which they were found: sizes 2, 5, 2 become 5, 2, 2
    // with the earlier 2 still ahead.
    std::ranges::stable_sort(graphs, std::greater(),
                             [](const SpawnPointConnectionGraph& graph) { return graph.spawns.size(); });
    return graphs;
}

bool SpawnPointConnectionGraph::Contains(const SpawnPoint& point) const
{
    // The projection turns each Ref into a plain pointer, so points are compared by identity.
    return std::ranges::find(spawns, &point, &Ref<SpawnPoint>::operator->) != spawns.end();
}
