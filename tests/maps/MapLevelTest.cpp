/*
 * Builds levels from map descriptors and checks what stands in the world afterwards, by day and
 * night, for whole, odd and damaged maps. With a TestLevel the level stands as soon as it is
 * constructed; the tests about loading itself go through SceneConstructor or GameManager and run
 * frames until it is over. The descriptors mostly start as MakeSmallMap and are changed for the
 * case at hand. Some faults are mended or left out and the map is played; others end in the menu,
 * with the reason on the loading screen.
 */
#include "support/Program.h"
#include "support/SmallMap.h"
#include "support/TestLevel.h"

#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/files/File.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "level/ChangeEmissionAtNight.h"
#include "level/ReflectionProber.h"
#include "level/TimeOfDay.h"
#include "level/WaterLevel.h"
#include "maps/MapDescriptor.h"
#include "maps/UtilsIO.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/construction/Stairways.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorMaterial.h"
#include "maps/properties/MeComponents.h"
#include "places/CapturePoint.h"
#include "ui/menus/LoadingScreen.h"
#include "vehicles/VehicleSpawner.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(MapLevel, HoldsWhatTheMapSays)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // The last number lifts the spawner above its place: 40 + 1.5 gives the 41.5 expected below.
    map.vehicleSpawners = {{"Jeep", {Vector3{4, 40, 4}, {}}, "Jeep", "Never", 30, 1.5f}};
    // There are two points, so index 3 leads nowhere. This link has to be dropped with a message,
    // leaving the one that the map had.
    map.neighbours.push_back({0, 3, true, false, false});
    map.capturePoints[1].spawnPoints.resize(1); // a contested one is left
    map.capturePoints[1].spawnPoints[0].type = "Contested";
    // A record read without a serializedVersion has 0, so it is set to 1 here together with the
    // values that the level is to take over.
    map.timeOfDay.serializedVersion = 1;
    map.timeOfDay.sunlightPitch = 30;
    map.timeOfDay.dayFogDensity = 0.5f;
    TestLevel level(map);
    level.Run(0.1f);

    const std::vector<Ref<CapturePoint>> points = World::FindAll<CapturePoint>();
    ASSERT_EQ(points.size(), 2u);
    EXPECT_EQ(points[0]->shortName, "West");
    EXPECT_EQ(points[0]->defaultOwner, 0);
    EXPECT_EQ(points[0]->nSpawnPoints, 8);
    EXPECT_NEAR(points[0]->rangeCylinder->GetBounds().extents.x, points[0]->captureRange, 0.1f);
    EXPECT_TRUE(points[0]->contestedSpawnpointContainer);
    // Its one spawn point is contested, so there is no container for ordinary ones.
    EXPECT_FALSE(points[1]->spawnpointContainer);
    EXPECT_EQ(SpawnPointNeighborManager::instance->neighbors.size(), 1u);
    EXPECT_NE(std::ranges::find(level.log.texts,
                                "Dropped connection between CapturePoint 0 and 3. Only 2 capture "
                                "points are known."),
              level.log.texts.end());

    EXPECT_EQ(World::Find<VehicleSpawner>()->GetTransform().GetPosition().y, 41.5f);
    EXPECT_EQ(WaterLevel::GetHeight(), 20);
    EXPECT_NEAR(World::Find<Terrain>()->GetHeight(0, 0), 47, 0.01f);
    EXPECT_NEAR(TimeOfDay::instance->GetSunlight()->GetTransform().GetRotation().GetEuler().x, 30, 0.01f);
    EXPECT_EQ(RenderSettings::Get().fogDensity, 0.5f);
}

