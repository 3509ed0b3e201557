#pragma once

#include "engine/physics/Collider.h"

#include <vector>

/// Finds the hitboxes along a line or near a place: those colliders that ride on animated bones and are never
/// simulated. Hitboxes below another one belong to the same body. A sphere around all that a body can reach
/// sorts out the far ones; only of near ones it matters where the hitboxes are.
class HitQuery
{
public:
    static constexpr LayerMask layers = Layer::Hitbox | Layer::SeatedHitbox;

    static void Add(Collider& hitbox);
    static void Remove(Collider& hitbox);
    static void NoteMove(int body);
    static void Follow();        // whoever has moved
    static void Place(int body); // puts its hitboxes where its bones are
    static void Prepare();       // both, for everybody

    /// The visitor may shorten the reach. The girth is the radius around a moving probe.
    template <class Visit>
    static void EachAlong(const Ray& ray, float girth, const float& reach, const Visit& visit)
    {
        const Vector3 &from = ray.origin, &way = ray.direction;
        for (std::size_t first = 0; first < x.size(); first += block)
        {
            float gap[block], least = 1;
            // Without branches, so that the compiler makes vectors of it.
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
                {
                    Place(static_cast<int>(first + i));
                    for (Collider* hitbox : bodies[first + i].hitboxes)
                        visit(*hitbox);
                }
        }
    }

private:
    struct Body
    {
        Ref<Transform> top; // where the uppermost hitbox is
        std::vector<Collider*> hitboxes;
        bool hasMoved = false, isMeasured = false, isPlaced = false;
    };

    static bool IsTorn(const Body& body);
    static void Measure(int body);

    static constexpr std::size_t block = 16;
    static inline std::vector<float> x, y, z, radius; // a sphere for each body, in whole blocks
    static inline std::vector<Body> bodies;
    static inline std::vector<int> moved;
};
