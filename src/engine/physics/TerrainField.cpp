#include "engine/physics/TerrainField.h"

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
