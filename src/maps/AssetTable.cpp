/*
 * Looks up the assets that maps name by id. The first request builds one shared instance: it reads
 * the asset table, adds an alias for each old id whose replacement is known, and then sorts the
 * entries by kind into lists with an index by guid. Later requests only read these lists. An
 * unknown id gives an asset without value instead of an exception, whereas a missing asset table
 * or a repeated id does throw.
 */
#include "maps/AssetTable.h"

#include "engine/audio/AudioClip.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/types/ValueType.h"
#include "engine/ui/drawing/Texture.h"
#include "maps/AssetTableData.h"
#include "maps/ground/TerrainBiomeData.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

void AssetTableData::Entry::Describe(Class<Entry>& type)
{
    type.Field("path", &Entry::path);
    type.Field("guid", &Entry::guid);
    type.Field("gameObject", &Entry::gameObject);
    type.Field("material", &Entry::material);
    type.Field("biome", &Entry::biome);
    type.Field("texture", &Entry::texture);
    type.Field("audioClip", &Entry::audioClip);
}

void AssetTableData::Describe(Class<AssetTableData>& type)
{
    type.Field("comment", &AssetTableData::comment);
    type.Field("entries", &AssetTableData::entries);
}

void ReplacementTableData::Entry::Describe(Class<Entry>& type)
{
    type.Field("old", &Entry::old);
    // The member has an underscore because new is a keyword; the data calls it plain "new".
    type.Field("new", &Entry::new_);
}

void ReplacementTableData::Describe(Class<ReplacementTableData>& type)
{
    type.Field("entries", &ReplacementTableData::entries);
}

namespace
{
const std::string tableName = "MapEditor/AssetTable", replacementName = "MapEditor/ReplacementTable";

// Errors from filling the record get the file name added here. Reading and parsing happen before
// the try block, so their errors pass through as they are.
template <class T>
T ReadData(const std::string& name)
{
    const std::string file = name + ".json";
    T data;
    const Json json = ParseJson(Content::Read(file));
    try
    {
        TypeFor(TypeTag<T>()).Read(&data, {json});
    }
    catch (ContentError& error)
    {
        throw error.InFile(file);
    }
    return data;
}

/// All assets of one kind, in the order of the table.
template <class T>
struct Kind
{
    // The index has to be taken before the push: with two assets present, the new one gets place
    // 2.
    void Add(const T& asset)
    {
        places.emplace(asset.id.guid, assets.size());
        assets.push_back(asset);
    }
    // An unknown id gives a T without value, so callers check HasValue().
    T Get(const AssetId& id) const
    {
        const auto found = places.find(id.guid);
        return found == places.end() ? T() : assets[found->second];
    }

    std::vector<T> assets;
    // Maps a guid to its index in assets, so the list must not be reordered or shortened.
    std::unordered_map<std::string, std::size_t> places;
};

class Implementation
{
public:
    // Sorting comes last, so that aliases reach the lists too. Without the asset table nothing
    // works and this throws, while a missing replacement table costs only a warning.
    Implementation()
    {
        if (Content::FindFile(tableName + ".json").empty())
            throw std::runtime_error("Unable to load asset table from resource: " + tableName);
        for (const AssetTableData::Entry& entry : ReadData<AssetTableData>(tableName).entries)
            Add(entry);
        AddReplacements();
        for (const AssetTableData::Entry& entry : entries)
            Sort(entry);
    }

    Kind<PrefabAsset> prefabs;
    Kind<MaterialAsset> materials;
    Kind<TextureAsset> textures;
    Kind<AudioAsset> audioClips;
    Kind<BiomeAsset> biomes;

private:
    // Keeps ids unique across all kinds. This holds for aliases as well: an old id that the table
    // still uses throws.
    void Add(const AssetTableData::Entry& entry)
    {
        if (!places.emplace(entry.guid, entries.size()).second)
            throw std::runtime_error("The asset table has two assets with the id " + entry.guid);
        entries.push_back(entry);
    }

