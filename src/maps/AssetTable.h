#pragma once

#include "engine/scene/Ref.h"
#include "engine/scene/types/MemberType.h"

#include <string>
#include <vector>

class AudioClip;
class GameObject;
class Material;
class TerrainBiomeData;
class Texture;

/// Something that maps can name.
struct AssetId
{
    bool operator==(const AssetId&) const = default;

    std::string guid;
};

/// What all assets share. An asset without any value stands for one that doesn't exist.
struct Asset
{
    bool operator==(const Asset&) const = default;
    std::string GetName() const { return path.substr(path.rfind('/') + 1); }

    AssetId id;
    std::string path; // "Nature/Trees/Pine": how the editor groups it
};

struct PrefabAsset : Asset
{
    bool HasValue() const { return *this != PrefabAsset(); }
    bool operator==(const PrefabAsset& other) const
    {
        return Asset::operator==(other) && gameObject == other.gameObject;
    }

    Ref<GameObject> gameObject;
    bool canBakeMesh = false; // many copies may become one mesh
};

struct MaterialAsset : Asset
{
    bool HasValue() const { return *this != MaterialAsset(); }
    bool operator==(const MaterialAsset&) const = default;

    Ref<Material> material;
};

struct TextureAsset : Asset
{
    bool HasValue() const { return *this != TextureAsset(); }
    bool operator==(const TextureAsset&) const = default;

    Ref<Texture> texture;
};

struct AudioAsset : Asset
{
    bool HasValue() const { return *this != AudioAsset(); }
    bool operator==(const AudioAsset&) const = default;

    Ref<AudioClip> audioClip;
};

struct BiomeAsset : Asset
{
    bool HasValue() const { return *this != BiomeAsset(); }
    bool operator==(const BiomeAsset&) const = default;

    Ref<TerrainBiomeData> biome;
};

const MemberType& TypeFor(TypeTag<AudioAsset>); // by its id

/// Everything that a map can be made of. The first question reads content/MapEditor/AssetTable.json.
class AssetTable
{
public:
    static PrefabAsset GetPrefab(const AssetId& id);
    static MaterialAsset GetMaterial(const AssetId& id);
    static TextureAsset GetTexture(const AssetId& id);
    static AudioAsset GetAudioClip(const AssetId& id);
    static BiomeAsset GetBiome(const AssetId& id);
    static TextureAsset FindTexture(const Ref<Texture>& texture);

    static const std::vector<PrefabAsset>& GetAllPrefabs();
    static const std::vector<MaterialAsset>& GetAllMaterials();
    static const std::vector<TextureAsset>& GetAllTextures();
    static const std::vector<AudioAsset>& GetAllAudioClips();
    static const std::vector<BiomeAsset>& GetAllBiomes();
};
