#pragma once

#include "maps/ground/MapEditorMaterial.h"

#include <memory>

class PileTexturer;
class Terrain;
struct TerrainLayer;

/// The editor's copy of how much of each material covers a terrain. All weights of a place add up to 1,
/// unless they are all 0. What is written here goes on to the terrain.
class TerrainAlphamap
{
public:
    struct Layer
    {
        const std::string& GetName() const { return material->name; }

        Ref<MapEditorMaterial> material;
    };
    using LayerRef = std::shared_ptr<Layer>;

    /// How everything was, for undo.
    struct State
    {
        void Revert() const;

        TerrainAlphamap* alphamap;
        std::vector<LayerRef> layers;
        std::vector<TerrainLayer> looks;
        std::vector<float> samples;
    };

    explicit TerrainAlphamap(const Ref<Terrain>& terrain); // without layers
    ~TerrainAlphamap();
    TerrainAlphamap(const TerrainAlphamap&) = delete;

    void InitializeFromTerrain();                      // takes over the layers that it has
    LayerRef CreateLayer(MapEditorMaterial& material); // covers only what was bare
    void CreateEmptyLayers(const std::vector<Ref<MapEditorMaterial>>& materials); // all weights become 0
    void RemoveLayer(const LayerRef& layer);
    const LayerRef& GetLayer(int index) const { return layers.at(index); }
    const std::vector<LayerRef>& GetLayers() const { return layers; }
    int FindIndex(const LayerRef& layer) const; // -1: it isn't one of these
    int GetNumLayers() const { return static_cast<int>(layers.size()); }

    /// Blocks hold one layer after the other, and [x][z] in each.
    std::vector<float> GetAlpha(int layer, int xBase, int yBase, int blockWidth, int blockHeight) const;
    void SetAlpha(int layer, int xBase, int yBase, int blockWidth, int blockHeight,
                  const std::vector<float>& alpha);
    void SetAlpha(int xBase, int yBase, int blockWidth, int blockHeight, const std::vector<float>& alpha);
    void ApplyPileTexturer(PileTexturer& pileTexturer);
    void WriteToTerrain(int xBase, int yBase, int blockWidth, int blockHeight);
    State GetState() const;

    int width = 0, height = 0;
    double resolution = 0;      // samples per metre
    std::vector<float> samples; // one layer after the other
    Ref<Terrain> terrain;

private:
    std::size_t At(int layer, int x, int y) const
    {
        return (static_cast<std::size_t>(layer) * width + x) * height + y;
    }
    void Check(int xBase, int yBase, int blockWidth, int blockHeight) const;
    void Check(int layer) const;
    LayerRef AddLayer(MapEditorMaterial& material);
    void Listen(const LayerRef& layer);
    void Copy(int layer, int xBase, int yBase, int blockWidth, int blockHeight, const float* alpha);
    void Normalize(int xBase, int yBase, int blockWidth, int blockHeight);
    void ReadFromTerrain();

    std::vector<LayerRef> layers;
};
