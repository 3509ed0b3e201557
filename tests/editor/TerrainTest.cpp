/*
 * Works on the land of an opened map as a user would, with mouse, keys and panel buttons, and then
 * reads the heights or prints the whole map. Brush makes one stroke and Undo takes one step back,
 * so a print from before the strokes must match one taken after as many undos. One test goes below
 * the panel and compares the means used for smoothing with a plain sum.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"
#include "engine/input/Input.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/TerrainRegion.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace
{
/// Holds the button for a quarter of a second.
void Brush(const Vector3& place, KeyCode modifier = KeyCode::None)
{
    const MapEditorTerrain& terrain = *MapEditor::instance->editorTerrain;
    // The height in place is ignored and the land's present height used instead, so a second
    // stroke still aims at the right spot after the first has raised it.
    OpenedMap::MoveTo(OpenedMap::GetPixel(Vector3{place.x, *terrain.TerrainElevation(place), place.z}));
    // The modifier goes down before the button and up after it, so the whole stroke sees it.
    Input::Press(modifier);
    Input::Press(KeyCode::Mouse0);
    OpenedMap::Run(15);
    Input::Release(KeyCode::Mouse0);
    Input::Release(modifier);
    OpenedMap::Run(3);
}

void Undo()
{
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
}
} // namespace

TEST(MapEditing, ShapesAndPaintsTheLand)
{
    const OpenedMap map(MakeSmallMap());
    const MapEditorTerrain& terrain = *MapEditor::instance->editorTerrain;
    const Vector3 place{30, 45, -40};
    const std::string before = OpenedMap::Print();
    const auto brush = [&](KeyCode modifier = KeyCode::None) {
        Brush(place, modifier);
        return *terrain.TerrainElevation(place);
    };
    // GetPixel depends on the view, so the camera has to face the place before the first stroke.
    OpenedMap::LookAt(place);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    // Declarators are evaluated from left to right, so old is read before brush() changes the
    // land.
    const float old = *terrain.TerrainElevation(place), raised = brush();
    EXPECT_GT(raised, old + 1);
    EXPECT_LT(brush(KeyCode::LeftControl), raised - 1);
    Undo();
    // The first undo takes back only the lowering, and the height has to return exactly, not
    // nearly.
    EXPECT_EQ(*terrain.TerrainElevation(place), raised);
    Undo();
    // Compared inside EXPECT_TRUE because EXPECT_EQ would print both maps in full when they
    // differ.
    EXPECT_TRUE(OpenedMap::Print() == before);

    OpenedMap::Press("Terrain/Panel/Layers/View/Content/sand");
    brush();
    // With a layer chosen the same stroke paints: the height stays, but the printed map changes.
    EXPECT_EQ(*terrain.TerrainElevation(place), old);
    EXPECT_TRUE(OpenedMap::Print() != before);
    Undo();
    EXPECT_TRUE(OpenedMap::Print() == before);
}

TEST(MapEditing, TheSmallestBrushTearsNoHoles)
{
    const OpenedMap map(MakeSmallMap());
    OpenedMap::LookAt({30, 40, -40});
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    OpenedMap::Write("Terrain/Panel/Size/Field", "1");
    Brush({30, 0, -40});
    OpenedMap::Press("Terrain/Panel/Brushes/Smooth");
    OpenedMap::Write("Terrain/Panel/Size/Field", "20");
    // Only 3 units beside the first stroke and far wider, so a NaN left there would enter the
    // means and spread.
    Brush({33, 0, -40});
    EXPECT_TRUE(std::ranges::none_of(MapEditor::instance->editorTerrain->GetHeightmap().heightmap,
                                     [](float height) { return std::isnan(height); }));
}

TEST(MapEditing, SmoothingKnowsTheMeanAroundEachPlace)
{
    const OpenedMap map(MakeSmallMap());
    TerrainHeightmap& land = MapEditor::instance->editorTerrain->GetHeightmap();
    for (const int count : {1, 2, 5, 40})
    {
        HeightmapRegion region(land, 30, {-30, 0, 40});
        for (int x = 0; x < region.width; ++x)
            for (int y = 0; y < region.height; ++y)
                region.values[x * region.height + y] = static_cast<float>(x * y % 7);
        float error = 0;
        // The sum covers count x count places and starts count / 2 before x and y: offsets -1 to 0
        // for 2, -2 to 2 for 5, -20 to 19 for 40. Near the edge it asks GetValue for places
        // outside the region, and the running mean has to treat those alike.
        region.ForEachWithMean(count, [&](float value, float mean, int x, int y) {
            float sum = 0;
            for (int i = 0; i < count * count; ++i)
                sum += region.GetValue(x - count / 2 + i / count, y - count / 2 + i % count);
            error = std::max(error, std::abs(mean - sum / static_cast<float>(count * count)));
            return (value + mean) / 2;
        });
        EXPECT_LT(error, 1e-3f) << count;
    }
}

TEST(MapEditing, TheLargestBrushSmooths)
{
    const OpenedMap map(MakeSmallMap());
    const Vector3 place{30, 40, -40};
    const auto getHeight = [&] { return *MapEditor::instance->editorTerrain->TerrainElevation(place); };
    OpenedMap::LookAt(place);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    Brush(place);
    const float raised = getHeight();
    OpenedMap::Press("Terrain/Panel/Brushes/Smooth");
    OpenedMap::Write("Terrain/Panel/Size/Field", "1000");
    OpenedMap::Click(OpenedMap::GetPixel(place));
    EXPECT_LT(getHeight(), raised);
}

TEST(MapEditing, WhoeverWantsAStrokeBackTooEarlyStillGetsItBack)
{
    const OpenedMap map(MakeSmallMap());
    const Vector3 place{30, 40, -40};
    const std::string before = OpenedMap::Print();
    OpenedMap::LookAt(place);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    OpenedMap::Press("Terrain/Panel/Brushes/Flatten");
    OpenedMap::Write("Terrain/Panel/Size/Field", "100");
    OpenedMap::MoveTo(OpenedMap::GetPixel(place));
    Input::Press(KeyCode::Mouse0);
    OpenedMap::Run(10);
    Undo(); // the button is still down
    Input::Release(KeyCode::Mouse0);
    OpenedMap::Run(3);
    // The early undo must not swallow the stroke: it still stands after the release, and one more
    // undo removes it.
    EXPECT_TRUE(OpenedMap::Print() != before);
    Undo();
    EXPECT_TRUE(OpenedMap::Print() == before);
}

TEST(MapEditing, BrushesTakeNothingInHandThatDeleteRemoves)
{
    const OpenedMap map(MakeSmallMap());
    const auto flags = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    for (const char* const tool : {"Terrain", "Photo"})
    {
        // Selected anew for each tool, so Delete would have a flag to remove if the tool left it
        // in hand.
        MapEditor::instance->SelectOnly(flags[0]->GetSelectableObject());
        OpenedMap::Run(2);
        OpenedMap::Press(std::string("Tools Menu/Tools/") + tool);
        OpenedMap::Tap(KeyCode::Delete);
        EXPECT_EQ(MapEditor::FindObjectsToSave<MeoCapturePoint>().size(), flags.size()) << tool;
    }
}
