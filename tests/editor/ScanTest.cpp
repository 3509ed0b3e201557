/*
 * Checks the ways that the map editor finds, and that the land stays in place while it looks for
 * them. The two bot tests bake a small map with FindWays, load the result as a TestLevel and watch
 * where Goto brings a soldier. The other two stay in the open editor: one casts rays at the land
 * during the search, one compares areas of the boat graph after GenerateNavMesh.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "ai/bots/AiActorController.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "editor/MapEditor.h"
#include "engine/files/File.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Seeker.h"
#include "level/WaterLevel.h"
#include "maps/EnumEncoder.h"
#include "maps/MapDescriptor.h"
#include "maps/ground/MapEditorTerrain.h"
#include "soldiers/Fighter.h"
#include "vehicles/SpawnTypes.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
/// As it comes from the editor, with the ways that it finds.
MapDescriptorDataV1 FindWays(const MapDescriptorDataV1& map)
{
    const OpenedMap opened(map);
    MapEditor::instance->GenerateNavMesh();
    // The ways go out to a file and come back through the parser, so the bots walk on what was
    // saved, not on what the editor holds in memory.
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
        // Measured after each of the first five frames, so land that is hidden or moved even
        // briefly would show.
        EXPECT_NEAR(land.RayCastWithWater({{0, ground + 50, 0}, -Vector3::up}).point->y, ground, 0.1f);
    }
}

/// Against a wall of twice the usual height.
TEST(MapWays, BotsClimbALadderThatSomebodyHasPulledUp)
{
    constexpr float x = 20, z = 80, height = 7.8f;
    MapDescriptorDataV1 map = MakeSmallMap();
    const float ground = 42 - std::hypot(x, z) * 0.09f;
    // A unit cube scaled to 10 and centred 5 below ground + 7.8 has its top at ground + 7.8. Along
    // z it covers 80.4 to 88.4, so the goal at z = 84 lies on top of it.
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
    // Without this the last check would also pass for a soldier who was never in the water.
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

/// The land reaches both borders, west to east; boats have to sail around it.
TEST(MapWays, BoatsSailAroundACapeThatReachesTheBorder)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    std::vector<float> heights;
    // One height per corner, size + 1 on each side, with z running fastest. Corners with z from
    // 157 to 355 get 25 / 200 = 0.125 and the others 10 / 200 = 0.05, whatever x is, so the band
    // has no gap.
    for (int x = 0; x <= map.terrain.size; ++x)
        for (int z = 0; z <= map.terrain.size; ++z)
            heights.push_back((std::abs(z - 256) < 100 ? 25.0f : 10.0f) / 200);
    map.terrain.heightmap = HeightmapDataV1(map.terrain.size + 1, heights);
    for (const float z : {-180.0f, 180.0f})
        map.vehicleSpawners.push_back({"Boat",
                                       {Vector3{0, 20, z}, {}},
                                       EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Rhib),
                                       EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::Never)});
    const OpenedMap opened(map);
    MapEditor::instance->GenerateNavMesh();
    const std::uint32_t boats = PathfindingManager::GetGraphMask(PathfindingBoxType::Boat);
    const auto getArea = [&](float z) {
        return Navigation::GetWorld().FindNearest({0, 20, z}, {.graphs = boats}).node.GetArea();
    };
    EXPECT_EQ(getArea(-180), getArea(180));
}
