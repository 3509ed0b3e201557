#include "engine/physics/TerrainField.h"

#include "engine/physics/Bullet.h"

TerrainField::TerrainField(std::vector<float> grid, int side, float reach, float cell)
    : TerrainHeights{std::move(grid)},
      btHeightfieldTerrainShape(side, side, heights.data(), -reach, reach, 1, false), side(side),
      blocks((side + blockSize - 2) / blockSize), cell(cell), middle(static_cast<float>(side - 1) / 2),
      highest(static_cast<std::size_t>(blocks) * blocks, -INFINITY)
{
    setLocalScaling({cell, 1, cell});
    buildAccelerator(blockSize);
    for (int z = 0; z < side; ++z)
        for (int x = 0; x < side; ++x)
            for (const int row : {std::max(z - 1, 0) / blockSize, z / blockSize}) // corners belong to both
                for (const int column : {std::max(x - 1, 0) / blockSize, x / blockSize})
                    if (row < blocks && column < blocks)
                        highest[row * blocks + column] =
                            std::max(highest[row * blocks + column], heights[z * side + x] + slack);
}

/// Clockwise from above. Bullet's own way doesn't see beforehand which cells lie too low.
void TerrainField::processAllTriangles(btTriangleCallback* callback, const btVector3& low,
                                       const btVector3& high) const
{
    const auto findCell = [&](float place) {
        return static_cast<int>(
            std::fmax(0.0f, std::fmin(place / cell + middle, static_cast<float>(side - 2))));
    };
    const int lastX = findCell(high.x()), lastZ = findCell(high.z());
    for (int z = findCell(low.z()); z <= lastZ; ++z)
        for (int x = findCell(low.x()); x <= lastX; ++x)
        {
            const float* const row = &heights[z * side + x];
            if (std::max({row[0], row[1], row[side], row[side + 1]}) < low.y())
                continue; // but ground above a body pushes it out
            const btVector3 near = ToBullet(GetCorner(x, z)), right = ToBullet(GetCorner(x + 1, z)),
                            far = ToBullet(GetCorner(x, z + 1)), last = ToBullet(GetCorner(x + 1, z + 1));
            btVector3 first[] = {near, far, right}, second[] = {right, far, last};
            callback->processTriangle(first, x, z);
            callback->processTriangle(second, x, z);
        }
}
