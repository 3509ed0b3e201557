#pragma once

#include "engine/navigation/Tile.h"

#include <memory>

struct rcCompactHeightfield;

/// What can be walked on in one tile. Places count cells from the tile's corner, heights metres.
class TileFloor
{
public:
    TileFloor(const BoxSettings& settings, const TileGrid& grid, int index, const Surface& surface,
              std::span<const int> triangles);
    ~TileFloor();

    /// Outlines filled with triangles, which know nothing yet of the ground inside them.
    struct Outline
    {
        std::vector<Vector3> vertices;
        std::vector<std::array<int, 3>> triangles;
    };
    Outline Triangulate() const;

    float GetHeight(const Vector3& point) const; // of the floor closest to it, straight above or below
    const Vector3& GetCorner() const { return corner; }

private:
    void Voxelise(const Surface& surface, std::span<const int> triangles);
    void Block();

    const BoxSettings& settings;
    int cells, margin;   // along the side, and beyond each side
    Vector3 corner, low; // of the tile itself, and with its margin
    std::unique_ptr<rcCompactHeightfield, void (*)(rcCompactHeightfield*)> floor;
};
