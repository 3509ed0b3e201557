#pragma once

#include "engine/scene/Behaviour.h"
#include "maps/ground/MapEditorMaterial.h"

/// The materials of a map, in order.
class MaterialList : public Behaviour
{
public:
    static void Describe(Class<MaterialList>& type);

    void OnDestroy() override;

    void Clear() { materials.clear(); }
    void Add(MapEditorMaterial& material);
    void AddRange(const std::vector<Ref<MapEditorMaterial>>& added);
    void Remove(MapEditorMaterial& material); // whoever uses it shows the missing texture from now on

    bool Contains(const MapEditorMaterial& material) const;
    Ref<MapEditorMaterial> FindOrNull(const std::string& guid) const;
    MapEditorMaterial& FindOrCreate(const std::string& guid) const; // a stand-in that isn't in the list
    MapEditorMaterial& CreateDefaultMaterial();

    auto begin() const { return materials.begin(); }
    auto end() const { return materials.end(); }

    Ref<Texture> defaultAlbedoTexture, defaultNormalTexture, missingAlbedoTexture;

private:
    std::vector<Ref<MapEditorMaterial>> materials;
    mutable std::vector<Ref<MapEditorMaterial>> known; // they end with the list
};
