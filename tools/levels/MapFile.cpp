/*
 * Turns a generated level into a map descriptor: its plan, placed things, spawn places and land go
 * into the descriptor's lists and fields. MakeMap runs the helpers one after another, and they
 * either append to the same map or return a part of it. Plan heights count from the sea but map
 * heights from 20 metres below it, so a height passes through GetOnMap or has `sea` added where it
 * is computed. Ground places keep north in y, which becomes z on the map.
 */
#include "MapFile.h"

#include "Plane.h"

#include "ai/ways/CoverPointList.h"
#include "maps/AssetTable.h"
#include "maps/UtilsIO.h"
#include "maps/ground/TerrainBiomeData.h"

#include <algorithm>

namespace
{
constexpr float sea = 20; // metres above the lowest ground, as all biomes have it

// Lifts a place from plan heights to map heights: 5 above the sea becomes 25.
Vector3 GetOnMap(const Vector3& at)
{
    return at + Vector3{0, sea, 0};
}

// Stands something on the ground: the level gives the height, and the turn is about the vertical
// axis.
PositionRotationDataV1 GetOnFloor(const GeneratedLevel& level, const Vector2& at, float turn = 0)
{
    return {GetOnMap({at.x, level.GetFloor(at), at.y}), Vector3{0, turn, 0}};
}

// The point's transform has to be set before this call, because soldiers look from their spawn
// place towards the flag. With the flag 10 metres east, flag - place is {10, 0} and the heading
// 90.
void AddSpawnPoints(const GeneratedLevel& level, const std::vector<Vector2>& places, const char* type,
                    CapturePointDataV1& point)
{
    const Vector2 flag{point.transform.position.x, point.transform.position.z};
    for (const Vector2& place : places)
        point.spawnPoints.push_back({"Spawn", type, GetOnFloor(level, place, GetHeading(flag - place))});
}

void AddPoints(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    // Spawns belong to points by index, and links name points by index too, so every point is
    // added, in the order of the plan.
    for (std::size_t i = 0; i < level.plan.points.size(); ++i)
    {
        const LevelPlan::Capture& from = level.plan.points[i];
        CapturePointDataV1& point = map.capturePoints.emplace_back();
        point.transform = GetOnFloor(level, from.at, from.turn);
        point.name = from.name;
        point.shortName = from.shortName;
        point.owner = from.owner;
        point.protectRange = from.protectRange;
        point.captureRange = from.captureRange;
        point.captureCeiling = 20;
        point.captureFloor = 5;
        point.captureRate = from.captureRate;
        AddSpawnPoints(level, level.spawns[i].normal, "Normal", point);
        AddSpawnPoints(level, level.spawns[i].contested, "Contested", point);
    }
    for (const LevelPlan::Link& link : level.plan.links)
        map.neighbours.push_back(
            {level.plan.GetIndex(link.from), level.plan.GetIndex(link.to), link.land, link.water, false});
}

void AddThings(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    constexpr float respawn = 16; // seconds
    for (const PlacedThing& thing : level.placed)
    {
        const PositionRotationDataV1 place{GetOnMap(thing.at), thing.turn};
        // The spawner in the rule picks the list: "turret" for turrets, other names for vehicles,
        // none for plain prefabs. Only prefabs pass on the size of the thing.
        const std::string spawner = level.GetRule(thing.kind).spawner;
        if (spawner == "turret")
            map.turretSpawners.push_back({thing.kind, place, thing.kind});
        else if (!spawner.empty())
        {
            const bool returns = std::ranges::count(level.plan.returning, thing.kind) > 0;
            map.vehicleSpawners.push_back(
                {thing.kind, place, thing.kind, returns ? "AfterMoved" : "AfterDestroyed", respawn, 1});
        }
        else if (thing.kind != "flag") // every capture point brings its own
            map.prefabs.push_back(
                {thing.kind, {thing.kind}, {place.position, place.rotation, Vector3::one * thing.size}, {}});
    }
}

void AddLayouts(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    // The marker stands where its point is but doesn't take over its turn.
    for (const auto& [point, gameMode, role] : level.plan.layouts)
        map.prefabs.push_back({"Layout",
                               {"layout"},
                               {GetOnFloor(level, level.plan.Get(point).at).position, {}, Vector3::one},
                               {{"gameMode", gameMode}, {"role", role}}});
}

void AddSounds(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    // The names bind to the members of Sound by position, so both must change together. A reach of
    // 120 gives distances of 20 and 120, and the sound hangs 5 metres above the ground.
    for (const auto& [clip, at, reach, volume] : level.plan.sounds)
        map.prefabs.push_back({"Sound",
                               {"sound"},
                               {GetOnMap({at.x, level.GetFloor(at) + 5, at.y}), {}, Vector3::one},
                               {{"audioClip", "sounds/" + clip},
                                {"volume", std::to_string(volume)},
                                {"minDistance", std::to_string(reach / 6)},
                                {"maxDistance", std::to_string(reach)}}});
}

/// The wind, and how far the battle may go.
void AddAir(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    constexpr float height = 600;
    const LevelPlan& plan = level.plan;
    map.prefabs.push_back({"Wind",
                           {"wind"},
                           {GetOnMap({0, 60, 0}), Vector3{0, plan.wind.towards, 0}, Vector3::one},
                           {{"strength", std::to_string(plan.wind.strength)}}});
    // The middle is at a third of the height, not half: 200 above the sea, so that a box centred
    // there spans from 100 below it to 500 above.
    map.prefabs.push_back({"Bounds",
                           {"bounds"},
                           {GetOnMap({0, height / 3, 0}), {}, Vector3{plan.size, height, plan.size}},
                           {}});
}

void AddBeaches(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    // A zone lies on the water, not on the bed beneath, and is stretched sideways to the width of
    // its beach.
    for (const auto& [at, turn, width] : level.beaches)
        map.prefabs.push_back(
            {"Landing Zone",
             {"landing-zone"},
             {GetOnMap({at.x, level.land.GetWater(at), at.y}), Vector3{0, turn, 0}, Vector3{width, 1, 1}},
             {}});
}

void AddLakes(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    // The middle is half the depth below the surface: level 10 and depth 8 give 6, which is 26 on
    // the map. Shore and dams are bound just because a binding has to name every member.
    for (const auto& [at, size, turn, surface, depth, shore, dams] : level.plan.lakes)
        map.prefabs.push_back({"Lake",
                               {"pond"},
                               {GetOnMap({at.x, surface - depth / 2, at.y}), Vector3{0, turn, 0},
                                Vector3{size.x, depth, size.y}},
                               {}});
}

// Returns one full square per ground texture, one after another, with z running fastest inside
// each. The textures must keep the order of `shares` below, and there may be six at most.
std::vector<float> GetWeights(const LevelPlan& plan, const Land& land, int resolution)
{
    const std::size_t layer = static_cast<std::size_t>(resolution) * resolution;
    std::vector<float> weights(layer * plan.ground.size());
    const float size = plan.size, cell = size / static_cast<float>(resolution);
    for (int x = 0; x < resolution; ++x)
        for (int z = 0; z < resolution; ++z)
        {
            // Sampled in the middle of a cell: 512 metres in 512 cells start at -255.5.
            const Vector2 place{(static_cast<float>(x) + 0.5f) * cell - size / 2,
                                (static_cast<float>(z) + 0.5f) * cell - size / 2};
            const Land::Paint paint = land.GetPaint(place);
            // Each kind takes its part of what those before it left: snow, paving, rock, sand,
            // earth. Rock yields to snow more slowly: full rock under half snow keeps 0.7,
            // together 1.2, and the max stops the later shares from going below zero.
            const float snow = paint.snow, paving = paint.paving * (1 - snow),
                        rock = paint.rock * std::min((1 - snow) * 1.4f, 1 - paving),
                        sand = paint.sand * std::max(1 - snow - rock - paving, 0.0f),
                        earth = paint.earth * std::max(1 - snow - rock - sand - paving, 0.0f);
            // Grass gets the remainder. Snow comes last, so it is used only if the plan names a
            // sixth texture.
            const std::array shares = {
                std::max(1 - snow - paving - rock - sand - earth, 0.0f), earth, sand, rock, paving, snow};
            for (std::size_t i = 0; i < plan.ground.size(); ++i) // rounded: packs better, and nobody sees it
                weights[i * layer + static_cast<std::size_t>(x) * resolution + z] =
                    std::round(shares[i] * 255) / 255;
        }
    return weights;
}

// Maps over 1024 metres get a height every 2 metres instead of every metre, so 2048 metres need
// 1025 samples a side.
TerrainDataV1 MakeTerrain(const GeneratedLevel& level)
{
    const int size = static_cast<int>(level.plan.size);
    const bool isLarge = size > 1024;
    const int cell = isLarge ? 2 : 1, cells = size / cell, resolution = isLarge ? 1024 : 512;
    // Heights are stored as shares of this, counted from the lowest ground; that is why `sea` is
    // added before the division.
    const auto fullHeight = static_cast<float>(AssetTable::GetBiome({level.plan.biome}).biome->terrainHeight);
    const auto along = [&](int i) { return static_cast<float>(i * cell) - level.plan.size / 2; };
    // Large maps keep heights in steps of 1/32 metre: 10.02 becomes 10.03125.
    const auto round = [&](float height) { return isLarge ? std::round(height * 32) / 32 : height; };
    std::vector<float> heights;
    // Samples lie on the corners of cells, both ends included: 512 metres give 513 a side, from
    // -256 to 256. x is the outer loop, as in GetWeights.
    for (int x = 0; x <= cells; ++x)
        for (int z = 0; z <= cells; ++z)
            heights.push_back((round(level.land.GetHeight({along(x), along(z)})) + sea) / fullHeight);
    return {size,
            sea,
            {level.plan.biome},
            HeightmapDataV1(cells + 1, heights),
            AlphamapDataV1(resolution, level.plan.ground, GetWeights(level.plan, level.land, resolution))};
}

// In `from`, x is the height above the horizon and y the direction. Exposure, tint and ground
// aren't used here but in MakeSky.
TimeOfDayDataV1 MakeLight(const LevelPlan::Air& day, const LevelPlan::Air& night)
{
    TimeOfDayDataV1 light;
    light.sunlight = day.sun;
    light.sunlightPitch = day.from.x;
    light.sunlightDirection = day.from.y;
    light.moonlight = night.sun;
    light.moonlightPitch = night.from.x;
    light.moonlightDirection = night.from.y;
    light.daySkyLight = day.above;
    light.dayEquatorLight = day.aside;
    light.dayGroundLight = day.below;
    light.dayFogLight = day.haze;
    light.dayFogDensity = day.density;
    light.nightSkyLight = night.above;
    light.nightEquatorLight = night.aside;
    light.nightGroundLight = night.below;
    light.nightFogLight = night.haze;
    light.nightFogDensity = night.density;
    light.serializedVersion = 1;
    return light;
}

SkyParametersDataV1 MakeSky(const LevelPlan::Air& air)
{
    constexpr float thickness = 1, sunSize = 0.04f;
    return {air.exposure, thickness, sunSize, air.tint, air.ground};
}
} // namespace

