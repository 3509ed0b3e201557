#include "support/Project.h"

#include "engine/render/painters/LandTree.h"

#include "engine/Engine.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>

/// Looked at from many places, patches cover the land once, and neighbours fit together.
TEST(LandTree, PatchesCoverTheLandWithoutGaps)
{
    Engine::Start(InProject("content"));
    Terrain& terrain = GameObject::Create("Ground").AddComponent<Terrain>();
    terrain.SetResolution(1025, 64);
    const int side = terrain.GetSide(), cells = side - 1;
    LandTree tree;
    tree.Update(terrain, 0, side);
    for (const Vector3& eye :
         {Vector3{0, 2, 0}, Vector3{-480, 30, 470}, Vector3{130, 200, -77}, Vector3{900, 2, 0}})
    {
        View view{.eye = {.position = eye}};
        std::vector<int> level(static_cast<std::size_t>(cells) * cells, -1);
        const std::vector<LandTree::Patch> patches = tree.Find(terrain, view);
        for (const LandTree::Patch& patch : patches)
            for (int z = patch.z; z < patch.z + (LandTree::quads << patch.level); ++z)
                for (int x = patch.x; x < patch.x + (LandTree::quads << patch.level); ++x)
                {
                    EXPECT_EQ(level[z * cells + x], -1);
                    level[z * cells + x] = patch.level;
                }
        EXPECT_EQ(std::ranges::count(level, -1), 0);
        EXPECT_LT(patches.size(), 400u);
        for (const LandTree::Patch& patch : patches)
        {
            const int wide = LandTree::quads << patch.level;
            const auto difference = [&](int x, int z) {
                return x < 0 || z < 0 || x >= cells || z >= cells ? 0 : level[z * cells + x] - patch.level;
            };
            const int aside[] = {difference(patch.x - 1, patch.z), difference(patch.x + wide, patch.z),
                                 difference(patch.x, patch.z - 1), difference(patch.x, patch.z + wide)};
            for (int i = 0; i < 4; ++i)
            {
                EXPECT_LE(aside[i], 1);
                EXPECT_EQ(aside[i] == 1, patch.coarser >> i & 1);
            }
        }
    }
    World::Clear();
}
