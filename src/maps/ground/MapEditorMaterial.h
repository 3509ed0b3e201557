#pragma once

#include "engine/scene/Event.h"
#include "maps/AssetTable.h"

class MaterialList;
struct TerrainLayer;

/// A material of a map: two textures under a name. Layers of the terrain and placed things share it.
class MapEditorMaterial : public Object
{
public:
    MapEditorMaterial(const Ref<MaterialList>& list, const std::string& name = "New Material");
    explicit MapEditorMaterial(const TerrainLayer& layer);

    MapEditorMaterial& ShallowCopy() const;
    void CopyFrom(const MapEditorMaterial& other);

    const TextureAsset& GetAlbedoAsset() const { return albedoAsset; }
    const TextureAsset& GetNormalAsset() const { return normalAsset; }
    void SetAlbedoAsset(const TextureAsset& asset);
    void SetNormalAsset(const TextureAsset& asset);
    Ref<Texture> GetAlbedoTexture() const;
    Ref<Texture> GetNormalTexture() const { return normalAsset.texture; }

    TerrainLayer GetSplatPrototype() const;
    Material& GetMaterial(const Material& baseMaterial) const; // a new one

    std::string guid, name;
    Event<> onTextureChanged;
    Ref<MaterialList> materialList; // for which it was made
    TextureAsset albedoAsset, normalAsset;
};
