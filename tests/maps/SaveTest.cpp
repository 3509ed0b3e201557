/*
 * Checks what outlasts a session in the editor, and how the minimap is framed. The first test
 * makes the full round: a descriptor is opened, SaveScene writes it to a file, and ParseData gives
 * a descriptor to compare with the first. The second enters the editor without a file, handing
 * over land that already stands in the world. The framing tests give the reckoning behind the
 * minimap's angle, which the second test relies on too.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "ai/ways/PathfindingManager.h"
#include "editor/MapEditor.h"
#include "editor/MapEditorPrefs.h"
#include "engine/files/File.h"
#include "engine/files/Preferences.h"
#include "engine/navigation/GraphFile.h"
#include "engine/render/Camera.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/MapDescriptor.h"
#include "maps/MapEditorAssistant.h"
#include "maps/UtilsIO.h"
#include "maps/construction/GeneratedSceneConstructor.h"
#include "maps/construction/MinimapCameraExtensions.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "ui/map/MinimapCamera.h"

#include <gtest/gtest.h>

TEST(MapSaving, WritesTheSurroundingsAsTheyWere)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    map.minimapCamera = {{Vector3{10, 500, 20}}, 50};
    map.sceneryCamera.transform = {Vector3{1, 2, 3}, Vector3{10, 20, 0}};
    map.timeOfDay.serializedVersion = map.atmosphereData.serializedVersion = 1;
    map.timeOfDay.sunlightPitch = 30;
    map.timeOfDay.moonlightPitch = 25;
    map.timeOfDay.dayFogLight = {Color{0.5f, 0.25f, 1, 1}};
    map.atmosphereData.colorGradingPreset = 4;
    map.atmosphereData.day.exposure = 1.5f;
    const OpenedMap opened(map);
    const std::string file = MapDescriptor::GetFilePathToSave("Saved");
    MapDescriptor::SaveScene(file, {.generateNavMesh = true, .savePathfinding = true});
    const MapDescriptorDataV1 saved = MapDescriptor::ParseData(ReadText(file));
    EXPECT_EQ(saved.name, map.name);
    EXPECT_TRUE(saved.coverPoints.data == map.coverPoints.data); // they were taken before the scan
    EXPECT_EQ(ParseGraphs(saved.astarPath.GetGraphs()).size(), 3u);
    // Equal packed texts mean that the heights went through the terrain and back without a change.
    EXPECT_EQ(saved.terrain.heightmap.data, map.terrain.heightmap.data);
    EXPECT_EQ(saved.terrain.alphamap.data, map.terrain.alphamap.data);
    EXPECT_EQ(saved.terrain.biome.guid, "coast");
    EXPECT_EQ(saved.materials.at(1).albedoTexture.guid, "textures/sand");
    EXPECT_EQ(saved.minimapCamera.fieldOfView, 50);
    EXPECT_EQ(saved.minimapCamera.position.position, map.minimapCamera.position.position);
    // Angles are compared loosely because they pass through a rotation on the way; positions and
    // plain numbers must match exactly.
    EXPECT_NEAR(saved.sceneryCamera.transform.rotation.y, 20, 1e-3f);
    EXPECT_NEAR(saved.timeOfDay.sunlightPitch, 30, 1e-3f);
    EXPECT_NEAR(saved.timeOfDay.moonlightPitch, 25, 1e-3f); // though it is day
    EXPECT_EQ(saved.timeOfDay.dayFogLight.g, 0.25f);
    EXPECT_EQ(saved.atmosphereData.colorGradingPreset, 4);
    EXPECT_EQ(saved.atmosphereData.day.exposure, 1.5f);
    EXPECT_EQ(saved.worldData.waterLevel, 20);
}

TEST(MapSaving, GeneratedLandBecomesANewMap)
{
    TestLevel::StartGame();
    // Pretends that another map was open before. New land has no file yet, so this path must be
    // empty afterwards.
    MapEditor::descriptorFilePath = "old";
    auto& land = GameObject::Create("Land").AddComponent<BiomeContainer>();
    land.Populate(AssetTable::GetBiome({"desert"}), {2048, 1024, 1024, false});
    land.GetTerrain()->SetLayers({TerrainLayer()});
    // Has to come before the scene is replaced, or the land would go down with the old one.
    land.PersistToNextScene();
    SceneConstructor::ReplaceSceneAsync(true, std::make_shared<GeneratedSceneConstructor>(land, land.asset));
    for (int frames = 0; !MapEditor::IsAvailable() && frames < 1000; ++frames)
        World::RunFrame(1 / 60.0f);
    const MapEditor& editor = *MapEditor::instance;

    EXPECT_EQ(MapEditor::descriptorFilePath, "");
    EXPECT_EQ(editor.editorTerrain->GetTerrainSize(), 2048);
    EXPECT_EQ(editor.editorTerrain->GetAlphamap().GetNumLayers(), 1);
    // The land handed over is used as it is, with no second terrain beside it.
    EXPECT_EQ(World::FindAll<Terrain>().size(), 1u);
    EXPECT_NEAR(MapEditorAssistant::instance->minimapCamera->GetComponent<Camera>().fieldOfView,
                MinimapCameraExtensions::ComputeFov(399, 2048), 0.01f);
    World::Clear();
}

TEST(MinimapFraming, ShowsAllPoints)
{
    // Half the width over the distance is 100 / 100, the tangent of 45 degrees, and twice that is
    // 90.
    EXPECT_NEAR(MinimapCameraExtensions::ComputeFov(100, 200), 90, 1e-4f);
    const TestLevel level(MakeSmallMap());
    const Ref<MinimapCamera> minimap = World::Find<MinimapCamera>();
    Camera& camera = minimap->GetComponent<Camera>();
    // The far plane gives the distance for the angle, so it is set to the 399 expected below.
    camera.farClipPlane = 399;
    // The points span 200 metres in x and 50 in z: the middle is at x = 200, and the wider span
    // decides the angle.
    MinimapCameraExtensions::ShowAllPoints(*minimap, {{100, 0, 0}, {300, 0, 50}});
    EXPECT_NEAR(minimap->GetTransform().GetPosition().x, 200, 0.1f);
    EXPECT_NEAR(camera.fieldOfView, MinimapCameraExtensions::ComputeFov(399, 200), 0.1f);
}

TEST(MapEditing, PreferencesOutliveTheProgram)
{
    MapEditorPrefs::SetMuteAudio(true);
    Preferences::Save();
    // Reads the preferences anew, so that the true found next comes from what was saved and not
    // from memory.
    Preferences::Reload();
    EXPECT_TRUE(MapEditorPrefs::GetMuteAudio());
    EXPECT_FALSE(MapEditorPrefs::GetShowAutosaveFiles());
    // Preferences are shared within the program, so the value is put back for the tests that
    // follow.
    MapEditorPrefs::SetMuteAudio(false);
}
