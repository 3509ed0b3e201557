/*
 * Builds a biome's objects below the container and fits them to the chosen size. Populate is the
 * way in: it corrects the settings, lets SetBiome replace the children when the biome or the way
 * of making its ground changes, then lets SetSize fit what is there. Both put the container to
 * sleep meanwhile and wake it only if it was awake before. The terrain may sit inside a
 * generator's object, so GetTerrain looks for it when it is first needed.
 */
#include "maps/ground/BiomeContainer.h"

#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/LevelMarkers.h"
#include "level/WaterLevel.h"
#include "maps/construction/PileTexturer.h"
#include "maps/ground/TerrainBiomeData.h"

#include <stdexcept>
#include <utility>

constexpr BiomeTerrainSettings BiomeTerrainSettings::standard{1024, 1024, 1024, false};

// Replaces a number outside 512 to 4096 by its standard and logs it, so 300 becomes 1024 while 512
// stays. useTerrainGenerator is left alone.
void BiomeTerrainSettings::OverrideWithSaneDefaults()
{
    const auto correct = [](int& value, int usual, const char* name) {
        constexpr int least = 512, most = 4096;
        if (value >= least && value <= most)
            return;
        value = usual;
        Log(LogKind::Error, std::string(name) + " out of bounds. Using standard value.");
    };
    correct(size, standard.size, "Terrain size");
    correct(heightmapResolution, standard.heightmapResolution, "Heightmap resolution");
    correct(alphamapResolution, standard.alphamapResolution, "Alphamap resolution");
}

void BiomeContainer::Populate(const BiomeAsset& newAsset, BiomeTerrainSettings newSettings)
{
    // Corrected before the comparisons below, so that asking twice for the same wrong size doesn't
    // count as a change.
    newSettings.OverrideWithSaneDefaults();
    if (newAsset == BiomeAsset())
        throw std::invalid_argument("Please supply a biome.");
    const bool isNew = newAsset != asset || newSettings.useTerrainGenerator != settings.useTerrainGenerator;
    asset = newAsset;
    const BiomeTerrainSettings previous = std::exchange(settings, newSettings);
    if (isNew)
        SetBiome();
    if (isNew || settings != previous)
        SetSize();
}

bool BiomeContainer::BeginUpdate()
{
    // If a caller has already begun an update, SetBiome and SetSize get false here and leave the
    // waking to that caller's EndUpdate.
    const bool wasActive = GetGameObject().IsActiveSelf();
    GetGameObject().SetActive(false);
    return wasActive;
}

void BiomeContainer::EndUpdate()
{
    GetGameObject().SetActive(true);
}

void BiomeContainer::Clear()
{
    // The list is asked anew each time because destroying a child shortens it. The loop ends only
    // since DestroyNow does that at once.
    while (!GetTransform().GetChildren().empty())
        DestroyNow(GetTransform().GetChildren().back()->GetGameObject());
}

namespace
{
Ref<GameObject> Place(const Ref<GameObject>& prefab, Transform& parent)
{
    return prefab ? Ref(Instantiate(*prefab, {.parent = &parent})) : nullptr;
}
} // namespace

void BiomeContainer::SetBiome()
{
    const bool wasActive = BeginUpdate();
    Clear();
    // GetTerrain searches only while terrain is empty, so it has to be forgotten along with its
    // generator.
    terrainGenerator = {};
    terrain = {};
    const TerrainBiomeData& biome = *asset.biome;
    Transform& parent = GetTransform();
    if (settings.useTerrainGenerator)
        terrainGenerator = Place(biome.terrainGeneratorPrefab, parent);
    else
    {
        GameObject& ground = GameObject::Create("Terrain", &parent);
        terrain = ground.AddComponent<Terrain>();
        if (const Ref<GameObject> land = biome.terrainGeneratorPrefab)
            terrain->details = land->GetComponent<Terrain>().details;
        ground.AddComponent<TerrainCollider>();
        ground.AddComponent<DetailObjectQuality>();
    }
    if (const Ref<GameObject> made = Place(biome.pileTexturerPrefab, parent))
        pileTexturer = made->FindInChildren<PileTexturer>(true);
    originalWaterLevel = biome.waterLevel;
    if (const Ref<GameObject> made = Place(biome.waterLevelPrefab, parent))
    {
        waterLevel = made->FindInChildren<WaterLevel>(true);
        waterLevel->GetTransform().SetPosition({0, originalWaterLevel, 0});
        if (biome.waterLevelScale > 0)
            waterLevel->GetTransform().SetLocalScale(Vector3::one * biome.waterLevelScale);
    }
    backdrop = Place(biome.backdropPrefab, parent);
    if (wasActive)
        EndUpdate();
}

void BiomeContainer::SetSize()
{
    const bool wasActive = BeginUpdate();
    const TerrainBiomeData& biome = *asset.biome;
    const auto size = static_cast<float>(settings.size);
    if (GetTerrain())
    {
        terrain->size = size;
        terrain->heightRange = static_cast<float>(biome.terrainHeight);
        // One sample more than there are cells, as both edges need one: 1024 becomes 1025.
        terrain->SetResolution(settings.heightmapResolution + 1, settings.alphamapResolution);
        terrain->GetTransform().SetPosition({});
    }
    // Water without a scale of its own grows with the ground. The other kind was scaled in
    // SetBiome.
    if (waterLevel && biome.waterLevelScale <= 0)
        waterLevel->GetTransform().SetLocalScale(Vector3::one * size);
    if (backdrop && biome.backdropSize > 0)
    {
        const float scale = size / biome.backdropSize;
        backdrop->GetTransform().SetLocalScale(Vector3::one * scale);
        // Keeps the backdrop's level at backdropHeight where it was while the rest is scaled. With
        // height 50 and scale 2 it moves to -50, and 2 * 50 - 50 is 50 again.
        backdrop->GetTransform().SetLocalPosition({0, biome.backdropHeight * (1 - scale), 0});
    }
    if (wasActive)
        EndUpdate();
}

Ref<Terrain> BiomeContainer::GetTerrain()
{
    if (!terrain && terrainGenerator)
        terrain = terrainGenerator->FindInChildren<Terrain>(true);
    return terrain;
}

float BiomeContainer::GetWaterOffsetFromOriginal() const
{
    return waterLevel->GetTransform().GetPosition().y - originalWaterLevel;
}
