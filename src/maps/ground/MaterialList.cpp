/*
 * Keeps a map's materials in two lists: materials, which is searched and walked through, and
 * known, which also holds those removed and those made up for an unknown guid. Leaving materials
 * therefore doesn't end a material. OnDestroy does, so layers and objects can go on using it until
 * then.
 */
#include "maps/ground/MaterialList.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>

void MaterialList::Describe(Class<MaterialList>& type)
{
    type.Field("defaultAlbedoTexture", &MaterialList::defaultAlbedoTexture);
    type.Field("defaultNormalTexture", &MaterialList::defaultNormalTexture);
    type.Field("missingAlbedoTexture", &MaterialList::missingAlbedoTexture);
}

void MaterialList::OnDestroy()
{
    for (const Ref<MapEditorMaterial>& material : known)
        if (material)
            DestroyNow(*material);
}

bool MaterialList::Contains(const MapEditorMaterial& material) const
{
    return std::ranges::any_of(materials, [&](const auto& other) { return other.Find() == &material; });
}

void MaterialList::Add(MapEditorMaterial& material)
{
    // Identity counts here, so two objects with the same guid both get in.
    if (Contains(material))
        return Log(LogKind::Error, "Material already in list: " + material.name);
    if (!material.albedoAsset.HasValue())
        Log(LogKind::Error, "Material texture not set! Loading this map will result in pink object and/or "
                            "terrain. The material is most likely missing from the asset table. Material "
                            "name: " +
                                material.name);
    materials.push_back(material);
    known.push_back(material);
}

void MaterialList::AddRange(const std::vector<Ref<MapEditorMaterial>>& added)
{
    for (const Ref<MapEditorMaterial>& material : added)
        Add(*material);
}

void MaterialList::Remove(MapEditorMaterial& material)
{
    if (!Contains(material))
        return Log(LogKind::Error, "Material not in list: " + material.name);
    // The setters raise onTextureChanged, so terrain layers made of this material take the missing
    // texture at once.
    material.name = "Removed";
    material.SetAlbedoAsset(AssetTable::FindTexture(missingAlbedoTexture));
    material.SetNormalAsset({});
    std::erase(materials, Ref(material));
}

Ref<MapEditorMaterial> MaterialList::FindOrNull(const std::string& guid) const
{
    const auto found =
        std::ranges::find(materials, guid, [](const auto& material) { return material->guid; });
    return found == materials.end() ? nullptr : *found;
}

MapEditorMaterial& MaterialList::FindOrCreate(const std::string& guid) const
{
    if (const Ref<MapEditorMaterial> found = FindOrNull(guid))
        return *found;
    // Having this list but no albedo, it shows missingAlbedoTexture. It goes into known alone,
    // where FindOrNull doesn't look, so asking again makes another.
    return *known.emplace_back(
        new MapEditorMaterial(const_cast<MaterialList&>(*this), "Missing material: " + guid));
}

MapEditorMaterial& MaterialList::CreateDefaultMaterial()
{
    MapEditorMaterial& material = *new MapEditorMaterial(*this);
    // Set before Add, which complains about a material without albedo. The fields will do instead
    // of the setters, as nobody listens to a new material yet.
    material.albedoAsset = AssetTable::FindTexture(defaultAlbedoTexture);
    material.normalAsset = AssetTable::FindTexture(defaultNormalTexture);
    Add(material);
    return material;
}
