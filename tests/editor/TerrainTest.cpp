#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "engine/input/Input.h"
#include "maps/ground/MapEditorTerrain.h"

#include <gtest/gtest.h>

TEST(MapEditing, ShapesAndPaintsTheLand)
{
    const OpenedMap map(MakeSmallMap());
    const MapEditorTerrain& terrain = *MapEditor::instance->editorTerrain;
    const Vector3 place{30, 45, -40};
    const std::string before = OpenedMap::Print();
    const auto brush = [&](KeyCode modifier = KeyCode::None) {
        OpenedMap::MoveTo(OpenedMap::GetPixel(Vector3{place.x, *terrain.TerrainElevation(place), place.z}));
        Input::Press(modifier);
        Input::Press(KeyCode::Mouse0);
        OpenedMap::Run(15);
        Input::Release(KeyCode::Mouse0);
        Input::Release(modifier);
        OpenedMap::Run(3);
        return *terrain.TerrainElevation(place);
    };
    const auto undo = [] { OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl); };
    OpenedMap::LookAt(place);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    const float old = *terrain.TerrainElevation(place), raised = brush();
    EXPECT_GT(raised, old + 1);
    EXPECT_LT(brush(KeyCode::LeftControl), raised - 1);
    undo();
    EXPECT_EQ(*terrain.TerrainElevation(place), raised);
    undo();
    EXPECT_TRUE(OpenedMap::Print() == before);

    OpenedMap::Press("Terrain/Panel/Layers/View/Content/sand");
    brush();
    EXPECT_EQ(*terrain.TerrainElevation(place), old);
    EXPECT_TRUE(OpenedMap::Print() != before);
    undo();
    EXPECT_TRUE(OpenedMap::Print() == before);
}
