#include "support/TestWorld.h"

#include "engine/scene/World.h"
#include "level/Register.h"
#include "level/WaterLevel.h"

#include <gtest/gtest.h>

namespace
{
/// A sea at height 0, and a pond whose surface lies at 12.
class Water : public testing::Test
{
protected:
    void SetUp() override
    {
        RegisterLevel();
        TestWorld::Add<WaterLevel>("Sea", {});
        WaterVolume& pond = TestWorld::Add<WaterVolume>("Pond", {20, 10, 0});
        pond.GetTransform().SetLocalScale({10, 4, 10});
        World::RunFrame(0);
    }

    const TestWorld world;
};
} // namespace

TEST_F(Water, IsBelowItsSurfaces)
{
    struct Case
    {
        const char* where;
        Vector3 point;
        bool isWet;
        float depth;
    };
    for (const Case& row : {Case{"deep in the sea", {0, -5, 0}, true, 5},
                            {"above the sea", {0, 0.2f, 0}, false, 0},
                            {"in the pond", {21, 10, 1}, true, 2},
                            {"below the pond, in the air", {20, 7, 0}, false, 0},
                            {"beside the pond", {25.1f, 10, 0}, false, 0}})
    {
        float depth;
        EXPECT_EQ(WaterLevel::IsInWater(row.point, depth), row.isWet) << row.where;
        if (row.isWet)
        {
            EXPECT_NEAR(depth, row.depth, 0.151f) << row.where; // waves
        }
    }
}

TEST_F(Water, StopsRaysFromAbove)
{
    struct Case
    {
        const char* which;
        Ray ray;
        float distance; // 0: it meets none
    };
    for (const Case& row : {Case{"onto the sea", {{0, 15, 0}, {0, -1, 0}}, 15},
                            {"onto the pond", {{20, 15, 0}, {0, -1, 0}}, 3},
                            {"past the pond", {{26, 15, 0}, {0, -1, 0}}, 15},
                            {"from below", {{20, -1, 0}, {0, 1, 0}}, 0},
                            {"upwards", {{20, 5, 0}, {0, 1, 0}}, 0},
                            {"level, across the pond", {{0, 10, 0}, {1, 0, 0}}, 0},
                            {"from too high", {{0, 45, 0}, {0, -1, 0}}, 0}})
    {
        const auto hit = WaterLevel::Raycast(row.ray, 40);
        EXPECT_EQ(hit ? hit->distance : 0, row.distance) << row.which;
    }
}
