/*
 * Builds the ground's grid for Bullet, together with the highest point of each block of cells, and
 * hands Bullet the triangles near a box. The blocks let EachAlong pass over whole squares that lie
 * below a ray.
 */
#include "engine/physics/TerrainField.h"

#include "engine/physics/Bullet.h"

// The heights are a base class named first, so they exist when Bullet's shape takes the pointer to
// them. They must not be resized later.
TerrainField::TerrainField(std::vector<float> grid, int side, float reach, float cell)
    : TerrainHeights{std::move(grid)},
      btHeightfieldTerrainShape(side, side, heights.data(), -reach, reach, 1, false), side(side), cell(cell),
      middle(static_cast<float>(side - 1) / 2), small(heights, side, 4), large(heights, side, 16)
{
    setLocalScaling({cell, 1, cell});
}

// The count is rounded up, so a last, partial block is kept: 10 heights make 9 cells, and (10 + 4
// - 2) / 4 gives 3 blocks of 4.
TerrainField::Blocks::Blocks(const std::vector<float>& heights, int side, int size)
    : size(size), count((side + size - 2) / size)
{
    for (int j = 0; j < count; ++j)
        for (int i = 0; i < count; ++i)
        {
            float top = -INFINITY;
            // The far border belongs to this block and the next, since cells share their corners.
            for (int z = j * size; z <= std::min(j * size + size, side - 1); ++z)
                for (int x = i * size; x <= std::min(i * size + size, side - 1); ++x)
                    top = std::max(top, heights[z * side + x]);
            highest.push_back(top + slack);
        }
}

/// Clockwise from above. Bullet's own way doesn't see beforehand which cells lie too low.
void TerrainField::processAllTriangles(btTriangleCallback* callback, const btVector3& low,
                                       const btVector3& high) const
{
    const auto findCell = [&](float place) {
        // Limited before the cast, since a float too large for an int has no defined result. With
        // side 5 and cells of 2, place 3 gives 3 / 2 + 2 = 3.5, so cell 3.
        return static_cast<int>(
            std::fmax(0.0f, std::fmin(place / cell + middle, static_cast<float>(side - 2))));
    };
    const int lastX = findCell(high.x()), lastZ = findCell(high.z());
    for (int z = findCell(low.z()); z <= lastZ; ++z)
        for (int x = findCell(low.x()); x <= lastX; ++x)
        {
            if (GetHighest(x, z) < low.y())
                continue; // but ground above a body pushes it out
            const btVector3 near = ToBullet(GetCorner(x, z)), right = ToBullet(GetCorner(x + 1, z)),
                            far = ToBullet(GetCorner(x, z + 1)), last = ToBullet(GetCorner(x + 1, z + 1));
            btVector3 first[] = {near, far, right}, second[] = {right, far, last};
            callback->processTriangle(first, x, z);
            callback->processTriangle(second, x, z);
        }
}
