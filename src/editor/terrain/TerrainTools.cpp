/*
 * The two brushes that work on the ground: one changes heights, the other the weight of a
 * material. Both cut a region around the cursor out of the map, keep it for undo, compute new
 * values with a falloff and then apply the region. Their grids tell the stroke which samples it
 * works on, how to write a part back to the terrain and what to do at its end.
 */
#include "editor/terrain/TerrainTools.h"

#include "editor/MapEditor.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/scene/Time.h"
#include "maps/ground/MapEditorTerrain.h"

#include <algorithm>

namespace
{
TerrainHeightmap& GetHeightmap()
{
    return MapEditor::instance->editorTerrain->GetHeightmap();
}

TerrainAlphamap& GetAlphamap()
{
    return MapEditor::instance->editorTerrain->GetAlphamap();
}

/// What rays meet is made anew after each stroke; that would take too long in each frame.
void RefreshGround()
{
    if (const Ref<TerrainCollider> ground = GetHeightmap().terrain->FindComponent<TerrainCollider>())
        ground->Refresh();
}
} // namespace

StrokeAction::Grid TerrainHeightTool::GetGrid() const
{
    TerrainHeightmap& map = GetHeightmap();
    return {&map.heightmap, map.width,
            [&map](int x, int z, int width, int depth) { map.WriteToTerrain(x, z, width, depth); },
            RefreshGround};
}

float TerrainHeightTool::Modify(const HeightmapRegion& region, float height, int x, int y) const
{
    constexpr float raised = 0.2f; // a second, at full intensity
    const float share = region.DistanceFalloff(x, y);
    // The test is turned round because a comparison with NaN is false, so NaN also leaves the
    // height as it is.
    if (!(share > 0)) // nor if it is no number
        return height;
    if (operation == Operation::Flatten)
        return flattenHeight;
    const float way = MeInput::instance->lowerTerrainModifier ? -1.0f : 1.0f;
    // Intensity counts squared, so half of it gives a quarter of the speed: at 0.5 and a full
    // share, 0.2 * 0.25 = 0.05 of the full height a second.
    return height + way * share * raised * brushIntensity * brushIntensity * Time::delta;
}

void TerrainHeightTool::Smooth(HeightmapRegion& region) const
{
    constexpr float smoothed = 20; // a second, at full intensity
    region.ForEachWithMean(region.size / 4, [&](float height, float mean, int x, int y) {
        const float share = region.DistanceFalloff(x, y);
        // The cap at 1 stops a slow frame from overshooting the mean: at full share and intensity,
        // 20 * delta passes 1 once a frame takes longer than 0.05 seconds.
        return share > 0 ? height + (mean - height) *
                                        std::min(share * smoothed * brushIntensity * Time::delta, 1.0f)
                         : height;
    });
}

void TerrainHeightTool::Apply(const Vector3& middle)
{
    HeightmapRegion region(GetHeightmap(), brushSize, middle);
    const float here = region.GetValue(region.xCenter, region.yCenter);
    // Picking a height returns before Keep, so it opens no stroke and changes no ground.
    if (operation == Operation::Flatten && MeInput::instance->sampleTerrainModifier)
    {
        sampledHeight = here;
        return;
    }
    // Must come before Keep, which opens the stroke. Thus the height is set in the first frame
    // only and doesn't drift with the cursor.
    if (!IsStroking())
        flattenHeight = sampledHeight.value_or(here);
    Keep(region);
    if (operation == Operation::Smooth)
        Smooth(region);
    else
        region.ForEach([&](float height, int x, int y) { return Modify(region, height, x, y); });
    region.Apply();
}

void TerrainAlphaTool::OnInitialize()
{
    TerrainTool::OnInitialize();
    // A layer that was chosen before the first use stays; otherwise the first one is taken, if
    // there is one.
    if (!activeLayer && GetAlphamap().GetNumLayers() > 0)
        activeLayer = GetAlphamap().GetLayers()[0];
}

StrokeAction::Grid TerrainAlphaTool::GetGrid() const
{
    TerrainAlphamap& map = GetAlphamap();
    return {&map.samples, map.width,
            [&map](int x, int z, int width, int depth) { map.WriteToTerrain(x, z, width, depth); }, [] {}};
}

void TerrainAlphaTool::Apply(const Vector3& middle)
{
    constexpr float painted = 20; // a second, at full intensity
    // A layer that the map doesn't have paints nothing, and as Keep isn't reached, it opens no
    // stroke.
    if (GetAlphamap().FindIndex(activeLayer) < 0)
        return;
    AlphamapRegion region(GetAlphamap(), activeLayer, brushSize, middle);
    Keep(region);
    region.ForEach([&](float weight, int x, int y) {
        // With 0 as the first argument, std::max also turns NaN into 0, so such a sample keeps its
        // weight.
        const float share = std::max(0.0f, region.DistanceFalloff(x, y));
        // At an intensity of 0.5 and a full share the weight rises by 10 a second, from 0 to 1 in
        // a tenth of a second.
        return std::clamp(weight + share * painted * brushIntensity * Time::delta, 0.0f, 1.0f);
    });
    region.Apply();
}
