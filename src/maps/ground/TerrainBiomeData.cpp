/*
 * Reads a land's JSON file into an object. Load parses the text and hands it to the class
 * description, which Describe fills with one entry per saved member, so the strings given there
 * are the keys of the files. Renaming one makes existing files miss their value.
 */
#include "maps/ground/TerrainBiomeData.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/scene/Class.h"

#include <filesystem>

void TerrainBiomeData::Describe(Class<TerrainBiomeData>& type)
{
    type.Field("nameOverride", &TerrainBiomeData::nameOverride);
    type.Field("uuid", &TerrainBiomeData::uuid);
    type.Field("allowNewMaps", &TerrainBiomeData::allowNewMaps);
    type.Field("waterLevel", &TerrainBiomeData::waterLevel);
    type.Field("waterLevelScale", &TerrainBiomeData::waterLevelScale);
    type.Field("backdropSize", &TerrainBiomeData::backdropSize);
    type.Field("backdropHeight", &TerrainBiomeData::backdropHeight);
    type.Field("terrainHeight", &TerrainBiomeData::terrainHeight);
    type.Field("terrainGeneratorPrefab", &TerrainBiomeData::terrainGeneratorPrefab);
    type.Field("pileTexturerPrefab", &TerrainBiomeData::pileTexturerPrefab);
    type.Field("waterLevelPrefab", &TerrainBiomeData::waterLevelPrefab);
    type.Field("backdropPrefab", &TerrainBiomeData::backdropPrefab);
    type.Field("timeOfDayPrefab", &TerrainBiomeData::timeOfDayPrefab);
}

TerrainBiomeData& TerrainBiomeData::Load(const std::string& file)
try
{
    TerrainBiomeData& biome = *new TerrainBiomeData;
    // Describe leaves name out, so it comes from the path alone: content/biomes/desert.json gives
    // desert, which GetDisplayName falls back on.
    biome.name = std::filesystem::path(file).stem();
    classOf<TerrainBiomeData>->ReadFields(&biome, {ParseJson(Content::Read(file))});
    return biome;
}
catch (ContentError& error)
{
    // Errors from reading, parsing and filling all pass through here, to go on with the file they
    // belong to.
    throw error.InFile(file);
}
