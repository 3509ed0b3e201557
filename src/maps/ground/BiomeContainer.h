#pragma once

#include "maps/AssetTable.h"
#include "maps/SceneTraveller.h"

class PileTexturer;
class Terrain;
class WaterLevel;

/// How large a terrain is, and how fine its grids are.
struct BiomeTerrainSettings
{
    static const BiomeTerrainSettings standard;

    bool operator==(const BiomeTerrainSettings&) const = default;
    void OverrideWithSaneDefaults();

    int size = 0; // metres a side
    int heightmapResolution = 0, alphamapResolution = 0;
    bool useTerrainGenerator = false;
};

/// Builds a biome below itself: ground, water and what surrounds them. The ground's middle is the world's.
class BiomeContainer : public SceneTraveller
{
public:
    void Populate(const BiomeAsset& newAsset, BiomeTerrainSettings newSettings);
    bool BeginUpdate(); // puts it to sleep, so that all that is rebuilt wakes together. Whether it was awake
    void EndUpdate();
    void Clear();

    Ref<Terrain> GetTerrain();
    Ref<GameObject> GetTerrainGenerator() const { return terrainGenerator; }
    Ref<PileTexturer> GetPileTexturer() const { return pileTexturer; }
    Ref<WaterLevel> GetWaterLevel() const { return waterLevel; }
    Ref<GameObject> GetBackdrop() const { return backdrop; }
    float GetWaterOffsetFromOriginal() const;

    Ref<GameObject> terrainGenerator;
    Ref<Terrain> terrain;
    Ref<PileTexturer> pileTexturer;
    Ref<WaterLevel> waterLevel;
    Ref<GameObject> backdrop;
    BiomeAsset asset;
    BiomeTerrainSettings settings;
    float originalWaterLevel = 0;

private:
    void SetBiome();
    void SetSize();
};
