/*
 * Holds how strongly each layer covers each point of the ground, and keeps the terrain in step.
 * layers, terrain->layers and the blocks of samples share one order, so adding or removing a layer
 * has to change all three. Samples run by layer, then x, then y, while the terrain takes rows, so
 * reading and writing turn them round. Painting goes from Check through Copy and Normalize to
 * WriteToTerrain, and a State can bring back an earlier moment.
 */
#include "maps/ground/TerrainAlphamap.h"

#include "engine/render/Terrain.h"
#include "maps/construction/PileTexturer.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

TerrainAlphamap::TerrainAlphamap(const Ref<Terrain>& terrain)
    : width(terrain->GetWeightSide()), height(width), resolution(width / static_cast<double>(terrain->size)),
      terrain(terrain)
{
    terrain->isFullyPainted = true;
}

TerrainAlphamap::~TerrainAlphamap()
{
    // The listeners hold this, so they mustn't be called after it is gone. The terrain is the key
    // they were added under.
    for (const LayerRef& layer : layers)
        if (layer->material && terrain)
            layer->material->onTextureChanged.RemoveListeners(*terrain);
}

void TerrainAlphamap::Check(int xBase, int yBase, int blockWidth, int blockHeight) const
{
    if (blockWidth < 0)
        throw std::invalid_argument("Region width must be larger than or equal to zero.");
    if (blockHeight < 0)
        throw std::invalid_argument("Region height must be larger than or equal to zero.");
    // Subtracting instead of adding keeps huge blocks from overflowing. With a width of 1024 and
    // xBase 1000, 24 still fits. Even an empty block must start inside.
    if (xBase < 0 || yBase < 0 || xBase >= width || yBase >= height || blockWidth > width - xBase ||
        blockHeight > height - yBase)
        throw std::invalid_argument("Trying to access data outside of alphamap.");
}

void TerrainAlphamap::Check(int layer) const
{
    if (layer < 0 || layer >= GetNumLayers())
        throw std::invalid_argument("Trying to access a layer that does not exist.");
}

int TerrainAlphamap::FindIndex(const LayerRef& layer) const
{
    const auto found = std::ranges::find(layers, layer);
    return found == layers.end() ? -1 : static_cast<int>(found - layers.begin());
}

void TerrainAlphamap::Listen(const LayerRef& layer)
{
    layer->material->onTextureChanged.AddListener(*terrain, [this, layer] {
        // The index is looked up each time, since removals shift it. A removed layer's listener
        // stays but finds -1 and changes no look. If Revert brings the layer back, it works again.
        std::vector<TerrainLayer> looks = terrain->layers;
        if (const int index = FindIndex(layer); index >= 0)
            looks.at(index) = layer->material->GetSplatPrototype();
        terrain->SetLayers(looks);
    });
}

// Leaves samples alone, so callers must add the weights afterwards.
TerrainAlphamap::LayerRef TerrainAlphamap::AddLayer(MapEditorMaterial& material)
{
    const LayerRef layer = layers.emplace_back(std::make_shared<Layer>(Layer{material}));
    std::vector<TerrainLayer> looks = terrain->layers;
    looks.push_back(material.GetSplatPrototype());
    terrain->SetLayers(looks);
    Listen(layer);
    return layer;
}

TerrainAlphamap::LayerRef TerrainAlphamap::CreateLayer(MapEditorMaterial& material)
{
    // A trace that Normalize turns into 1 where nothing else lies, as with the first layer:
    // 0.000001 / 0.000001. Where the others add up to 1 it stays within the tolerance, and they
    // keep their weights.
    constexpr float hardlyAny = 0.000001f;
    const LayerRef layer = AddLayer(material);
    samples.resize(At(GetNumLayers(), 0, 0), hardlyAny);
    Normalize(0, 0, width, height);
    WriteToTerrain(0, 0, width, height);
    return layer;
}

void TerrainAlphamap::CreateEmptyLayers(const std::vector<Ref<MapEditorMaterial>>& materials)
{
    for (const Ref<MapEditorMaterial>& material : materials)
        AddLayer(*material);
    // Wipes the weights of older layers too. The terrain gets none of this until something is
    // written.
    samples.assign(At(GetNumLayers(), 0, 0), 0);
}

void TerrainAlphamap::RemoveLayer(const LayerRef& layer)
{
    const int index = FindIndex(layer);
    if (index < 0)
        return;
    layers.erase(layers.begin() + index);
    std::vector<TerrainLayer> looks = terrain->layers;
    looks.erase(looks.begin() + index);
    terrain->SetLayers(looks);
    // At(1, 0, 0) is the length of one layer's block. What remains is scaled up: 0.3 and 0.2
    // become 0.6 and 0.4, but points left with nothing stay at 0.
    const auto first = samples.begin() + static_cast<std::ptrdiff_t>(At(index, 0, 0));
    samples.erase(first, first + static_cast<std::ptrdiff_t>(At(1, 0, 0)));
    Normalize(0, 0, width, height);
    WriteToTerrain(0, 0, width, height);
}

void TerrainAlphamap::InitializeFromTerrain()
{
    layers.clear();
    for (const TerrainLayer& look : terrain->layers)
        Listen(layers.emplace_back(std::make_shared<Layer>(Layer{*new MapEditorMaterial(look)})));
    ReadFromTerrain();
}

