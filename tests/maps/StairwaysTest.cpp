/*
 * Builds stairs towards four targets and probes them with rays cast straight down, so the
 * collision surface itself is measured. Every case adds its own stairs to the same world, builds
 * them and destroys them before the next.
 */
#include "support/TestWorld.h"

#include "engine/physics/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/World.h"
#include "maps/Register.h"
#include "maps/construction/Stairways.h"

#include <gtest/gtest.h>

TEST(Stairways, CanBeWalkedUp)
{
    const TestWorld world;
    RegisterMaps();
    struct Case
    {
        const char* what;
        Vector3 target;
        float runs[2], heights[2]; // along its way, and how high it is there
    };
    for (const Case& row : {Case{"up and ahead", {0, 1, 4}, {2, 3.9f}, {0.4f, 0.8f}},
                            {"up to the right", {4, 1, 0}, {2, 3.9f}, {0.4f, 0.8f}},
                            {"down", {0, -1, 4}, {0.5f, 3.9f}, {0, -0.8f}},
                            {"hardly a step", {0, 0.05f, 1}, {0.5f, 0.9f}, {0, 0}}})
    {
        auto& stairs = TestWorld::Add<Stairways>("Stairs", {});
        stairs.GetGameObject().AddComponent<MeshRenderer>();
        stairs.GetGameObject().AddComponent<MeshCollider>();
        stairs.target = row.target;
        EXPECT_FALSE(StairwaysExtensions::IsBuilt(stairs));
        StairwaysExtensions::Build(stairs);
        EXPECT_TRUE(StairwaysExtensions::IsBuilt(stairs));
        // Height is dropped first, so runs are measured over the ground: {4, 1, 0} gives {1, 0,
        // 0}, and a run of 2 probes x = 2.
        const Vector3 ahead = Normalize(Vector3{row.target.x, 0, row.target.z});
        for (int i = 0; i < 2; ++i)
        {
            const auto hit = Physics::Raycast({ahead * row.runs[i] + Vector3::up * 5, -Vector3::up});
            ASSERT_TRUE(hit) << row.what;
            EXPECT_NEAR(hit->point.y, row.heights[i], 0.001f) << row.what;
            // Tells flat steps from a ramp, since a slope of 1 in 4 has a normal of about 0.97.
            EXPECT_GT(hit->normal.y, 0.99f) << row.what;
        }
        DestroyNow(stairs.GetGameObject());
    }
}
