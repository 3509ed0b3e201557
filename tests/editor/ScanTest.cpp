#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "editor/MapEditor.h"
#include "engine/files/File.h"
#include "engine/navigation/Seeker.h"
#include "level/WaterLevel.h"
#include "maps/MapDescriptor.h"
#include "maps/ground/MapEditorTerrain.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
/// As it comes from the editor, with the ways that it finds.
MapDescriptorDataV1 FindWays(const MapDescriptorDataV1& map)
{
    const OpenedMap opened(map);
    MapEditor::instance->GenerateNavMesh();
    const std::string file = MapDescriptor::GetFilePathToSave("With ways");
    MapDescriptor::SaveScene(file, {.savePathfinding = true});
    return MapDescriptor::ParseData(ReadFile(file));
}
} // namespace

TEST(MapWays, WhileTheyAreFoundTheLandIsStillThere)
{
    const OpenedMap map(MakeSmallMap());
    const MapEditorTerrain& land = *MapEditor::instance->editorTerrain;
    const float ground = *land.TerrainElevation({});
    OpenedMap::Press("Tools Menu/Ways");
    for (int frames = 0; frames < 5; ++frames)
    {
        OpenedMap::Run();
        EXPECT_NEAR(land.RayCastWithWater({{0, ground + 50, 0}, -Vector3::up}).point->y, ground, 0.1f);
    }
}

/// Against a wall of twice the usual height.
TEST(MapWays, BotsClimbALadderThatSomebodyHasPulledUp)
{
    constexpr float x = 20, z = 80, height = 7.8f;
    MapDescriptorDataV1 map = MakeSmallMap();
    const float ground = 42 - std::hypot(x, z) * 0.09f;
    map.prefabs = {{"Wall", {"cube"}, {Vector3{x, ground + height - 5, z + 4.4f}, {}, Vector3{8, 10, 8}}, {}},
                   {"Ladder", {"ladder"}, {Vector3{x, ground, z}, {}, Vector3{1, 2, 1}}, {}}};
    map = FindWays(map);
    const TestLevel level(map);
    TestLevel::Run(0.6f); // the ladder joins the level
    Fighter& soldier = TestLevel::AddSoldier(0, {x - 6, ground + 0.5f, z - 8});
    AiActorController& bot = *ActorManager::FindBot(soldier);
    bot.OverrideDefaultMovement();
    bot.Goto({x, ground + height, z + 4}, true);
    TestLevel::Run(25);
    EXPECT_NEAR(soldier.Position().y, ground + height, 0.5f);
}

TEST(MapWays, NobodySwimsOnTheSpotWhereThereAreNoBoats)
{
    const MapDescriptorDataV1 map = FindWays(MakeSmallMap());
    const TestLevel level(map);
    Fighter& soldier = TestLevel::AddSoldier(0, {190, WaterLevel::GetHeight(), 190});
    AiActorController& bot = *ActorManager::FindBot(soldier);
    TestLevel::Run(2);
    ASSERT_TRUE(soldier.IsSwimming());
    bot.CancelPath(false);
    bot.GetComponent<Seeker>().onPath({}); // as happens now and then
    for (int tries = 0; tries < 8; ++tries)
    {
        bot.Goto({0, 47, 0});
        TestLevel::Run(5);
    }
    EXPECT_FALSE(soldier.IsSwimming());
}
