/*
 * Turns a list of links into neighbour lists and connection counts on the spawn points themselves.
 * StartGame wipes what the points held, then enters each link once per direction. It works on the
 * actor manager's spawn points, so those have to be collected before.
 */
#include "ai/SpawnPointNeighborManager.h"

#include "core/ActorManager.h"
#include "modes/SpawnPoint.h"

#include <algorithm>

namespace
{
void Join(SpawnPoint& from, SpawnPoint& to, const SpawnPointNeighbor& link)
{
    from.outgoingNeighbors.push_back(to);
    to.incomingNeighbors.push_back(from);
    for (SpawnPoint* point : {&from, &to})
    {
        // A two-way link comes through here twice with the ends swapped. The search keeps
        // allNeighbors free of duplicates.
        const Ref<SpawnPoint> other = point == &from ? to : from;
        if (std::ranges::find(point->allNeighbors, other) == point->allNeighbors.end())
            point->allNeighbors.push_back(other);
        point->nLandConnections += link.landConnection;
        point->nWaterConnections += link.waterConnection;
    }
}
} // namespace

void SpawnPointNeighborManager::StartGame()
{
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    for (const Ref<SpawnPoint>& point : points)
    {
        // Without this a second game would add its links to those of the first.
        point->allNeighbors.clear();
        point->outgoingNeighbors.clear();
        point->incomingNeighbors.clear();
        point->nLandConnections = point->nWaterConnections = 0;
    }
    std::vector<SpawnPointNeighbor> links = neighbors;
    // Starting j after i gives each pair once and no point itself: 4 points make 6 links, all by
    // land and two-way.
    if (links.empty())
        for (std::size_t i = 0; i < points.size(); ++i)
            for (std::size_t j = i + 1; j < points.size(); ++j)
                links.push_back({points[i], points[j]});
    for (const SpawnPointNeighbor& link : links)
    {
        if (!link.a || !link.b)
            continue;
        Join(*link.a, *link.b, link);
        if (!link.oneWay)
            Join(*link.b, *link.a, link);
    }
}
