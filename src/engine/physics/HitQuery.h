#pragma once

#include "engine/physics/Collider.h"

#include <vector>

/// Finds the hitboxes along a line or near a place: those colliders that ride on animated bones and are never
/// simulated. Hitboxes below another one belong to the same body. One sphere a body sorts out all far ones,
/// and a body is measured again only when somebody asks after it has moved.
class HitQuery
{
public:
    static constexpr int layers = 1 << 8 | 1 << 16; // on foot, and seated

    static void Add(Collider& hitbox);
    static void Remove(Collider& hitbox);
    static void NoteMove(int body);
    static void Prepare(); // measures whoever has moved

    /// The visitor may shorten the reach. The girth is the radius around a moving probe.
    template <class Visit>
    static void EachAlong(const Ray& ray, float girth, const float& reach, const Visit& visit)
    {
        const Vector3 &from = ray.origin, &way = ray.direction;
        for (std::size_t first = 0; first < x.size(); first += block)
        {
            float gap[block],
                least = 1; // this loop has no branches, so that the compiler makes vectors of it
            for (std::size_t i = 0; i < block; ++i)
            {
                const float dx = x[first + i] - from.x, dy = y[first + i] - from.y,
                            dz = z[first + i] - from.z;
                float along = dx * way.x + dy * way.y + dz * way.z;
                along = along < 0 ? 0 : along > reach ? reach : along;
                const float ex = dx - way.x * along, ey = dy - way.y * along, ez = dz - way.z * along;
                const float size = radius[first + i] + girth;
                gap[i] = ex * ex + ey * ey + ez * ez - size * size;
                least = gap[i] < least ? gap[i] : least;
            }
            for (std::size_t i = 0; least <= 0 && i < block; ++i)
                if (gap[i] <= 0)
                    for (Collider* hitbox : bodies[first + i].hitboxes)
                        visit(*hitbox);
        }
    }

private:
    struct Body
    {
        std::uint64_t top = 0; // the id of the uppermost hitbox
        std::vector<Collider*> hitboxes;
        bool hasMoved = false;
    };

    static void Measure(int body);

    static constexpr std::size_t block = 16;
    static inline std::vector<float> x, y, z, radius; // a sphere for each body, in whole blocks
    static inline std::vector<Body> bodies;
    static inline std::vector<int> moved;
};
