#pragma once

#include "engine/navigation/BoxSettings.h"

#include <array>
#include <span>

/// The triangles of one square of a graph's volume, in the volume's frame.
struct Tile
{
    struct Triangle
    {
        std::array<int, 3> corners;
        std::array<int, 3> neighbours; // across the edge from each corner to the next, or one of these:
    };
    static constexpr int wall = -1;
    static constexpr int border = -10; // and the side: 0 left, 1 right, 2 near, 3 far

    std::vector<Vector3> vertices;
    std::vector<Triangle> triangles;
};

/// The squares that a volume is cut into.
struct TileGrid
{
    explicit TileGrid(const BoxSettings& settings); // throws when there is no sensible one

    int GetCount() const { return columns * rows; }
    float GetMargin(const BoxSettings& settings) const; // what a tile has to see of its neighbours, in metres

    int cells = 128; // along a tile's side
    int columns, rows;
    float tileSize;
    Vector3 origin; // the volume's lowest corner in its own frame
};

Tile BuildTile(const BoxSettings& settings, const TileGrid& grid, int index, const Surface& surface,
               std::span<const int> triangles);
