#pragma once

#include "maps/records/Places.h"

#include <vector>

// The ground of a map: two square grids whose numbers are packed into text.

class BiomeContainer;
class MapEditorTerrain;
class MaterialList;
class TerrainAlphamap;
class TerrainHeightmap;
struct BiomeTerrainSettings;

/// Heights as shares of the biome's height: all z for the first x, then all z for the next.
struct HeightmapDataV1
{
    HeightmapDataV1() = default;
    HeightmapDataV1(int resolution, const std::vector<float>& heights);
    static void Describe(Class<HeightmapDataV1>& type);
    void CopyTo(TerrainHeightmap& heightmap) const;

    int resolution = 0;
    std::string data;
};

struct AlphamapLayerDataV1
{
    static void Describe(Class<AlphamapLayerDataV1>& type);

    std::string material; // its guid
};

/// How much of each material covers a place: one grid after the other, laid out like the heights.
struct AlphamapDataV1
{
    AlphamapDataV1() = default;
    AlphamapDataV1(int resolution, const std::vector<std::string>& materials,
                   const std::vector<float>& weights);
    static void Describe(Class<AlphamapDataV1>& type);
    void CopyTo(TerrainAlphamap& alphamap, const MaterialList& materials) const;
    void DecodeAlphamap(TerrainAlphamap& alphamap) const; // once it has its layers

    int resolution = 0;
    std::vector<AlphamapLayerDataV1> layers;
    std::string data;
};

struct TerrainDataV1
{
    static void Describe(Class<TerrainDataV1>& type);
    static TerrainDataV1 From(MapEditorTerrain& terrain);
    BiomeTerrainSettings GetBiomeTerrainSettings() const;
    void CopyTo(BiomeContainer& container, const MaterialList& materials) const;
    void CopyTo(MapEditorTerrain& terrain, const MaterialList& materials) const;

    int size = 0;         // metres a side
    float waterLevel = 0; // nobody reads it: see WorldDataV1
    AssetIdDataV1 biome;
    HeightmapDataV1 heightmap;
    AlphamapDataV1 alphamap;
};
