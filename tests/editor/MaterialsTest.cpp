/*
 * Works the windows for materials and terrain layers as a map maker would, then checks the
 * material list, the ground and a cube behind them. Several tests leave a question or a choice
 * open, do something else and answer it afterwards, to see that the answer still goes to the right
 * thing. Others check that what is in use is not removed unasked, and that undo brings back both
 * the list and its uses. Windows are found by paths, so each has to be open before anything in it
 * is pressed.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/content/Content.h"
#include "engine/render/Terrain.h"
#include "engine/ui/Button.h"
#include "engine/ui/drawing/Texture.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "maps/properties/MeComponents.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
const std::string materials = "Materials Frame/Content/Materials/",
                  textures = "Textures Frame/Content/Textures/", terrain = "Terrain/Panel/",
                  message = "Message Frame/Content/Message/";

std::vector<std::string> GetNames()
{
    // Names come in the order of the list, so the last one belongs to the newest material.
    std::vector<std::string> names;
    for (const Ref<MapEditorMaterial>& material : *MapEditor::instance->materialList)
        names.push_back(material->name);
    return names;
}

/// Its material is shown at once.
void AddLayer(const std::string& name)
{
    OpenedMap::Press(terrain + "Layer buttons/Add");
    OpenedMap::Write(message + "Input/Field", name);
    OpenedMap::Press(message + "Buttons/OK");
    EXPECT_EQ(MapEditor::instance->editorUI->materialBrowser->GetSelectedMaterial()->name, name);
    // The window opens by itself for the new layer and has to be closed before the next button is
    // pressed.
    OpenedMap::Press(materials + "Buttons/Close");
}

MapDescriptorDataV1 MakeMapWithCube()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // A cube with edges of 4 m around the very point that the tests look at and click.
    map.prefabs = {{"Cube", {"cube"}, {{Vector3{0, 52, 0}}, {}, Vector3::one * 4}, {}}};
    return map;
}
} // namespace

TEST(Materials, AreMadeChosenForThingsAndRemoved)
{
    const OpenedMap map(MakeMapWithCube());
    const std::vector<std::string> before = GetNames();
    OpenedMap::LookAt({0, 52, 0});
    OpenedMap::Click(OpenedMap::GetPixel(Vector3{0, 52, 0}));
    OpenedMap::Press("Properties/Panel/Material/Pick");
    OpenedMap::Press(materials + "Add");
    OpenedMap::Write(materials + "Material Name/Field", "Old Wall");
    OpenedMap::Press(materials + "Albedo/Pick");
    OpenedMap::Press(textures + "Textures List/View/Content/paving");
    // Select answers the question that Pick asked for the cube; until then the material is only in
    // the list.
    OpenedMap::Press(materials + "Buttons/Select");

    const Ref<MePrimitiveObject> cube = World::Find<MePrimitiveObject>();
    ASSERT_TRUE(cube->material);
    EXPECT_EQ(cube->material->name, "Old Wall");
    EXPECT_EQ(cube->material->GetAlbedoAsset().GetName(), "paving");
    EXPECT_EQ(GetNames().size(), before.size() + 1);

    OpenedMap::Press("Tools Menu/Materials");
    OpenedMap::Press(materials + "Materials List/View/Content/Old Wall");
    OpenedMap::Press(materials + "Remove");
    EXPECT_EQ(GetNames().size(), before.size() + 1) << "it is in use, so the map maker is asked";
    OpenedMap::Press(message + "Buttons/Yes");
    EXPECT_EQ(GetNames(), before);
    // The cube is left with a material that says what happened but is not in the list, as the
    // names above are the same as before.
    EXPECT_EQ(cube->material->name, "Removed");
    OpenedMap::Press(materials + "Buttons/Close");
    // One undo restores both the list and the cube's use of the material.
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(GetNames().back(), "Old Wall");
    EXPECT_EQ(cube->material->name, "Old Wall");
}

TEST(Materials, ClosingTheirWindowAnswersNobodyLater)
{
    const OpenedMap map(MakeMapWithCube());
    OpenedMap::LookAt({0, 52, 0});
    OpenedMap::Click(OpenedMap::GetPixel(Vector3{0, 52, 0}));
    OpenedMap::Press("Properties/Panel/Material/Pick");
    // The window is closed by its title, without an answer. Opened again from the menu it serves
    // nobody, so closing it must not give the cube a material.
    OpenedMap::Press("Materials Frame/Title/Button");
    OpenedMap::Press("Tools Menu/Materials");
    OpenedMap::Press(materials + "Buttons/Close");
    EXPECT_FALSE(World::Find<MePrimitiveObject>()->material);
}

TEST(Materials, CloseWhenAnotherWindowOpens)
{
    const OpenedMap map(MakeMapWithCube());
    OpenedMap::Press("Tools Menu/Materials");
    EXPECT_TRUE(MapEditor::instance->editorUI->materialBrowser->IsVisible());
    OpenedMap::Press("Tools Menu/Help");
    EXPECT_FALSE(MapEditor::instance->editorUI->materialBrowser->IsVisible());
}

TEST(TerrainLayers, AreAddedEditedAndRemoved)
{
    const OpenedMap map(MakeSmallMap());
    TerrainAlphamap& ground = MapEditor::instance->editorTerrain->GetAlphamap();
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    // The small map starts with two layers, so these make five, and only Gravel, the fifth, can be
    // removed.
    for (const char* name : {"Mud", "Moss", "Gravel"}) // the first four belong to the landscape
    {
        AddLayer(name);
        EXPECT_EQ(ground.GetLayers().back()->GetName(), name);
    }
    // The layer added last is still the chosen one, so this is about Gravel.
    OpenedMap::Press(terrain + "Layer buttons/Edit");
    OpenedMap::Press(materials + "Remove");
    OpenedMap::Press(message + "Buttons/OK"); // the ground needs it
    EXPECT_EQ(GetNames().back(), "Gravel");
    OpenedMap::Press(materials + "Buttons/Close");

    OpenedMap::Press(terrain + "Layer buttons/Remove");
    OpenedMap::Press(message + "Buttons/Yes");
    EXPECT_EQ(ground.GetNumLayers(), 4);
    // The first undo brings the removed layer back, the second takes away the adding of Gravel.
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(ground.GetNumLayers(), 5);
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(ground.GetNumLayers(), 4);

    OpenedMap::Press(terrain + "Layers/View/Content/sand");
    OpenedMap::Press(terrain + "Layer buttons/Remove");
    OpenedMap::Press(message + "Buttons/OK"); // the landscape needs it
    EXPECT_EQ(ground.GetNumLayers(), 4);
    const std::string before = OpenedMap::Print();
    OpenedMap::Press(terrain + "Auto Paint");
    // Compared inside EXPECT_TRUE because EXPECT_NE and EXPECT_EQ would print both whole maps on
    // failure.
    EXPECT_TRUE(OpenedMap::Print() != before);
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_TRUE(OpenedMap::Print() == before);
}

TEST(TerrainLayers, TheAnswerCountsForTheLayerThatWasAskedAbout)
{
    const OpenedMap map(MakeSmallMap());
    const TerrainAlphamap& ground = MapEditor::instance->editorTerrain->GetAlphamap();
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    for (const char* name : {"Mud", "Moss", "Gravel", "Peat"})
        AddLayer(name);
    // Asks about Peat, the layer added last. Gravel is chosen while the question is open, yet Peat
    // has to go: six layers become five, with Gravel at the end.
    OpenedMap::Press(terrain + "Layer buttons/Remove");
    OpenedMap::Press(terrain + "Layers/View/Content/Gravel");
    OpenedMap::Press(message + "Buttons/Yes");
    ASSERT_EQ(ground.GetNumLayers(), 5);
    EXPECT_EQ(ground.GetLayers().back()->GetName(), "Gravel");
}

TEST(Materials, TheAnswerCountsForTheOneThatWasAskedAbout)
{
    const OpenedMap map(MakeMapWithCube());
    // Taken before Wall is made, so the lists are equal at the end only if Wall was removed and
    // sand was not.
    const std::vector<std::string> before = GetNames();
    MapEditorMaterial& wall = MapEditor::instance->materialList->CreateDefaultMaterial();
    wall.name = "Wall";
    // Being in use is what makes the editor ask before it removes the material.
    World::Find<MePrimitiveObject>()->material = wall;
    OpenedMap::Press("Tools Menu/Materials");
    OpenedMap::Press(materials + "Materials List/View/Content/Wall");
    OpenedMap::Press(materials + "Remove");
    OpenedMap::Press(materials + "Materials List/View/Content/sand"); // the ground needs it
    OpenedMap::Press(message + "Buttons/Yes");
    EXPECT_EQ(GetNames(), before);
}

TEST(TerrainLayers, TakeTheReliefOfTheirNormalTexture)
{
    const OpenedMap map(MakeSmallMap());
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    OpenedMap::Press(terrain + "Layers/View/Content/sand");
    OpenedMap::Press(terrain + "Layer buttons/Edit");
    OpenedMap::Press(materials + "Normal/Pick");
    OpenedMap::Write(textures + "Search/Field", "ripples");
    OpenedMap::Press(textures + "Textures List/View/Content/ripples");
    const std::vector<TerrainLayer>& layers = MapEditor::instance->editorTerrain->GetTerrain()->layers;
    // The layer does not take the chosen picture itself but the relief of the same name. The layer
    // before it has to stay without one.
    EXPECT_EQ(layers.at(1).normalMap, Ref(Content::Get<Texture>("reliefs/ripples")));
    EXPECT_FALSE(layers.at(0).normalMap);
}
