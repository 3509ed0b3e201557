/*
 * Saves 64 by 64 squares of a grid before a brush alters them, and swaps them back on undo. Keep
 * must run before each change. Undo and redo are the same exchange, as the squares hold whichever
 * state the grid does not.
 */
#include "editor/terrain/StrokeAction.h"

#include "maps/ground/TerrainRegion.h"

#include <algorithm>

namespace
{
constexpr int squareSide = 64; // places
}

template <class Visit>
void StrokeAction::EachColumn(const Corner& corner, const Visit& visit) const
{
    // Squares at the far edge are cut short: with a side of 129, the one at 128 is 1 wide.
    const auto [left, low] = corner;
    const std::size_t side = grid.side, layers = grid.values->size() / (side * side),
                      width = std::min(squareSide, grid.side - left),
                      depth = std::min(squareSide, grid.side - low);
    for (std::size_t layer = 0; layer < layers; ++layer)
        for (std::size_t x = left; x < left + width; ++x)
            visit(grid.values->data() + (layer * side + x) * side + low, depth);
}

void StrokeAction::Keep(const TerrainRegion& region)
{
    // A region from 70 to 130 touches the squares at 64 and 128.
    for (int x = region.xBase / squareSide; x * squareSide < region.xBase + region.width; ++x)
        for (int z = region.yBase / squareSide; z * squareSide < region.yBase + region.height; ++z)
        {
            const auto [square, isNew] = squares.try_emplace({x * squareSide, z * squareSide});
            // Only the first visit copies; a later one would store values already painted over.
            if (isNew)
                EachColumn(square->first, [&](const float* column, std::size_t depth) {
                    square->second.insert(square->second.end(), column, column + depth);
                });
        }
}

void StrokeAction::Exchange()
{
    for (auto& [corner, kept] : squares)
    {
        auto value = kept.begin();
        EachColumn(corner, [&](float* column, std::size_t depth) {
            value = std::swap_ranges(column, column + depth, value);
        });
        grid.write(corner.first, corner.second, std::min(squareSide, grid.side - corner.first),
                   std::min(squareSide, grid.side - corner.second));
    }
    grid.finish();
}

std::size_t StrokeAction::SizeInBytes() const
{
    std::size_t size = 128;
    for (const auto& [corner, kept] : squares)
        size += kept.size() * sizeof(float);
    return size;
}