std::vector<float> TerrainAlphamap::GetAlpha(int layer, int xBase, int yBase, int blockWidth,
                                             int blockHeight) const
{
    Check(xBase, yBase, blockWidth, blockHeight);
    Check(layer);
    std::vector<float> alpha;
    for (int x = xBase; x < xBase + blockWidth; ++x)
    {
        // The y of one x lie side by side, so alpha comes out column by column: in a block 3 high,
        // x 1 and y 0 is at 3.
        const float* const column = &samples[At(layer, x, yBase)];
        alpha.insert(alpha.end(), column, column + blockHeight);
    }
    return alpha;
}

void TerrainAlphamap::SetAlpha(int layer, int xBase, int yBase, int blockWidth, int blockHeight,
                               const std::vector<float>& alpha)
{
    Check(xBase, yBase, blockWidth, blockHeight);
    Check(layer);
    Copy(layer, xBase, yBase, blockWidth, blockHeight, alpha.data());
    // The other layers give way: 1 set beside a 0.5 makes 1.5, so they end as 0.667 and 0.333.
    Normalize(xBase, yBase, blockWidth, blockHeight);
    WriteToTerrain(xBase, yBase, blockWidth, blockHeight);
}

void TerrainAlphamap::SetAlpha(int xBase, int yBase, int blockWidth, int blockHeight,
                               const std::vector<float>& alpha)
{
    Check(xBase, yBase, blockWidth, blockHeight);
    const std::size_t area = static_cast<std::size_t>(blockWidth) * blockHeight;
    // The length tells how many layers there are: 40 values for 16 points make 2, and the 8 left
    // over are ignored. An empty block makes 0 instead of dividing by zero.
    const int count = area ? static_cast<int>(alpha.size() / area) : 0;
    if (count > 0)
        Check(count - 1);
    for (int layer = 0; layer < count; ++layer)
        Copy(layer, xBase, yBase, blockWidth, blockHeight, alpha.data() + layer * area);
    Normalize(xBase, yBase, blockWidth, blockHeight);
    WriteToTerrain(xBase, yBase, blockWidth, blockHeight);
}

void TerrainAlphamap::Copy(int layer, int xBase, int yBase, int blockWidth, int blockHeight,
                           const float* alpha)
{
    for (int x = xBase; x < xBase + blockWidth; ++x, alpha += blockHeight)
        std::copy_n(alpha, blockHeight, &samples[At(layer, x, yBase)]);
}

/// What adds up already stays as it is, or a map would change a little whenever it is opened and saved.
void TerrainAlphamap::Normalize(int xBase, int yBase, int blockWidth, int blockHeight)
{
    constexpr float rounding = 1e-6f;
    std::vector<float> sums(blockHeight);
    for (int x = xBase; x < xBase + blockWidth; ++x)
    {
        std::ranges::fill(sums, 0.0f);
        for (int layer = 0; layer < GetNumLayers(); ++layer)
            for (int y = 0; y < blockHeight; ++y)
                sums[y] += samples[At(layer, x, yBase + y)];
        for (int y = 0; y < blockHeight; ++y)
            if (sums[y] > 0 && std::abs(sums[y] - 1) > rounding)
                for (int layer = 0; layer < GetNumLayers(); ++layer)
                    samples[At(layer, x, yBase + y)] /= sums[y];
    }
}

void TerrainAlphamap::ReadFromTerrain()
{
    samples.assign(At(GetNumLayers(), 0, 0), 0);
    std::vector<float> rows(static_cast<std::size_t>(width) * height);
    for (int layer = 0; layer < GetNumLayers(); ++layer)
    {
        terrain->GetWeights(layer, {0, 0, width, height}, rows.data());
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                samples[At(layer, x, y)] = rows[static_cast<std::size_t>(y) * width + x];
    }
    // Evens out the samples alone. The terrain keeps its own weights until the next write.
    Normalize(0, 0, width, height);
}

void TerrainAlphamap::WriteToTerrain(int xBase, int yBase, int blockWidth, int blockHeight)
{
    std::vector<float> rows(static_cast<std::size_t>(blockWidth) * blockHeight);
    // All layers are written, even after an edit of one, because Normalize may have changed the
    // others.
    for (int layer = 0; layer < GetNumLayers(); ++layer)
    {
        for (int x = 0; x < blockWidth; ++x)
            for (int y = 0; y < blockHeight; ++y)
                rows[static_cast<std::size_t>(y) * blockWidth + x] = samples[At(layer, xBase + x, yBase + y)];
        terrain->SetWeights(layer, {xBase, yBase, blockWidth, blockHeight}, rows.data());
    }
}

void TerrainAlphamap::ApplyPileTexturer(PileTexturer& pileTexturer)
{
    pileTexturer.ApplyTexture();
    // The texturer paints the terrain itself, which leaves samples out of date.
    ReadFromTerrain();
}

TerrainAlphamap::State TerrainAlphamap::GetState() const
{
    // Shares the layers but copies looks and weights. It points to this alphamap, which must still
    // exist when Revert is called.
    return {const_cast<TerrainAlphamap*>(this), layers, terrain->layers, samples};
}

/// A layer that is still there keeps its looks: its material may have changed since.
void TerrainAlphamap::State::Revert() const
{
    std::vector<TerrainLayer> present = looks;
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (const int index = alphamap->FindIndex(layers[i]); index >= 0)
            present[i] = alphamap->terrain->layers.at(index);
    // Replaced only now, because FindIndex above had to search the present layers.
    alphamap->layers = layers;
    alphamap->samples = samples;
    alphamap->terrain->SetLayers(present);
    alphamap->WriteToTerrain(0, 0, alphamap->width, alphamap->height);
}
