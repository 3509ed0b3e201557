/*
 * Keeps the editor's copy of the heights in step with the terrain and converts between their two
 * forms. The terrain takes rows, with x running fastest, and heights up to heightRange; the copy
 * has columns, with z running fastest, and shares of that range. The constructor reads everything
 * once. After that SetHeights changes the copy first and then sends the same block on, while a
 * change made directly to the terrain needs ReadFromTerrain before the copy knows of it.
 */
#include "maps/ground/TerrainHeightmap.h"

#include "engine/math/Maths.h"
#include "engine/render/Terrain.h"

#include <algorithm>
#include <stdexcept>

// The initializers build on each other, so width, height and resolution have to stay declared in
// this order, before heightmap.
TerrainHeightmap::TerrainHeightmap(const Ref<Terrain>& terrain)
    : width(terrain->GetSide()), height(width), resolution(width / static_cast<double>(terrain->size)),
      heightmap(static_cast<std::size_t>(width) * height), terrain(terrain)
{
    ReadFromTerrain(0, 0, width, height);
}

void TerrainHeightmap::Check(int xBase, int yBase, int blockWidth, int blockHeight) const
{
    if (blockWidth < 0)
        throw std::invalid_argument("Region width must be larger than or equal to zero.");
    if (blockHeight < 0)
        throw std::invalid_argument("Region height must be larger than or equal to zero.");
    // The extents are compared with what is left behind the base, because xBase + blockWidth could
    // overflow. A base equal to width is refused even for an empty block.
    if (xBase < 0 || yBase < 0 || xBase >= width || yBase >= height || blockWidth > width - xBase ||
        blockHeight > height - yBase)
        throw std::out_of_range("Trying to access data outside of heightmap.");
}

std::vector<float> TerrainHeightmap::GetHeights(int xBase, int yBase, int blockWidth, int blockHeight) const
{
    Check(xBase, yBase, blockWidth, blockHeight);
    std::vector<float> heights;
    heights.reserve(static_cast<std::size_t>(blockWidth) * blockHeight);
    for (int x = xBase; x < xBase + blockWidth; ++x)
    {
        const auto column = heightmap.begin() + static_cast<std::ptrdiff_t>(x) * height + yBase;
        heights.insert(heights.end(), column, column + blockHeight);
    }
    return heights;
}

void TerrainHeightmap::SetHeights(int xBase, int yBase, int blockWidth, int blockHeight,
                                  const std::vector<float>& heights)
{
    // heights needs blockWidth * blockHeight values in the order that GetHeights returns them;
    // only the block's place is checked.
    Check(xBase, yBase, blockWidth, blockHeight);
    for (int x = 0; x < blockWidth; ++x)
        std::copy_n(heights.begin() + static_cast<std::ptrdiff_t>(x) * blockHeight, blockHeight,
                    heightmap.begin() + static_cast<std::ptrdiff_t>(xBase + x) * height + yBase);
    WriteToTerrain(xBase, yBase, blockWidth, blockHeight);
}

void TerrainHeightmap::ReadFromTerrain(int xBase, int yBase, int blockWidth, int blockHeight)
{
    Check(xBase, yBase, blockWidth, blockHeight);
    std::vector<float> rows(static_cast<std::size_t>(blockWidth) * blockHeight);
    terrain->GetHeights({xBase, yBase, blockWidth, blockHeight}, rows.data());
    const float* row = rows.data();
    for (int y = yBase; y < yBase + blockHeight; ++y)
        for (int x = xBase; x < xBase + blockWidth; ++x)
            heightmap[static_cast<std::size_t>(x) * height + y] = *row++ / terrain->heightRange;
}

void TerrainHeightmap::WriteToTerrain(int xBase, int yBase, int blockWidth, int blockHeight)
{
    Check(xBase, yBase, blockWidth, blockHeight);
    std::vector<float> rows;
    rows.reserve(static_cast<std::size_t>(blockWidth) * blockHeight);
    // Only what goes to the terrain is clamped: with a heightRange of 300, a share of 1.2 arrives
    // as 300, but stays 1.2 in the copy until that place is read back.
    for (int y = yBase; y < yBase + blockHeight; ++y)
        for (int x = xBase; x < xBase + blockWidth; ++x)
            rows.push_back(Clamp01(heightmap[static_cast<std::size_t>(x) * height + y]) *
                           terrain->heightRange);
    terrain->SetHeights({xBase, yBase, blockWidth, blockHeight}, rows.data());
}

float TerrainHeightmap::FindMaximumValue() const
{
    return std::max(0.0f, std::ranges::max(heightmap));
}
