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
        const Track track{ray.origin.x / cell + middle, ray.origin.z / cell + middle, ray.direction.x / cell,
                          ray.direction.z / cell};
        const auto getLowest = [&](float a, float b) {
            return ray.origin.y + std::min(ray.direction.y * a, ray.direction.y * b);
        };
        track.March(blockSize, blocks, from, to, [&](int x, int z, float enter, float leave) {
            if (getLowest(enter, leave) > highest[z * blocks + x])
                return;
            track.March(1, side - 1, enter, std::min(leave, to), [&](int i, int j, float a, float b) {
                const Vector3 near = GetCorner(i, j), right = GetCorner(i + 1, j), far = GetCorner(i, j + 1),
                              last = GetCorner(i + 1, j + 1);
                if (getLowest(a, b) > std::max({near.y, right.y, far.y, last.y}) + slack)
                    return;
                visit(near, far, right);
                visit(right, far, last);
            });
        });
    }

private:
    static constexpr int blockSize = 16;   // cells
    static constexpr float slack = 0.001f; // metres

    /// A ray seen from above, in cells.
    struct Track
    {
        /// Visits the squares of a grid that lie below it, and says where it enters and leaves each.
        template <class Visit>
        void March(int size, int count, float from, const float& to, const Visit& visit) const
        {
            const auto width = static_cast<float>(size);
            const auto find = [&](float start, float way) {
                return std::clamp(static_cast<int>(std::floor((start + way * from) / width)), 0, count - 1);
            };
            const auto getBorder = [&](int square, float start, float way) {
                return way == 0 ? INFINITY : (static_cast<float>(square + (way > 0)) * width - start) / way;
            };
            int i = find(x, wayX), j = find(z, wayZ);
            for (float enter = from; enter <= to && i >= 0 && j >= 0 && i < count && j < count;)
            {
                const float nextX = getBorder(i, x, wayX), nextZ = getBorder(j, z, wayZ),
                            leave = std::min(nextX, nextZ);
                visit(i, j, enter, std::min(leave, to));
                if (nextX <= nextZ)
                    i += wayX > 0 ? 1 : -1;
                else
                    j += wayZ > 0 ? 1 : -1;
                enter = std::max(enter, leave);
            }
        }

        float x, z, wayX, wayZ;
    };

    Vector3 GetCorner(int i, int j) const
    {
        return {(static_cast<float>(i) - middle) * cell, heights[j * side + i],
                (static_cast<float>(j) - middle) * cell};
    }

    int side, blocks;
    float cell, middle;         // metres, cells
    std::vector<float> highest; // of each block
};
