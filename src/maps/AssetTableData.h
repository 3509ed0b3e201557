#pragma once

#include "engine/scene/types/RecordType.h"
#include "maps/AssetTable.h"

/// The files behind the asset table.
struct AssetTableData
{
    struct Entry
    {
        static void Describe(Class<Entry>& type);

        std::string path, guid;
        // One of these:
        Ref<GameObject> gameObject;
        Ref<Material> material;
        Ref<TerrainBiomeData> biome;
        Ref<Texture> texture;
        Ref<AudioClip> audioClip;
    };
    static void Describe(Class<AssetTableData>& type);

    std::string comment;
    std::vector<Entry> entries;
};

/// Ids that old maps may still use.
struct ReplacementTableData
{
    struct Entry
    {
        static void Describe(Class<Entry>& type);

        std::string old, new_;
    };
    static void Describe(Class<ReplacementTableData>& type);

    std::vector<Entry> entries;
};