TEST(MapLevel, IsDarkAtNight)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    map.timeOfDay.serializedVersion = 1;
    map.timeOfDay.moonlightPitch = 25;
    map.timeOfDay.nightFogDensity = 0.25f;
    const TestLevel level(map);
    EXPECT_TRUE(TimeOfDay::instance->IsDay());

    GameManager::GameParameters().nightMode = true; // not earlier: some nights are haunted, by the clock
    // TimeOfDay has already started by day, so it is started once more to take up the night.
    TimeOfDay::instance->StartGame();
    EXPECT_FALSE(TimeOfDay::instance->IsDay());
    EXPECT_FALSE(TimeOfDay::instance->GetSunlight());
    EXPECT_NEAR(TimeOfDay::instance->GetMoonlight()->GetTransform().GetRotation().GetEuler().x, 25, 0.01f);
    EXPECT_EQ(RenderSettings::Get().fogDensity, 0.25f);

    const ReflectionProber& prober = *ReflectionProber::instance;
    // The probes trade sizes: with the goggles on, the night vision probe has enabledBounds and
    // the normal one disabledBounds.
    const auto isLookingThroughGoggles = [&] {
        return prober.nightVisionProbe->size == prober.enabledBounds &&
               prober.normalProbe->size == prober.disabledBounds;
    };
    const float moon = TimeOfDay::instance->GetMoonlight()->intensity;
    World::RunFrame(0.02f); // at its end the goggles' reflections are taken, and nobody notices
    EXPECT_FALSE(isLookingThroughGoggles());
    EXPECT_EQ(RenderSettings::Get().fogDensity, 0.25f);
    TimeOfDay::instance->ApplyNightvision();
    EXPECT_TRUE(isLookingThroughGoggles());
    EXPECT_NEAR(RenderSettings::Get().fogDensity, 0.2f, 1e-5f);
    EXPECT_NEAR(TimeOfDay::instance->GetMoonlight()->intensity, 2 * moon + 0.2f, 1e-5f);
    TimeOfDay::instance->ResetAtmosphere();
    EXPECT_FALSE(isLookingThroughGoggles());
    // Compared exactly, unlike above: the values from before have to return, not ones reckoned
    // back from 2 * moon + 0.2.
    EXPECT_EQ(RenderSettings::Get().fogDensity, 0.25f);
    EXPECT_EQ(TimeOfDay::instance->GetMoonlight()->intensity, moon);
}

TEST(MapLevel, GlowsLessAtNight)
{
    TestLevel level;
    GameManager::GameParameters().nightMode = true;
    Material& lamp = Material::GetDefault().Copy();
    lamp.name = "lamp";
    lamp.emission = {1, 0.5f, 0, 1};
    std::vector<Ref<MeshRenderer>> lamps;
    for (int i = 0; i < 3; ++i)
    {
        GameObject& object = GameObject::Create("Lamp");
        // Kept inactive until the targets are listed, so that ChangeEmissionAtNight doesn't start
        // with an incomplete list.
        object.SetActive(false);
        lamps.push_back(object.AddComponent<MeshRenderer>());
        lamps[i]->SetMaterial(lamp);
        auto& night = object.AddComponent<ChangeEmissionAtNight>();
        // The empty target comes first, so its failure is met before the lamp behind it is
        // reached, and that lamp keeps its material.
        if (i == 2)
            night.targets.emplace_back(); // without a material the rest stays as it is
        night.targets.emplace_back().targetRenderer = lamps[i];
        object.SetActive(true);
    }
    level.Run(0.1f);
    // The lamp's own material isn't changed: a copy with half the emission, its alpha kept, takes
    // its place, and lamps that shared the material share the copy.
    EXPECT_EQ(lamps[0]->GetMaterial().name, "lamp night tweak");
    EXPECT_EQ(lamps[0]->GetMaterial().emission, (Color{0.5f, 0.25f, 0, 1}));
    EXPECT_EQ(&lamps[0]->GetMaterial(), &lamps[1]->GetMaterial());
    EXPECT_EQ(&lamps[2]->GetMaterial(), &lamp);
    EXPECT_EQ(std::exchange(level.log.exceptions, {}).size(), 1u); // about the target without a renderer
}

