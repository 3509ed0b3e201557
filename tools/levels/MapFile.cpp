#include "MapFile.h"

#include "Plane.h"

#include "ai/CoverPointList.h"
#include "mapfiles/UtilsIO.h"

#include <array>

namespace
{
constexpr float sea = 20, fullHeight = 200; // metres, as the coast's biome has them

Vector3 GetOnMap(const Vector3& at)
{
    return at + Vector3{0, sea, 0};
}

PositionRotationDataV1 GetOnFloor(const GeneratedLevel& level, const Vector2& at, float turn = 0)
{
    return {GetOnMap({at.x, level.GetFloor(at), at.y}), Vector3{0, turn, 0}};
}

void AddSpawnPoints(const GeneratedLevel& level, const std::vector<Vector2>& places, const char* type,
                    CapturePointDataV1& point)
{
    const Vector2 flag{point.transform.position.x, point.transform.position.z};
    for (const Vector2& place : places)
        point.spawnPoints.push_back({"Spawn", type, GetOnFloor(level, place, GetHeading(flag - place))});
}

void AddPoints(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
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
        const std::string spawner = level.GetRule(thing.kind).spawner;
        if (spawner == "turret")
            map.turretSpawners.push_back({thing.kind, place, thing.kind});
        else if (!spawner.empty())
            map.vehicleSpawners.push_back({thing.kind, place, thing.kind, "AfterDestroyed", respawn, 1});
        else if (thing.kind != "flag") // every capture point brings its own
            map.prefabs.push_back(
                {thing.kind, {thing.kind}, {place.position, place.rotation, Vector3::one * thing.size}, {}});
    }
}

void AddSounds(const GeneratedLevel& level, MapDescriptorDataV1& map)
{
    for (const auto& [clip, at, reach, volume] : level.plan.sounds)
        map.prefabs.push_back({"Sound",
                               {"sound"},
                               {GetOnMap({at.x, level.GetFloor(at) + 5, at.y}), {}, Vector3::one},
                               {{"audioClip", "sounds/" + clip},
                                {"volume", std::to_string(volume)},
                                {"minDistance", std::to_string(reach / 6)},
                                {"maxDistance", std::to_string(reach)}}});
}

constexpr std::array materials = {"grass", "earth", "sand", "rock", "paving"};

std::vector<float> GetWeights(const Land& land, float size, int resolution)
{
    const std::size_t layer = static_cast<std::size_t>(resolution) * resolution;
    std::vector<float> weights(layer * materials.size());
    const float cell = size / static_cast<float>(resolution);
    for (int x = 0; x < resolution; ++x)
        for (int z = 0; z < resolution; ++z)
        {
            const Vector2 place{(static_cast<float>(x) + 0.5f) * cell - size / 2,
                                (static_cast<float>(z) + 0.5f) * cell - size / 2};
            const Land::Paint paint = land.GetPaint(place);
            const float paving = paint.paving, rock = paint.rock * (1 - paving),
                        sand = paint.sand * (1 - rock - paving),
                        earth = paint.earth * (1 - rock - sand - paving);
            float* weight = &weights[static_cast<std::size_t>(x) * resolution + z];
            for (const float share : {1 - paving - rock - sand - earth, earth, sand, rock, paving})
            {
                *weight = std::round(share * 255) / 255; // packs better, and nobody sees it
                weight += layer;
            }
        }
    return weights;
}

TerrainDataV1 MakeTerrain(const GeneratedLevel& level)
{
    const int size = static_cast<int>(level.plan.size);
    const auto along = [&](int i) { return static_cast<float>(i) - level.plan.size / 2; };
    std::vector<float> heights;
    for (int x = 0; x <= size; ++x)
        for (int z = 0; z <= size; ++z)
            heights.push_back((level.land.GetHeight({along(x), along(z)}) + sea) / fullHeight);
    constexpr int resolution = 512;
    return {size,
            sea,
            {"coast"},
            HeightmapDataV1(size + 1, heights),
            AlphamapDataV1(resolution, {materials.begin(), materials.end()},
                           GetWeights(level.land, level.plan.size, resolution))};
}

/// A clear morning, and a moonlit night.
TimeOfDayDataV1 MakeLight()
{
    TimeOfDayDataV1 light;
    light.sunlight = Color{1, 0.925f, 0.788f, 1};
    light.sunlightPitch = 42;
    light.sunlightDirection = 52;
    light.moonlight = Color{0.663f, 0.769f, 0.949f, 1};
    light.moonlightPitch = 38;
    light.moonlightDirection = 230;
    light.daySkyLight = Color{0.6f, 0.733f, 0.918f, 1};
    light.dayEquatorLight = Color{0.592f, 0.663f, 0.769f, 1};
    light.dayGroundLight = Color{0.584f, 0.584f, 0.584f, 1};
    light.dayFogLight = Color{0.655f, 0.851f, 0.98f, 1};
    light.dayFogDensity = 0.0009f;
    light.nightSkyLight = Color{0.278f, 0.361f, 0.51f, 1};
    light.nightEquatorLight = Color{0.243f, 0.302f, 0.42f, 1};
    light.nightGroundLight = Color{0.196f, 0.227f, 0.302f, 1};
    light.nightFogLight = Color{0.184f, 0.239f, 0.325f, 1};
    light.nightFogDensity = 0.0016f;
    light.serializedVersion = 1;
    return light;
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
    AddSounds(level, map);
    map.minimapCamera.position.position = Vector3{0, size * 0.77f + sea, 0};
    map.minimapCamera.fieldOfView = 66;
    map.sceneryCamera.transform = {GetOnMap(level.plan.eye),
                                   Quaternion::LookRotation(level.plan.look - level.plan.eye).GetEuler()};
    map.worldData = {sea, 1};
    map.timeOfDay = MakeLight();
    for (const char* const material : materials)
        map.materials.push_back({material, material, {std::string("textures/") + material}, {}});
    map.terrain = MakeTerrain(level);
    map.coverPoints.data = UtilsIO::Base64Encode(CoverPointList::Serialize({}));
    return map;
}
