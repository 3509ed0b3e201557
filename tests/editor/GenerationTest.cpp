/*
 * Makes new land through the dialog, as a player would, and checks that the editor opens with that
 * very land. Generating and opening take an unknown number of frames, so the tests run frames
 * until a condition holds and fail if it never does.
 */
#include "support/Hands.h"
#include "support/OpenedMap.h"

#include "editor/MapEditor.h"
#include "editor/generation/GenerateMapUI.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/widgets/Inputs.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Scene.h"
#include "level/TimeOfDay.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/TerrainBiomeData.h"

#include <gtest/gtest.h>

namespace
{
/// False if that doesn't come.
template <class Condition>
bool RunUntil(const Condition& condition)
{
    // The limit turns a wait without end into a failed test. The condition is asked once more
    // afterwards, so the last frame counts too.
    for (int frames = 0; frames < 3000 && !condition(); ++frames)
        OpenedMap::Run();
    return condition();
}

bool IsEditorOpen()
{
    // The editor can be there while the scene is still being constructed, so both are asked.
    return MapEditor::IsAvailable() && !World::Find<SceneConstructor>();
}
} // namespace

TEST(MapGeneration, ShowsNewLandAndOpensItInTheEditor)
{
    TestLevel::StartGame();
    const LogRecorder log;
    for (const BiomeAsset& asset : AssetTable::GetAllBiomes())
    {
        SCOPED_TRACE(asset.id.guid);
        Scene::Load("MapEditor/Scenes/MapEditor-generator");
        OpenedMap::Run(3);
        KeyHands().Press("New Map");
        const Ref<GenerateMapUI> dialog = World::Find<GenerateMapUI>();
        dialog->dropdownBiomes->SetSelectedValue(asset.biome->GetDisplayName());
        KeyHands().Press("Sheet/Generate");
        // Once the placeholder has gone the land is shown, and only then is its terrain worth
        // remembering.
        ASSERT_TRUE(RunUntil([&] { return !dialog->placeholder->IsActive(); }));
        const Ref<Terrain> shown = dialog->biomeContainer->GetTerrain();
        // Choosing another biome after generating must not matter: OK takes the land that is
        // shown, not what the list says now.
        dialog->dropdownBiomes->SetSelectedIndex(0);
        KeyHands().Press("Sheet/OK");
        ASSERT_TRUE(RunUntil(IsEditorOpen));

        EXPECT_FALSE(MapEditor::HasDescriptorFilePath()) << "nobody has saved it yet";
        EXPECT_TRUE(MapEditor::FindObjectsToSave<MeoPrefab>().empty());
        MapEditorTerrain& ground = *MapEditor::instance->editorTerrain;
        // The same terrain is handed over, not a second one generated alike.
        EXPECT_EQ(ground.GetTerrain(), shown);
        EXPECT_EQ(ground.biomeAsset, asset);
        EXPECT_GT(ground.HighestMountain(), 5);
        if (const Ref<GameObject>& light = asset.biome->timeOfDayPrefab)
        {
            EXPECT_EQ(TimeOfDay::instance->editorDayAtmosphere.fog,
                      light->GetComponent<TimeOfDay>().editorDayAtmosphere.fog);
        }
        // At this place only these two biomes lie under water.
        const bool isIsland = asset.id.guid == "coast" || asset.id.guid == "riviera";
        EXPECT_EQ(*ground.TerrainElevation({250, 0, 250}) < ground.GetWaterLevel(), isIsland);
    }
    // Cleared before the log is looked at, so that exceptions from tearing down count as well.
    World::Clear();
    EXPECT_TRUE(log.exceptions.empty()) << log.exceptions[0];
}

TEST(MapGeneration, OpensTheEditorByItselfWhenThereIsNoLandYet)
{
    OpenedMap::ChooseNewLand("Medium");
    ASSERT_TRUE(RunUntil(IsEditorOpen));
    EXPECT_EQ(MapEditor::instance->editorTerrain->GetTerrainSize(), 1024);
    World::Clear();
}
