/*
 * Checks the water queries and the ripples against a sea and a raised pond, both set up anew for
 * each test. The tables give each point or ray its expected answer, and the last test moves
 * objects through the sea frame by frame and counts their particles.
 */
#include "support/TestWorld.h"

#include "engine/physics/Rigidbody.h"
#include "engine/render/Particles.h"
#include "engine/render/meshes/Stage.h"
#include "engine/scene/World.h"
#include "level/Register.h"
#include "level/WaterEffects.h"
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
        // Centred at (20, 10, 0) with this scale, the pond spans x from 15 to 25, y from 8 to 12
        // and z from -5 to 5. The points and rays of the tables are chosen around these edges.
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
        // The depth is compared only for wet points, as it has no starting value and a dry answer
        // promises none. In the pond it is 12 - 10 = 2.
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
    // Only surfaces met from above count. Downwards from 15 it is 3 to the pond and 15 to the sea,
    // and from 45 the sea lies beyond the limit of 40. The pond's sides and underside stop
    // nothing.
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

TEST_F(Water, RipplesAroundWhateverMovesThroughIt)
{
    Stage::Open(); // particles are there to be seen
    // Each swimmer is completed while inactive, so that WaterRipples finds the body and the
    // particles when it starts. Being kinematic, the body stays where the test puts it.
    const auto add = [](const Vector3& place) -> Particles& {
        GameObject& swimmer = GameObject::Create("Swimmer");
        swimmer.SetActive(false);
        swimmer.GetTransform().SetPosition(place);
        swimmer.AddComponent<Rigidbody>().isKinematic = true;
        Particles& rings = swimmer.AddComponent<Particles>();
        rings.rate = 10;
        swimmer.AddComponent<WaterRipples>();
        swimmer.SetActive(true);
        return rings;
    };
    const Particles &moving = add({0, -0.5f, 0}), &still = add({5, -0.5f, 0}), &dry = add({0, 1, 0});
    for (int i = 1; i <= 30; ++i)
    {
        // A tenth of a metre per frame makes 3 metres in half a second. At a rate of 10 that
        // leaves time for about five rings, of which three are asked for.
        const float way = static_cast<float>(i) * 0.1f;
        moving.GetTransform().SetPosition({way, -0.5f, 0});
        dry.GetTransform().SetPosition({way, 1, 0});
        World::RunFrame(1 / 60.0f);
    }
    EXPECT_GE(moving.GetParticleCount(), 3);
    EXPECT_EQ(still.GetParticleCount(), 0);
    EXPECT_EQ(dry.GetParticleCount(), 0);
    // The stage is static and would otherwise stay open for the tests that follow.
    Stage::Open(false);
}
