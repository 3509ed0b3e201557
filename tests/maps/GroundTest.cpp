/*
 * Checks height grids, layer weights, brushes and painting rules on a terrain small enough to
 * reckon by hand. The tests write through a TerrainHeightmap or TerrainAlphamap laid over the
 * fixture's terrain, then read back the grid or the terrain itself. Height grids run column by
 * column, corner (x, y) being at x * 17 + y, and corner x lies at x - 8 metres because the terrain
 * is centred on the origin.
 */
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/render/Terrain.h"
#include "engine/scene/World.h"
#include "maps/construction/PileTexturer.h"
#include "maps/ground/MaterialList.h"
#include "maps/ground/TerrainRegion.h"
#include "maps/records/TerrainDataV1.h"

#include <gtest/gtest.h>

namespace
{
/// 17 corners and 16 weights a side, a metre apart; heights reach 10 metres.
class Ground : public testing::Test
{
protected:
    void SetUp() override
    {
        TestLevel::StartGame(); // for the asset table
        terrain = TestWorld::Add<Terrain>("Ground", {});
        terrain->size = 16;
        terrain->heightRange = 10;
        terrain->details = {TerrainDetail::Grass};
        terrain->SetResolution(17, 16);
        materials = TestWorld::Add<MaterialList>("Materials", {});
    }

    TerrainAlphamap::LayerRef AddLayer(TerrainAlphamap& weights) const
    {
        return weights.CreateLayer(materials->CreateDefaultMaterial());
    }

    void TearDown() override { World::Clear(); }

    const LogRecorder log;
    Ref<Terrain> terrain;
    Ref<MaterialList> materials;
};
} // namespace

TEST_F(Ground, GridsReturnExactly)
{
    std::vector<float> heights, weights;
    for (int i = 0; i < 17 * 17; ++i)
        heights.push_back(static_cast<float>(i) / 7 - 3); // also beyond what the terrain can show
    // The weights lie layer after layer, 256 to a layer, and the two of a place add up to 1: 0.1
    // at i = 30 and 0.9 at 286.
    for (int i = 0; i < 2 * 16 * 16; ++i)
    {
        const float first = static_cast<float>(i % 256) / 300;
        weights.push_back(i < 256 ? first : 1 - first);
    }
    const HeightmapDataV1 heightData(17, heights);
    const AlphamapDataV1 weightData(16, {"a", "b"}, weights);

    TerrainHeightmap heightmap(terrain);
    heightData.CopyTo(heightmap);
    // The grid keeps numbers from -3 to about 38 as given, while the terrain clamps them:
    // heights[8], about -1.86, shows as 0 metres.
    EXPECT_EQ(heightmap.heightmap, heights);
    EXPECT_EQ(HeightmapDataV1(17, heightmap.heightmap).data, heightData.data);
    EXPECT_NEAR(terrain->GetHeight(-8, 0), Clamp01(heights[8]) * 10,
                1e-5f); // the first column, in the middle

    TerrainAlphamap alphamap(terrain);
    weightData.CopyTo(alphamap, *materials);
    EXPECT_EQ(alphamap.samples, weights);
    EXPECT_EQ(AlphamapDataV1(16, {"a", "b"}, alphamap.samples).data, weightData.data);
    EXPECT_EQ(alphamap.GetLayer(1)->GetName(), "Missing material: b");
}

TEST_F(Ground, LayersShareEachPlace)
{
    TerrainAlphamap weights(terrain);
    const auto at = [&](int layer) { return weights.GetAlpha(layer, 3, 5, 1, 1)[0]; };
    const auto first = AddLayer(weights), second = AddLayer(weights), third = AddLayer(weights);
    EXPECT_NEAR(at(0), 1, 1e-5f); // what was bare; the others hardly show

    // Setting one layer rescales the others at that place: 1 beside 1 becomes a half each.
    weights.SetAlpha(1, 3, 5, 1, 1, {1});
    EXPECT_NEAR(at(0), 0.5f, 1e-5f);
    EXPECT_NEAR(at(1), 0.5f, 1e-5f);
    const TerrainAlphamap::State before = weights.GetState();
    // 0.5, 0.5 and 3 add up to 4, which gives 0.125, 0.125 and 0.75. Without the second layer
    // 0.875 is left, so the third, now at index 1, gets 0.75 / 0.875.
    weights.SetAlpha(2, 3, 5, 1, 1, {3});
    weights.RemoveLayer(second);
    EXPECT_EQ(weights.FindIndex(third), 1);
    EXPECT_NEAR(at(1), 0.75f / 0.875f, 1e-3f);
    before.Revert();
    EXPECT_NEAR(at(1), 0.5f, 1e-5f);
    EXPECT_EQ(terrain->layers.size(), 3u);

    EXPECT_THROW(weights.GetAlpha(0, 15, 0, 2, 1), std::invalid_argument);
    EXPECT_THROW(weights.GetAlpha(3, 0, 0, 1, 1), std::invalid_argument);
}