TEST(MapLevel, TakesEverythingThatTheTableOffers)
{
    TestLevel::StartGame();
    MapDescriptorDataV1 map = MakeSmallMap();
    map.prefabs.clear();
    for (const PrefabAsset& asset : AssetTable::GetAllPrefabs())
    {
        // Stands the prefabs in a row, 3 metres apart from x = -200: the third is at 2 * 3 - 200 =
        // -194.
        const auto place = static_cast<float>(map.prefabs.size());
        map.prefabs.push_back(
            {asset.path, {asset.id.guid}, {Vector3{place * 3 - 200, 50, 0}, {}, Vector3::one}, {}});
    }
    // Has to be called after the list is filled and with a guid from the table, as the record
    // found is used at once. Values are given as text, be it a number, a name or JSON.
    const auto set = [&](const char* guid, const char* key, const char* value) {
        std::ranges::find(map.prefabs, guid, [](const auto& record) {
            return record.prefab.guid;
        })->properties.push_back({key, value});
    };
    set("light", "range", "25");
    set("cube", "material", "sand");
    set("gravity", "gravity", R"({"x":0,"y":-2,"z":0})");
    const TestLevel level(map);
    level.Run(0.5f);
    EXPECT_EQ(World::Find<MeLight>()->GetComponent<Light>().range, 25);
    EXPECT_EQ(World::Find<MePrimitiveObject>()->material->name, "sand");
    EXPECT_EQ(Physics::gravity.y, -2);
    EXPECT_FALSE(World::Find<MeoPrefabAssistant>());
    EXPECT_TRUE(World::Find<Stairways>()->built);
}

TEST(MapLevel, TellsHowFarItIs)
{
    struct Step
    {
        const char* status;
        float progress;
        // Compares the texts and not the pointers, as a received status lies in a string of its
        // own, and allows for rounding in the progress.
        bool operator==(const Step& other) const
        {
            return std::string(status) == other.status && std::abs(progress - other.progress) < 1e-4f;
        }
    };
    // Progress needn't grow from step to step: the neighbours report 0.87 after the 0.88 of the
    // capture points. The prefabs advance by 0.32 at a time, starting from 0.05.
    const Step expected[] = {{"Loading materials", 0},       {"Loading terrain", 0.04f},
                             {"Loading prefabs", 0.05f},     {"Loading prefabs", 0.05f},
                             {"Loading prefabs", 0.37f},     {"Loading prefabs", 0.69f},
                             {"Spawning vehicles", 0.85f},   {"Spawning turrets", 0.86f},
                             {"Avoiding boxes", 0.87f},      {"Placing capture points", 0.88f},
                             {"Finding neighbours", 0.87f},  {"Loading covers", 0.89f},
                             {"Loading pathfinding", 0.95f}, {"Done", 1}};
    TestLevel::StartGame();
    const std::string json = MapDescriptor::Print(MakeSmallMap()).substr(byteOrderMark.size());
    SceneConstructor::ReplaceSceneAsync(false, MapDescriptor::ParseDescriptor(json).gameConstructor);
    // One frame brings the constructor into the world before it has reported a step, so listening
    // has to begin right after it to catch the first.
    World::RunFrame(0);
    std::vector<SceneConstructionProgress> steps;
    const Ref<SceneConstructor> constructor = World::Find<SceneConstructor>();
    constructor->OnProgress(*constructor,
                            [&](const SceneConstructionProgress& step) { steps.push_back(step); });
    // The Ref turns false once the constructor is destroyed, which ends the wait.
    while (constructor)
        World::RunFrame(0);
    ASSERT_EQ(steps.size(), std::size(expected));
    for (std::size_t i = 0; i < steps.size(); ++i)
        EXPECT_EQ((Step{steps[i].status.c_str(), steps[i].progress}), expected[i]) << i;
    World::Clear();
}

