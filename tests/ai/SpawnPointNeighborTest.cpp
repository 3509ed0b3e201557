/*
 * Checks which places can be reached from which, by land and by water. It replaces the neighbours
 * of a loaded level with three links between four points, leaves a fifth without links, and starts
 * the manager so that it works out the connections anew.
 */
#include "support/TestLevel.h"

#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "places/SpawnPoint.h"

#include <gtest/gtest.h>

TEST(SpawnPointNeighbor, PlacesAreReachedThroughOthers)
{
    using Manager = SpawnPointNeighborManager;
    const TestLevel level("front");
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    const Ref<SpawnPoint>&a = points[0], &b = points[1], &c = points[2], &d = points[3], &island = points[4];
    Manager& manager = *Manager::instance;
    manager.neighbors = {{.a = a, .b = b, .waterConnection = false},
                         {.a = b, .b = c, .landConnection = false},
                         {.a = c, .b = d, .oneWay = true}};
    manager.StartGame();

    struct Row
    {
        Ref<SpawnPoint> from, to;
        bool byLand, byWater;
    };
    // From a to c there is neither, as land ends at b and only water goes on. From b to d water
    // works all the way. Between d and c both hold although the link is one-way, so this query
    // disregards direction.
    for (const Row& row : {Row{a, b, true, false}, Row{b, c, false, true}, Row{a, c, false, false},
                           Row{d, c, true, true}, Row{b, d, false, true}, Row{a, island, false, false}})
    {
        const std::string what = row.from->GetGameObject().name + " to " + row.to->GetGameObject().name;
        EXPECT_EQ(Manager::HasLandConnection(row.from, row.to), row.byLand) << what;
        // Asked the other way round than the land connection, so these rows also cover the reverse
        // direction.
        EXPECT_EQ(Manager::HasWaterConnection(row.to, row.from), row.byWater) << what;
    }
    EXPECT_EQ(c->nLandConnections, 1) << "only the way to d can be left from c by land";
    // The only link of d leads into it, so nothing leaves from there.
    EXPECT_EQ(d->nAirConnections, 0);
    EXPECT_EQ(d->incomingNeighbors, std::vector{c});
    EXPECT_TRUE(Manager::GetNeighborInfo(*c, *d));
    EXPECT_FALSE(Manager::GetNeighborInfo(*d, *c));
}
