#pragma once

#include "engine/physics/BoxRay.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <vector>

/// All colliders but the hitboxes, found along a ray or within a box.
class ColliderTree
{
public:
    static void Put(Collider& collider); // anew after each move
    static void Remove(Collider& collider);
    static void NoteMove(Collider& collider) { moved.push_back(&collider); }
    static void Prepare(); // lets whoever has moved follow

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    static void EachAlong(const BoxRay& ray, const float& reach, const Visit& visit)
    {
        Walk(reach, visit, [&](const btDbvtVolume& box) {
            return ray.Enter(FromBullet(box.Mins()), FromBullet(box.Maxs()), reach);
        });
    }

    template <class Visit>
    static void EachWithin(const Bounds& bounds, const Visit& visit)
    {
        const btDbvtVolume wanted = ToVolume(bounds);
        Walk(0, visit, [&](const btDbvtVolume& box) { return Intersect(box, wanted) ? 0 : infinity; });
    }

private:
    struct Branch
    {
        const btDbvtNode* node;
        float distance;
    };

    static btDbvtVolume ToVolume(const Bounds& bounds)
    {
        return btDbvtVolume::FromCE(ToBullet(bounds.center), ToBullet(bounds.extents));
    }

    template <class Visit, class Measure>
    static void Walk(const float& reach, const Visit& visit, const Measure& measure)
    {
        static thread_local std::vector<Branch> waiting; // a visitor may ask questions of its own
        const std::size_t bottom = waiting.size();
        if (tree.m_root)
            waiting.push_back({tree.m_root, measure(tree.m_root->volume)});
        while (waiting.size() > bottom)
        {
            const auto [node, distance] = waiting.back();
            waiting.pop_back();
            if (distance > reach)
                continue;
            if (node->isleaf())
            {
                visit(*static_cast<Collider*>(node->data));
                continue;
            }
            const Branch a{node->childs[0], measure(node->childs[0]->volume)},
                b{node->childs[1], measure(node->childs[1]->volume)};
            waiting.push_back(a.distance <= b.distance ? b : a);
            waiting.push_back(a.distance <= b.distance ? a : b);
        }
    }

    static btDbvt tree;
    static inline std::vector<Collider*> moved;
};