namespace
{
// A way to spoil a good map, and a part of the message that must be logged for it. The lambdas
// below capture nothing, so plain function pointers can hold them.
struct Damage
{
    const char* what;
    const char* message;
    void (*damage)(MapDescriptorDataV1& map);
};

// Packs raw floats the way the grids of a map hold them. The length is passed in bytes, since a
// zero byte would otherwise end the text: 513 * 513 - 1 floats are 1052672 bytes, 4 short of a
// full grid.
std::string PackFloats(std::size_t count, float value)
{
    const std::vector<float> floats(count, value);
    return UtilsIO::Base64Encode({reinterpret_cast<const char*>(floats.data()), count * sizeof(float)});
}

/// What is logged until the player is back in the menu.
std::string LoadAndReturn(const std::string& text)
{
    const std::string file = MapDescriptor::GetFilePathToSave("Damaged");
    WriteFile(file, text);
    const LogRecorder log;
    SceneConstructor::GotoLoadingScreen(file, MapEditorMode::Play, false);
    // The case before this one ended in the menu, so a frame has to pass for the loading screen to
    // take over; otherwise the loop below could stop at once.
    World::RunFrame(0);
    std::string shown;
    for (int frames = 0; !GameManager::IsInMainMenu() && frames < 2000; ++frames)
    {
        World::RunFrame(0.5f);
        // Keeps the last text, as the screen may be gone once the menu is back.
        if (const Ref<LoadingScreen> screen = World::Find<LoadingScreen>())
            shown = screen->status->text;
    }
    EXPECT_NE(std::ranges::find(log.texts, shown), log.texts.end()) << "the player reads what is wrong";
    EXPECT_TRUE(GameManager::IsInMainMenu());
    EXPECT_EQ(Scene::GetAll().size(), 2u); // the menu, and what is always there
    std::string all;
    for (const std::string& line : log.texts)
        all += line + "\n";
    return all;
}
} // namespace

TEST(MapLevel, DamagedMapsLeadBackToTheMenu)
{
    // The grids fail at different checks: a resolution of 0 is out of range, 9999 is within it but
    // lacks the data, and 600 comes with the right amount of data but doesn't fit the terrain.
    const Damage cases[] = {
        {"a huge grid without data", "Unable to decode terrain heightmap.",
         [](MapDescriptorDataV1& map) { map.terrain.heightmap.resolution = 9999; }},
        {"a grid of no size", "must be larger than zero and less than 10k",
         [](MapDescriptorDataV1& map) { map.terrain.heightmap.resolution = 0; }},
        {"a grid beyond the terrain", "Heightmap size does not match size of terrain.",
         [](MapDescriptorDataV1& map) {
             map.terrain.heightmap.resolution = 600;
             map.terrain.heightmap.data = PackFloats(600 * 600, 0);
         }},
        {"one number too few", "Unable to decode terrain heightmap.",
         [](MapDescriptorDataV1& map) { map.terrain.heightmap.data = PackFloats(513 * 513 - 1, 0); }},
        {"weights for another terrain", "Invalid terrain alphamap resolution: must be equal to 300.",
         [](MapDescriptorDataV1& map) { map.terrain.alphamap.resolution = 300; }},
        {"more layers than anybody has", "too many layers",
         [](MapDescriptorDataV1& map) { map.terrain.alphamap.layers.resize(100000); }},
        {"an unknown land", "Please supply a biome.",
         [](MapDescriptorDataV1& map) { map.terrain.biome.guid = "../../etc"; }},
        {"an unknown owner", "Requested value 'Green' was not found.",
         [](MapDescriptorDataV1& map) { map.capturePoints[0].owner = "Green"; }},
        {"no cover points", "Unable to decompress or deserialize cover points from descriptor.",
         [](MapDescriptorDataV1& map) { map.coverPoints.data.clear(); }},
        {"graphs that aren't packed", "Unable to decompress or deserialize AstarPath data from descriptor.",
         [](MapDescriptorDataV1& map) { map.astarPath.data = "AAAA"; }},
        {"more things than fit into memory", "there are more than 10000 avoidance boxes",
         [](MapDescriptorDataV1& map) { map.avoidanceBoxes.resize(10001); }}};
    TestLevel::StartGame();
    for (const Damage& row : cases)
    {
        MapDescriptorDataV1 map = MakeSmallMap();
        row.damage(map);
        EXPECT_NE(LoadAndReturn(MapDescriptor::Print(map)).find(row.message), std::string::npos) << row.what;
    }
    const std::string text = MapDescriptor::Print(MakeSmallMap());
    // Nothing at all, a map cut in half, over a million open brackets and a number too large for a
    // float: reading has to give up on them with the same message, and on the brackets without
    // running out of stack.
    for (const std::string& broken :
         {std::string(), text.substr(0, text.size() / 2), std::string(1 << 20, '['),
          std::string("{\"version\":3,\"terrain\":{\"size\":1e999}}")})
        EXPECT_NE(LoadAndReturn(broken).find("Unable to read map descriptor file"), std::string::npos);
    World::Clear();
}