MapDescriptorDataV1 MakeMap(const GeneratedLevel& level)
{
    const float size = level.plan.size;
    MapDescriptorDataV1 map;
    map.version = MapDescriptorDataHeader::newestVersion;
    map.name = level.plan.name;
    AddPoints(level, map);
    AddThings(level, map);
    AddLayouts(level, map);
    AddSounds(level, map);
    AddAir(level, map);
    AddLakes(level, map);
    AddBeaches(level, map);
    // High enough to take in the whole map at sea level when looking straight down: 2 * 0.77 *
    // tan(33) is 1, the full size. For 512 metres the camera is at about 414.
    map.minimapCamera.position.position = Vector3{0, size * 0.77f + sea, 0};
    map.minimapCamera.fieldOfView = 66;
    // The direction needs no lift, since `sea` would cancel out between the two places.
    map.sceneryCamera.transform = {GetOnMap(level.plan.eye),
                                   Quaternion::LookRotation(level.plan.look - level.plan.eye).GetEuler()};
    map.worldData = {sea, 1};
    map.timeOfDay = MakeLight(level.plan.day, level.plan.night);
    map.atmosphereData = {static_cast<int>(level.plan.grading), 1, MakeSky(level.plan.day),
                          MakeSky(level.plan.night)};
    for (const std::string& material : level.plan.ground)
        map.materials.push_back({material, material, {"textures/" + material}, {}});
    map.terrain = MakeTerrain(level);
    // The list of cover points is empty, but still serialized and encoded.
    map.coverPoints.data = UtilsIO::Base64Encode(CoverPointList::Serialize({}));
    return map;
}