    // Lets an old id stand for the asset that replaced it. For old "a" and new "b", the entry of
    // "b" is added again under the id "a". A replacement may name an alias made earlier in the
    // list, but one whose target is unknown at that point is skipped.
    void AddReplacements()
    {
        if (Content::FindFile(replacementName + ".json").empty())
            return Log(LogKind::Warning,
                       "Unable to load asset replacement table from resource: " + replacementName);
        for (const auto& [old, replacement] : ReadData<ReplacementTableData>(replacementName).entries)
            if (const auto found = places.find(replacement); found != places.end())
            {
                // This must be a copy: the original keeps its own id, and adding to entries may
                // move the elements that a reference would point to.
                AssetTableData::Entry alias = entries[found->second];
                alias.guid = old;
                Add(alias);
            }
    }

    // The tests are independent: an entry with several references lands in several lists, and one
    // with none lands in no list.
    void Sort(const AssetTableData::Entry& entry)
    {
        const Asset asset{{entry.guid}, entry.path};
        // The tag on the template keeps its copies from being baked into one mesh.
        if (entry.gameObject)
            prefabs.Add({asset, entry.gameObject, entry.gameObject->tag != "Ingame Editor Dont Bake"});
        if (entry.material)
            materials.Add({asset, entry.material});
        if (entry.biome)
            biomes.Add({asset, entry.biome});
        if (entry.texture)
            textures.Add({asset, entry.texture});
        if (entry.audioClip)
            audioClips.Add({asset, entry.audioClip});
    }

    std::vector<AssetTableData::Entry> entries;
    std::unordered_map<std::string, std::size_t> places;
};

// Built on first use. If the constructor throws, the next call tries again.
const Implementation& GetInstance()
{
    static const Implementation instance;
    return instance;
}
} // namespace

// Only the guid is stored. What is read back has no path or clip, so pass its id to GetAudioClip
// to get the full asset; HasValue() alone doesn't prove that the clip exists.
const MemberType& TypeFor(TypeTag<AudioAsset>)
{
    static const ValueType<AudioAsset> type(
        [](const Json& json) {
            return AudioAsset{{{json.get<std::string>()}, ""}, {}};
        },
        [](const AudioAsset& asset) { return Json(asset.id.guid); });
    return type;
}

PrefabAsset AssetTable::GetPrefab(const AssetId& id)
{
    return GetInstance().prefabs.Get(id);
}
MaterialAsset AssetTable::GetMaterial(const AssetId& id)
{
    return GetInstance().materials.Get(id);
}
TextureAsset AssetTable::GetTexture(const AssetId& id)
{
    return GetInstance().textures.Get(id);
}
AudioAsset AssetTable::GetAudioClip(const AssetId& id)
{
    return GetInstance().audioClips.Get(id);
}
BiomeAsset AssetTable::GetBiome(const AssetId& id)
{
    return GetInstance().biomes.Get(id);
}

// Searches in table order. Aliases come after the table's own entries, so a texture with an old
// and a current id is found under the current one.
TextureAsset AssetTable::FindTexture(const Ref<Texture>& texture)
{
    const std::vector<TextureAsset>& all = GetAllTextures();
    const auto found = std::ranges::find(all, texture, &TextureAsset::texture);
    return found == all.end() ? TextureAsset() : *found;
}

// The lists belong to the shared instance, so these references stay good while the program runs.
// Aliases are listed too.
const std::vector<PrefabAsset>& AssetTable::GetAllPrefabs()
{
    return GetInstance().prefabs.assets;
}
const std::vector<MaterialAsset>& AssetTable::GetAllMaterials()
{
    return GetInstance().materials.assets;
}
const std::vector<TextureAsset>& AssetTable::GetAllTextures()
{
    return GetInstance().textures.assets;
}
const std::vector<AudioAsset>& AssetTable::GetAllAudioClips()
{
    return GetInstance().audioClips.assets;
}
const std::vector<BiomeAsset>& AssetTable::GetAllBiomes()
{
    return GetInstance().biomes.assets;
}