TEST(MapLevel, OddMapsArePlayed)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    std::vector<float> heights(513 * 513, 0.2f);
    // Not a number becomes 0, and 5 is clamped to 1, which is the full 200 metres. The second
    // number belongs to the next corner along z, hence -255 below.
    heights[0] = std::numeric_limits<float>::quiet_NaN();
    heights[1] = 5;
    heights[2] = -infinity;
    map.terrain.heightmap = HeightmapDataV1(513, heights);
    map.prefabs[0].prefab.guid = "../managers";
    map.prefabs[1].transform.position = Vector3{1e38f, 0, -1e38f};
    map.prefabs[2].transform.scale = Vector3{1e38f, 0, 1};
    map.capturePoints.push_back(map.capturePoints[0]);
    // Not a name, but a number, so it is read without an error; as it fits no team, the point
    // starts with owner -1.
    map.capturePoints.back().owner = "7";
    map.atmosphereData.serializedVersion = 1;
    map.atmosphereData.colorGradingPreset = 99;
    const TestLevel level(map);
    level.Run(0.5f);
    EXPECT_EQ(World::FindAll<CapturePoint>().back()->defaultOwner, -1);
    EXPECT_NE(std::ranges::find(level.log.texts, "Prefab is missing: ../managers"), level.log.texts.end());
    const Ref<Terrain> ground = World::Find<Terrain>();
    EXPECT_EQ(ground->GetHeight(-256, -256), 0);
    EXPECT_EQ(ground->GetHeight(-256, -255), 200);
}

TEST(MapLevel, WithTooFewPlacesForAModeSaysSoAndLeadsBackToTheMenu)
{
    MapDescriptorDataV1 map = MakeSmallMap();
    map.capturePoints.clear();
    map.neighbours.clear();
    const Program program;
    const std::string file = MapDescriptor::GetFilePathToSave("Bare");
    MapDescriptor::Write(file, map);
    for (const GameModeType mode : {GameModeType::Skirmish, GameModeType::SpecOps, GameModeType::Haunted})
    {
        GameModeParameters parameters = TestLevel::GetParameters();
        parameters.gameModePrefab = GameManager::GetGameModePrefab(mode);
        GameManager::StartLevel(SceneConstructor::InstantActionMapsEntry(file, MapEditorMode::Play),
                                parameters);
        std::string status;
        // The menu may still be up when StartLevel returns, so it doesn't count as the end before
        // frame 100. The limit of 5000 frames is some 83 seconds.
        for (int frames = 0; frames < 5000 && (frames < 100 || !GameManager::IsInMainMenu()); ++frames)
        {
            World::RunFrame(1 / 60.0f);
            // Checked after each frame, since the battle must not begin even for a moment.
            EXPECT_FALSE(GameManager::instance->ingame);
            if (const Ref<LoadingScreen> screen = World::Find<LoadingScreen>())
                status = screen->status->text;
        }
        EXPECT_TRUE(GameManager::IsInMainMenu());
        EXPECT_EQ(status, "这张地图的据点不够，无法使用这个模式");
    }
}

TEST(MapLevel, IsScannedWhenItsWaysAreMissingOrDamaged)
{
    // Both texts are properly packed, so unpacking succeeds and what comes out is empty or
    // unreadable as graphs. That leads to a scan, whereas data that can't be unpacked leads back
    // to the menu.
    for (const std::string ways : {"", "nothing that could be read"})
    {
        MapDescriptorDataV1 map = MakeSmallMap();
        map.astarPath.data = UtilsIO::Base64Encode(ways);
        const TestLevel level(map);
        // A point for which the scan gave no area would be left with ~0u.
        for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
            EXPECT_NE(point->closestInfantryNavmeshArea, ~0u) << ways;
    }
}
