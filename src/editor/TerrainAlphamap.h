#pragma once

#include "editor/MapEditorMaterial.h"

#include <memory>

class PileTexturer;
class Terrain;

/// The editor's copy of how much of each material covers a terrain. All weights of a place add up to 1,
/// unless they are all 0. What is written here goes on to the terrain.
class TerrainAlphamap
{
public:
    struct Layer
    {
        TerrainAlphamap* alphamap;
        Ref<MapEditorMaterial> material;
    };

    explicit TerrainAlphamap(const Ref<Terrain>& terrain); // without layers

    void CreateEmptyLayer(MapEditorMaterial& material); // all weights become 0
    int GetNumLayers() const { return static_cast<int>(layers.size()); }

    /// Blocks hold one layer after the other, and [x][z] in each.
    void SetAlpha(int xBase, int yBase, int blockWidth, int blockHeight, const std::vector<float>& alpha);

    int width = 0, height = 0;
    double resolution = 0; // samples per metre
    std::vector<Layer> layers;
    std::vector<float> samples; // one layer after the other
    Ref<Terrain> terrain;

private:
    std::size_t At(int layer, int x, int y) const
    {
        return (static_cast<std::size_t>(layer) * width + x) * height + y;
    }
    void Check(int xBase, int yBase, int blockWidth, int blockHeight) const;
    void AddLayer(MapEditorMaterial& material);
    void Normalize(int x, int y);
    void WriteToTerrain(int xBase, int yBase, int blockWidth, int blockHeight);
};
