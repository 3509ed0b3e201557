/*
 * Cuts the block under a brush out of a heightmap or alphamap, lets a modifier change the copied
 * values, and puts them back. A region is made for one stroke step: its constructor clips the
 * brush to the grid and copies the values, ForEach or ForEachWithMean changes them, and nothing
 * reaches the grid before Apply. Apply writes the whole block, so it also overwrites what others
 * changed there since the copy was made. Regions point to their map without owning it, so the map
 * has to outlive them.
 */
#include "maps/ground/TerrainRegion.h"

#include "engine/math/Maths.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

TerrainRegion::TerrainRegion(int side)
    : size(side), xCenter(side / 2), yCenter(side / 2), width(side), height(side)
{
}

// size is declared before the centers, so it is already set when they are halved.
TerrainRegion::TerrainRegion(int side, double resolution, const Terrain& terrain, float brushSize,
                             const Vector3& brushPosition)
    : size(RoundToInt(static_cast<float>(brushSize * resolution))), xCenter(size / 2), yCenter(size / 2)
{
    const Vector3 middle = terrain.GetTransform().GetPosition();
    // Positions count from the terrain's middle, hence the half size added. The center is an index
    // into the block and moves along when the low side is cut off: a brush of 10 samples over
    // sample 3 starts at 3 - 5 = -2, so base becomes 0, extent 8 and center 5 - 2 = 3, still the
    // sample under the brush.
    const auto clip = [&](float place, int& base, int& extent, int& center) {
        base = static_cast<int>(std::floor((place + terrain.size / 2) * resolution)) - size / 2;
        extent = size;
        if (base < 0)
        {
            center += base;
            extent = std::max(0, base + size);
            base = 0;
        }
        extent = std::min(extent, side - base);
    };
    clip(brushPosition.x - middle.x, xBase, width, xCenter);
    clip(brushPosition.z - middle.z, yBase, height, yCenter);
}

void TerrainRegion::ForEach(const std::function<float(float value, int x, int y)>& modifier)
{
    auto value = values.begin();
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y, ++value)
            *value = modifier(*value, x, y);
}

namespace
{
/// How often a place counts in the box around it: those at the edge stand in for what lies beyond.
int CountInBox(int place, int length, int count)
{
    // With a count of 5, the first place counts 3 times in its own box: once for itself and twice
    // for the two places before it. The last place also counts 3 times, and one in between only
    // once.
    const int before = place == 0 ? count / 2 : 0, after = place == length - 1 ? count - count / 2 - 1 : 0;
    return before + 1 + after;
}
} // namespace

/// The sum of the box goes along, so that large brushes take no longer for each value than small ones.
void TerrainRegion::ForEachWithMean(
    int count, const std::function<float(float value, float mean, int x, int y)>& modifier)
{
    // Without values there is no edge to clamp to, and GetValue would have nothing to return.
    if (values.empty())
        return;
    // A box of 1 is the value itself; 0 would divide by zero below.
    count = std::max(count, 1);
    const int first = -(count / 2), next = first + count; // of a box, and behind it
    std::vector<double> sums(height);                     // of the box's part in each line
    const auto getSum = [&](int y) -> double { return sums[std::clamp(y, 0, height - 1)]; };
    for (int y = 0; y < height; ++y)
        for (int x = first; x < next; ++x)
            sums[y] += GetValue(x, y);
    for (int x = 0; x < width; ++x)
    {
        double box = 0;
        for (int y = first; y < next; ++y)
            box += getSum(y);
        for (int y = 0; y < height; ++y)
        {
            float& value = values[static_cast<std::size_t>(x) * height + y];
            const float old = value;
            value = modifier(old, static_cast<float>(box / count / count), x, y);
            const double change = (static_cast<double>(value) - old) * CountInBox(x, width, count);
            // This has to come before the box moves on: near the edge, the line that drops out can
            // be y itself, and must be taken away with its new value.
            sums[y] += change;
            box += change * CountInBox(y, height, count) + getSum(y + next) - getSum(y + first);
        }
        // Shifts every line's sum to the box of the next column. The value that leaves is read as
        // it is now, which fits because its change was added to the sum above.
        for (int y = 0; y < height; ++y)
            sums[y] += static_cast<double>(GetValue(x + next, y)) - GetValue(x + first, y);
    }
}

float TerrainRegion::GetValue(int x, int y) const
{
    return values.at(static_cast<std::size_t>(std::clamp(x, 0, width - 1)) * height +
                     std::clamp(y, 0, height - 1));
}

float TerrainRegion::DistanceFalloff(int x, int y) const
{
    const float away = std::hypot(static_cast<float>(x - xCenter), static_cast<float>(y - yCenter));
    // With a size of 11 the center is 5, so the sample at 0 is 5 away and gives 1 - 10 / 10 = 0.
    // Corners lie farther out and would be negative without the clamp.
    return Clamp01(1 - 2 * away / static_cast<float>(size - 1));
}

HeightmapRegion::HeightmapRegion(TerrainHeightmap& heightmap)
    : TerrainRegion(heightmap.width), heightmap(&heightmap)
{
    values = heightmap.heightmap;
}

HeightmapRegion::HeightmapRegion(TerrainHeightmap& heightmap, float brushSize, const Vector3& brushPosition)
    : TerrainRegion(heightmap.width, heightmap.resolution, *heightmap.terrain, brushSize, brushPosition),
      heightmap(&heightmap)
{
    values = heightmap.GetHeights(xBase, yBase, width, height);
}

void HeightmapRegion::Apply() const
{
    heightmap->SetHeights(xBase, yBase, width, height, values);
}

AlphamapRegion::AlphamapRegion(TerrainAlphamap& alphamap, const TerrainAlphamap::LayerRef& layer)
    : TerrainRegion(alphamap.width), alphamap(&alphamap), layer(layer)
{
    values = alphamap.GetAlpha(alphamap.FindIndex(layer), 0, 0, width, height);
}

AlphamapRegion::AlphamapRegion(TerrainAlphamap& alphamap, const TerrainAlphamap::LayerRef& layer,
                               float brushSize, const Vector3& brushPosition)
    : TerrainRegion(alphamap.width, alphamap.resolution, *alphamap.terrain, brushSize, brushPosition),
      alphamap(&alphamap), layer(layer)
{
    values = alphamap.GetAlpha(alphamap.FindIndex(layer), xBase, yBase, width, height);
}

void AlphamapRegion::Apply() const
{
    // The index is looked up anew, since removing another layer can have moved this one.
    alphamap->SetAlpha(alphamap->FindIndex(layer), xBase, yBase, width, height, values);
}
