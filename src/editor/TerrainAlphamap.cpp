/*
 * Keeps the material weights of a terrain in one array and passes changes on. SetAlpha is the way
 * in for weights: it checks the block, copies it, normalizes each place in it and writes the block
 * to the terrain. Layers have to be created before weights are set for them.
 */
#include "editor/TerrainAlphamap.h"

#include "engine/render/Terrain.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

// Members are initialized in the order the header declares them, so width must stay declared ahead
// of height and resolution, which are computed from it.
TerrainAlphamap::TerrainAlphamap(const Ref<Terrain>& terrain)
    : width(terrain->GetWeightSide()), height(width), resolution(width / static_cast<double>(terrain->size)),
      terrain(terrain)
{
    terrain->isFullyPainted = true;
}

void TerrainAlphamap::Check(int xBase, int yBase, int blockWidth, int blockHeight) const
{
    if (blockWidth < 0)
        throw std::invalid_argument("Region width must be larger than or equal to zero.");
    if (blockHeight < 0)
        throw std::invalid_argument("Region height must be larger than or equal to zero.");
    // Subtracting from width, rather than adding xBase and blockWidth, can't overflow, as xBase is
    // known to be within range by then. Even an empty block needs its corner inside the map.
    if (xBase < 0 || yBase < 0 || xBase >= width || yBase >= height || blockWidth > width - xBase ||
        blockHeight > height - yBase)
        throw std::invalid_argument("Trying to access data outside of alphamap.");
}

void TerrainAlphamap::AddLayer(MapEditorMaterial& material)
{
    // The layer keeps a pointer to this alphamap, which therefore must not move. Its index here
    // has to match the index of the look added to the terrain below.
    layers.push_back({this, material});
    std::vector<TerrainLayer> looks = terrain->layers;
    looks.push_back(material.GetSplatPrototype());
    terrain->SetLayers(looks);
}

void TerrainAlphamap::CreateEmptyLayer(MapEditorMaterial& material)
{
    AddLayer(material);
    // The index just past the last layer is the total size: 2 layers of 512 by 512 give 524288.
    // AddLayer must come first to be counted. Weights of older layers are cleared too.
    samples.assign(At(GetNumLayers(), 0, 0), 0);
}

void TerrainAlphamap::SetAlpha(int xBase, int yBase, int blockWidth, int blockHeight,
                               const std::vector<float>& alpha)
{
    Check(xBase, yBase, blockWidth, blockHeight);
    const std::size_t area = static_cast<std::size_t>(blockWidth) * blockHeight;
    // The layer count follows from the size of the data: 200 values for a block of 10 by 10 set
    // layers 0 and 1. An empty block gives 0 instead of a division by zero.
    const int count = area ? static_cast<int>(alpha.size() / area) : 0;
    if (count > GetNumLayers())
        throw std::invalid_argument("Trying to access a layer that does not exist.");
    auto from = alpha.begin();
    for (int layer = 0; layer < count; ++layer)
        for (int x = xBase; x < xBase + blockWidth; ++x, from += blockHeight)
            std::copy_n(from, blockHeight,
                        samples.begin() + static_cast<std::ptrdiff_t>(At(layer, x, yBase)));
    for (int x = xBase; x < xBase + blockWidth; ++x)
        for (int y = yBase; y < yBase + blockHeight; ++y)
            Normalize(x, y);
    WriteToTerrain(xBase, yBase, blockWidth, blockHeight);
}

void TerrainAlphamap::Normalize(int x, int y)
{
    constexpr float rounding = 1e-6f; // or what is loaded would differ from what was saved
    float sum = 0;
    for (int layer = 0; layer < GetNumLayers(); ++layer)
        sum += samples[At(layer, x, y)];
    // Weights 1 and 3 become 0.25 and 0.75. A place where all are 0 stays so, as there is nothing
    // to divide by.
    if (sum > 0 && std::abs(sum - 1) > rounding)
        for (int layer = 0; layer < GetNumLayers(); ++layer)
            samples[At(layer, x, y)] /= sum;
}

// Samples run along y first, but the terrain gets rows along x, so the block is transposed. All
// layers are written, because normalizing may have changed ones that SetAlpha got no data for.
void TerrainAlphamap::WriteToTerrain(int xBase, int yBase, int blockWidth, int blockHeight)
{
    std::vector<float> rows(static_cast<std::size_t>(blockWidth) * blockHeight);
    for (int layer = 0; layer < GetNumLayers(); ++layer)
    {
        auto row = rows.begin();
        for (int y = yBase; y < yBase + blockHeight; ++y)
            for (int x = xBase; x < xBase + blockWidth; ++x)
                *row++ = samples[At(layer, x, y)];
        terrain->SetWeights(layer, {xBase, yBase, blockWidth, blockHeight}, rows.data());
    }
}
