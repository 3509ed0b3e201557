/*
 * Fills a terrain with hills and a river, builds the tree from it and asks for patches from four
 * places. For each place, a first pass over the patches notes which patch owns each cell; a second
 * one uses these notes to compare the edges of neighbours. The second pass needs the first to be
 * complete.
 */
#include "support/Project.h"

#include "engine/render/painters/LandTree.h"

#include "engine/Engine.h"
#include "engine/render/Terrain.h"
#include "engine/render/Water.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
/// A river of 6 metres crosses hills.
float GetHeight(int x, int z)
{
    const float u = static_cast<float>(x), v = static_cast<float>(z);
    // The river's middle is at x = 200 + z / 3 in whole numbers; at z = 0 it takes x from 198 to
    // 202. All other ground lies between 1 and 9, so a height above 0 means dry land.
    return std::abs(x - z / 3 - 200) < 3 ? -2.0f : 5 + 4 * std::sin(u / 40) * std::cos(v / 60);
}
} // namespace

/// Looked at from many places, patches cover the land once, neighbours fit together, and no river dries up.
TEST(LandTree, PatchesCoverTheLandWithoutGaps)
{
    Engine::Start(InProject("content"));
    Terrain& terrain = GameObject::Create("Ground").AddComponent<Terrain>();
    GameObject::Create("Sea").AddComponent<Water>();
    terrain.SetResolution(1025, 64);
    // Cells lie between corners, so a row has one cell less than it has corners.
    const int side = terrain.GetSide(), cells = side - 1;
    std::vector<float> heights;
    for (int i = 0; i < side * side; ++i)
        heights.push_back(GetHeight(i % side, i / side));
    terrain.SetHeights({0, 0, side, side}, heights.data());
    LandTree tree;
    tree.Update(terrain, 0, side);
    bool isThinned = false;
    for (const Vector3& eye :
         {Vector3{0, 2, 0}, Vector3{-480, 30, 470}, Vector3{130, 200, -77}, Vector3{900, 2, 0}})
    {
        const View view{.eye = {.position = eye}};
        const std::vector<LandTree::Patch> patches = tree.Find(terrain, view);
        std::vector<const LandTree::Patch*> owner(static_cast<std::size_t>(cells) * cells);
        for (const LandTree::Patch& patch : patches)
        {
            bool isDry = true;
            for (int z = patch.z; z < patch.z + (LandTree::quads << patch.level); ++z)
                for (int x = patch.x; x < patch.x + (LandTree::quads << patch.level); ++x)
                {
                    // The exchange gives the former owner. One that isn't null means that two
                    // patches cover this cell; a null left over is a gap, which is counted after
                    // the loop.
                    EXPECT_FALSE(std::exchange(owner[z * cells + x], &patch));
                    isDry &= heights[z * side + x] > 0;
                }
            // `steps[0]` belongs to the inside of a patch. It may be 2 on dry land only, as a
            // coarser grid could skip the narrow river.
            EXPECT_TRUE(isDry || patch.steps[0] == 1);
            isThinned |= patch.steps[0] == 2;
        }
        EXPECT_EQ(std::ranges::count(owner, nullptr), 0);
        EXPECT_LT(patches.size(), 400u);
        for (const LandTree::Patch& patch : patches)
        {
            const int wide = LandTree::quads << patch.level;
            // A step counts quads of the patch's own level, and the shift turns it into cells.
            // Step 2 at level 0 fits step 1 at level 1, since both are 2 cells. Beyond the border
            // of the land there is nobody to fit.
            const auto fits = [&](int x, int z, int edge, int opposite) {
                if (x < 0 || z < 0 || x >= cells || z >= cells)
                    return true;
                const LandTree::Patch& neighbour = *owner[z * cells + x];
                return patch.steps[edge] << patch.level == neighbour.steps[opposite] << neighbour.level;
            };
            // Neighbours can be smaller, so the edge is probed once for each width of a patch of
            // level 0.
            for (int i = 0; i < wide; i += LandTree::quads)
            {
                // Edges 1 and 2 face lower and higher x, 3 and 4 lower and higher z. An edge is
                // compared with the opposite one of its neighbour.
                EXPECT_TRUE(fits(patch.x - 1, patch.z + i, 1, 2));
                EXPECT_TRUE(fits(patch.x + wide, patch.z + i, 2, 1));
                EXPECT_TRUE(fits(patch.x + i, patch.z - 1, 3, 4));
                EXPECT_TRUE(fits(patch.x + i, patch.z + wide, 4, 3));
            }
        }
    }
    EXPECT_TRUE(isThinned) << "dry land far away needs fewer corners";
    World::Clear();
}
