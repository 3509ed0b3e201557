/*
 * Joins an albedo and a normal texture under a guid and a name, and turns them into a terrain
 * layer or a render material. The setters and CopyFrom raise onTextureChanged, by which those who
 * show the material can follow. An albedo without a value is replaced by the list's missing
 * texture, but only if the material has a list.
 */
#include "maps/ground/MapEditorMaterial.h"

#include "engine/content/Content.h"
#include "engine/render/Material.h"
#include "engine/render/Terrain.h"
#include "maps/ground/GroundTexture.h"
#include "maps/ground/MaterialList.h"

#include <random>

namespace
{
/// 32 digits in groups of 8, 4, 4, 4 and 12.
std::string MakeGuid()
{
    static std::random_device random;
    std::string guid;
    for (const int digits : {8, 4, 4, 4, 12})
    {
        guid += guid.empty() ? "" : "-";
        for (int i = 0; i < digits; ++i)
            guid += "0123456789abcdef"[random() % 16];
    }
    return guid;
}
} // namespace

MapEditorMaterial::MapEditorMaterial(const Ref<MaterialList>& list, const std::string& name)
    : guid(MakeGuid()), name(name), materialList(list)
{
}

MapEditorMaterial::MapEditorMaterial(const TerrainLayer& layer)
    : guid(MakeGuid()), albedoAsset(AssetTable::FindTexture(layer.texture)),
      normalAsset(AssetTable::FindTexture(layer.normalMap))
{
    if (layer.texture)
        name = Content::FindPath(*layer.texture);
    // Keeps what follows the last slash. Without a slash rfind gives npos, which plus 1 is 0, so
    // nothing is erased.
    name.erase(0, name.rfind('/') + 1);
}

MapEditorMaterial& MapEditorMaterial::ShallowCopy() const
{
    // The copy keeps the guid, but starts without listeners and isn't added to the list.
    MapEditorMaterial& copy = *new MapEditorMaterial(materialList, name);
    copy.guid = guid;
    copy.albedoAsset = albedoAsset;
    copy.normalAsset = normalAsset;
    return copy;
}

void MapEditorMaterial::CopyFrom(const MapEditorMaterial& other)
{
    guid = other.guid;
    name = other.name;
    materialList = other.materialList;
    albedoAsset = other.albedoAsset;
    normalAsset = other.normalAsset;
    // Raised last, so that listeners find all the new values.
    onTextureChanged.Raise();
}

void MapEditorMaterial::SetAlbedoAsset(const TextureAsset& asset)
{
    albedoAsset = asset;
    onTextureChanged.Raise();
}

void MapEditorMaterial::SetNormalAsset(const TextureAsset& asset)
{
    normalAsset = asset;
    onTextureChanged.Raise();
}

Ref<Texture> MapEditorMaterial::GetAlbedoTexture() const
{
    if (albedoAsset.HasValue() || !materialList)
        return albedoAsset.texture;
    return materialList->missingAlbedoTexture;
}

TerrainLayer MapEditorMaterial::GetSplatPrototype() const
{
    const Ref<Texture> texture = GetAlbedoTexture();
    TerrainLayer layer = GroundTexture::GetLayer(texture);
    layer.texture = texture;
    layer.normalMap = GetNormalTexture();
    return layer;
}

Material& MapEditorMaterial::GetMaterial(const Material& baseMaterial) const
{
    Material& material = baseMaterial.Copy();
    // Asks the asset, not GetAlbedoTexture, so the base material's own picture stays where none is
    // set.
    if (albedoAsset.HasValue())
        material.SetTexture("_MainTex", albedoAsset.texture);
    if (normalAsset.HasValue())
        material.SetTexture("_BumpMap", normalAsset.texture);
    return material;
}
