#pragma once

#include "engine/math/Ray.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>

#include <algorithm>
#include <cmath>
#include <vector>

/// Memory that is there before the shape that reads it.
struct TerrainHeights
{
    std::vector<float> heights; // row after row along x
};

/// The ground around the middle of a square, as Bullet knows it. Rays are led over it by ourselves: they pass
/// above most of it, block by block.
class TerrainField final : private TerrainHeights, public btHeightfieldTerrainShape
{
public:
    TerrainField(std::vector<float> grid, int side, float reach, float cell);

    void processAllTriangles(btTriangleCallback* callback, const btVector3& low,
                             const btVector3& high) const override;

    /// Visits the triangles below a stretch of a ray, clockwise from above, the nearest first. The visitor
    /// may shorten the stretch.
    template <class Visit>
    void EachAlong(const Ray& ray, float from, const float& to, const Visit& visit) const
    {
        const Track track(ray.origin.x / cell + middle, ray.origin.z / cell + middle, ray.direction.x / cell,
                          ray.direction.z / cell);
        const auto getLowest = [&](float a, float b) {
            return ray.origin.y + std::min(ray.direction.y * a, ray.direction.y * b);
        };
        const auto visitCell = [&](int i, int j, float enter, float leave) {
            if (getLowest(enter, leave) > GetHighest(i, j) + slack)
                return;
            const Vector3 near = GetCorner(i, j), right = GetCorner(i + 1, j), far = GetCorner(i, j + 1),
                          last = GetCorner(i + 1, j + 1);
            visit(near, far, right);
            visit(right, far, last);
        };
        const auto isAbove = [&](const Blocks& blocks, int x, int z, float enter, float leave) {
            return getLowest(enter, leave) > blocks.highest[z * blocks.count + x];
        };
        track.March(large.size, large.count, from, to, [&](int x, int z, float enter, float leave) {
            if (isAbove(large, x, z, enter, leave))
                return;
            track.March(small.size, small.count, enter, leave, [&](int i, int j, float a, float b) {
                if (!isAbove(small, i, j, a, b))
                    track.March(1, side - 1, a, std::min(b, to), visitCell);
            });
        });
    }

private:
    static constexpr float slack = 0.001f; // metres

    /// How high the ground gets in squares of several cells.
    struct Blocks
    {
        Blocks(const std::vector<float>& heights, int side, int size);
        int size, count; // cells, squares a side
        std::vector<float> highest;
    };

    /// A ray seen from above, in cells.
    struct Track
    {
        Track(float x, float z, float wayX, float wayZ)
            : x(x), z(z), wayX(wayX), wayZ(wayZ), perCellX(1 / wayX), perCellZ(1 / wayZ)
        {
        }

        /// Visits the squares of a grid that lie below it, and says where it enters and leaves each.
        template <class Visit>
        void March(int size, int count, float from, const float& to, const Visit& visit) const
        {
            const auto width = static_cast<float>(size);
            const auto find = [&](float start, float way) {
                return std::clamp(static_cast<int>(std::floor((start + way * from) / width)), 0, count - 1);
            };
            const auto getBorder = [&](int square, float start, float way, float perCell) {
                return way == 0 ? INFINITY
                                : (static_cast<float>(square + (way > 0)) * width - start) * perCell;
            };
            int i = find(x, wayX), j = find(z, wayZ);
            float nextX = getBorder(i, x, wayX, perCellX), nextZ = getBorder(j, z, wayZ, perCellZ);
            for (float enter = from; enter <= to && i >= 0 && j >= 0 && i < count && j < count;)
            {
                const float leave = std::min(nextX, nextZ);
                visit(i, j, enter, std::min(leave, to));
                if (nextX <= nextZ)
                    nextX = getBorder(i += wayX > 0 ? 1 : -1, x, wayX, perCellX);
                else
                    nextZ = getBorder(j += wayZ > 0 ? 1 : -1, z, wayZ, perCellZ);
                enter = std::max(enter, leave);
            }
        }

        float x, z, wayX, wayZ, perCellX, perCellZ;
    };

    Vector3 GetCorner(int i, int j) const
    {
        return {(static_cast<float>(i) - middle) * cell, heights[j * side + i],
                (static_cast<float>(j) - middle) * cell};
    }

    float GetHighest(int i, int j) const // of the cell's corners
    {
        const float* const row = &heights[j * side + i];
        return std::max(std::max(row[0], row[1]), std::max(row[side], row[side + 1]));
    }

    int side;
    float cell, middle; // metres, cells
    Blocks small, large;
};