TEST_F(Ground, BrushesEndAtTheEdge)
{
    TerrainHeightmap heightmap(terrain);
    struct Case
    {
        const char* where;
        Vector3 place;
        int xBase, width, xCenter;
    };
    // A brush of 4 starts 2 corners before its centre and is cut off at the edges. At x = 7.5 the
    // centre is corner 16, so it would cover 14 to 17, but 16 is the last and 3 remain. The rows
    // share a terrain, but their brushes don't overlap.
    for (const Case& row : {Case{"in the middle", {0, 0, 0}, 6, 4, 2},
                            {"over the low edge", {-8, 0, 0}, 0, 2, 0},
                            {"over the high edge", {7.5f, 0, 0}, 14, 3, 2}})
    {
        HeightmapRegion brush(heightmap, 4, row.place);
        EXPECT_EQ(brush.xBase, row.xBase) << row.where;
        EXPECT_EQ(brush.width, row.width) << row.where;
        EXPECT_EQ(brush.xCenter, row.xCenter) << row.where;
        // The falloff is 1 at the centre, and half of that is 5 of the 10 metres.
        brush.ForEach([&](float height, int x, int y) { return height + brush.DistanceFalloff(x, y) / 2; });
        brush.Apply();
        EXPECT_EQ(terrain->GetHeight(static_cast<float>(row.xBase + row.xCenter) - 8, 0), 5) << row.where;
    }
}

TEST_F(Ground, IsPaintedByRules)
{
    TerrainAlphamap weights(terrain);
    for (int i = 0; i < 3; ++i)
        AddLayer(weights);
    TerrainHeightmap heightmap(terrain);
    std::vector<float> heights;
    for (int i = 0; i < 17 * 17; ++i)
        heights.push_back(i / 17 > 8 ? 0.9f : 0.1f); // a step in the middle
    heightmap.SetHeights(0, 0, 17, 17, heights);

    auto& rules = TestWorld::Add<PileTexturer>("Rules", {});
    rules.GetTransform().SetLocalScale({16, 20, 8}); // half of the ground
    using Type = PileTexturerLayerType;
    // Later layers cover earlier ones. The high ground is at 9 metres, past the 6 where the height
    // curve is full; the cliff climbs 8 metres within one, about 83 degrees, past the 45 of the
    // slope curve.
    rules.layers = {{.type = Type::Set},
                    {.type = Type::Height, .curve = {{{4, 0}, {6, 1}}}},
                    {.type = Type::Slope, .curve = {{{30, 0}, {45, 1}}}}};
    rules.detailLayers = {
        {.layerIndex = 0, .densityCurve = {{{0.5f, 0}, {1, 8}}}, .densityMultiplier = 0.5f}};
    weights.ApplyPileTexturer(rules);
    const auto at = [&](int layer, int x, int y) { return weights.GetAlpha(layer, x, y, 1, 1)[0]; };
    EXPECT_EQ(at(0, 2, 8), 1);           // low ground
    EXPECT_EQ(at(1, 13, 8), 1);          // high ground
    EXPECT_EQ(at(2, 8, 8), 1);           // the cliff
    EXPECT_NEAR(at(0, 13, 1), 1, 0.01f); // out of reach
    const auto getGrass = [&](float x, float z) {
        return terrain->GetDensity(TerrainDetail::Grass, {x, 0, z});
    };
    // The rules reach from z = -4 to 4. Within them grass grows at half density where layer 0 is
    // full and not at all where it is absent; at z = -7 the density stays 1.
    EXPECT_EQ(getGrass(-6, 0), 0.5f);
    EXPECT_EQ(getGrass(5, 0), 0);
    EXPECT_EQ(getGrass(5, -7), 1);
}
