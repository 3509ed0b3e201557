/*
 * Builds map descriptors in memory: an island with two bases and things standing on it.
 * MakeSmallMap makes the whole map, while MakeRichMap and MakeForest start from its result and add
 * to it or replace parts. The heightmap, the beach, the bases and the crates all take the ground
 * from GetHeight, so they fit together. It counts grid steps from a corner, whereas positions
 * count from the middle, hence the 256 added to them.
 */
#include "support/SmallMap.h"

#include "ai/ways/CoverPointList.h"
#include "maps/EnumEncoder.h"
#include "maps/UtilsIO.h"

#include <cmath>

namespace
{
constexpr int size = 512;
constexpr float sea = 20, fullHeight = 200; // metres

float GetHeight(int x, int z)
{
    const float away = std::hypot(static_cast<float>(x - 256), static_cast<float>(z - 256));
    // The summit is at 20 + 22 + 5 = 47 metres. From there the ground falls by 9 centimetres a
    // metre and dips below the sea about 244 metres out, so the edges of the map lie under water.
    return sea + 22 - away * 0.09f + 5 * std::exp(-away * away / 800);
}

CapturePointDataV1 MakePoint(const std::string& name, const std::string& owner, float x)
{
    CapturePointDataV1 point;
    point.name = name;
    point.shortName = name;
    point.owner = owner;
    point.transform.position = Vector3{x, GetHeight(static_cast<int>(x) + 256, 256), 0};
    point.protectRange = 60;
    point.captureRange = 20;
    point.captureCeiling = 20;
    point.captureFloor = 5;
    point.captureRate = 1;
    for (int i = 0; i < 12; ++i)
    {
        SpawnPointDataV1 place{"Spawn", i < 8 ? "Normal" : "Contested", point.transform};
        // The twelve places form a row along z from -12 to 10, two metres apart, all at the height
        // of the point itself.
        place.transform.position.z += static_cast<float>(i - 6) * 2;
        point.spawnPoints.push_back(place);
    }
    return point;
}

TerrainDataV1 MakeTerrain()
{
    // Weights lie layer after layer: grass fills the first 512 x 512, sand the second, and at each
    // spot the two add up to 1. Heights have 513 samples a side, as the far edge needs its own.
    std::vector<float> heights, weights(2 * size * size);
    for (int x = 0; x <= size; ++x)
        for (int z = 0; z <= size; ++z)
            heights.push_back(GetHeight(x, z) / fullHeight);
    for (int x = 0; x < size; ++x)
        for (int z = 0; z < size; ++z)
        {
            const bool isBeach = GetHeight(x, z) < sea + 2;
            weights[x * size + z] = isBeach ? 0 : 1;
            weights[size * size + x * size + z] = isBeach ? 1 : 0;
        }
    return {size,
            sea,
            {"coast"},
            HeightmapDataV1(size + 1, heights),
            AlphamapDataV1(size, {"grass", "sand"}, weights)};
}
} // namespace

MapDescriptorDataV1 MakeSmallMap()
{
    MapDescriptorDataV1 map;
    map.version = MapDescriptorDataHeader::newestVersion;
    map.name = "Small map";
    map.capturePoints = {MakePoint("West", "Blue", -60), MakePoint("East", "Red", 60)};
    map.neighbours = {{0, 1, true, false, false}};
    map.worldData = {sea, 1};
    for (const char* const name : {"grass", "sand"})
        map.materials.push_back({name, name, {std::string("textures/") + name}, {}});
    for (int i = 0; i < 25; ++i)
    {
        // Five by five crates, 12 metres apart: i = 0 stands at -24, -24 and i = 12 on the summit.
        // Below, x serves as the turn about y too, so the columns are turned differently.
        const float x = static_cast<float>(i % 5 - 2) * 12, z = static_cast<float>(i / 5 - 2) * 12;
        const Vector3 at{x, GetHeight(static_cast<int>(x) + 256, static_cast<int>(z) + 256), z};
        map.prefabs.push_back({"Crate", {"crate"}, {at, Vector3{0, x, 0}, Vector3::one}, {}});
    }
    map.terrain = MakeTerrain();
    map.coverPoints.data = UtilsIO::Base64Encode(CoverPointList::Serialize({}));
    return map;
}

MapDescriptorDataV1 MakeRichMap()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    const auto place = [&](float x, float z) {
        // Copied from the first base for all but the position. A height of 45 is some seven metres
        // above the ground at -50, 5.
        PositionRotationDataV1 at = map.capturePoints[0].transform;
        at.position = Vector3{x, 45, z};
        return at;
    };
    map.vehicleSpawners = {{"Jeep", place(-50, 5),
                            EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Jeep),
                            EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::AfterDestroyed)}};
    map.turretSpawners = {
        {"Gun", place(-40, 8), EnumEncoder<TurretSpawnType>::Encode(TurretSpawnType::MachineGun)}};
    map.prefabs.push_back({"Cube", {"cube"}, {{Vector3{5, 52, 5}}, {}, Vector3::one * 4}, {}});
    for (const char* const name : {"earth", "rock", "Moss", "Brick", "Slate", "Straw", "Rust", "Cork"})
        map.materials.push_back({name, name, {"textures/earth"}, {}});

    const int side = map.terrain.alphamap.resolution;
    std::vector<float> weights(5 * static_cast<std::size_t>(side) * side);
    // The vector starts out as zeros, so grass covers everything and the other four layers have no
    // weight anywhere.
    std::fill(weights.begin(), weights.begin() + side * side, 1.0f);
    map.terrain.alphamap = AlphamapDataV1(side, {"grass", "sand", "earth", "rock", "Moss"}, weights);
    return map;
}

MapDescriptorDataV1 MakeForest(int trees)
{
    static constexpr const char* kinds[] = {"pine1", "tree2", "bush", "rock", "crate"};
    MapDescriptorDataV1 map = MakeSmallMap();
    // Without the crates the map has exactly as many prefabs as were asked for.
    map.prefabs.clear();
    for (int i = 0; i < trees; ++i)
    {
        // Rows of 70, four metres apart, beginning at -140, -140; a height of 50 clears even the
        // summit. As 70 is a multiple of 5, each column holds a single kind.
        const Vector3 at{static_cast<float>(i % 70 - 35) * 4, 50, static_cast<float>(i / 70 - 35) * 4};
        const char* const kind = kinds[i % 5];
        map.prefabs.push_back({kind, {kind}, {at, {}, Vector3::one}, {}});
    }
    return map;
}
