#pragma once

#include "engine/physics/BoxTree.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <bit>

/// All colliders but the hitboxes, found along a ray or within a box. Most of them never move: they stand in
/// a tree of their own, which is quicker to search and made anew now and then. For the others each layer has
/// a tree, so that looks pass over vehicles and their seats.
class ColliderTree
{
public:
    static void Put(Collider& collider); // anew after each move
    static void Remove(Collider& collider);
    static void NoteMove(Collider& collider) { moved.push_back(&collider); }
    static void Prepare(); // lets whoever has moved follow

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    static void EachAlong(const BoxRay& ray, const float& reach, LayerMask mask, const Visit& visit)
    {
        still.EachAlong(ray, reach, [&](int place) { VisitStill(place, visit); });
        for (unsigned left = mask.GetBits(); left; left &= left - 1)
            if (const btDbvtNode* const root = trees[std::countr_zero(left)].m_root)
                Walk(*root, reach, visit, [&](const btDbvtVolume& box) {
                    return ray.Enter(FromBullet(box.Mins()), FromBullet(box.Maxs()), reach);
                });
    }

private:
    struct Branch
    {
        const btDbvtNode* node;
        float distance;
    };

    static void Settle();

    template <class Visit>
    static void VisitStill(int place, const Visit& visit)
    {
        if (Collider* const collider = settled[place])
            visit(*collider);
    }

    template <class Visit, class Measure>
    static void Walk(const btDbvtNode& root, const float& reach, const Visit& visit, const Measure& measure)
    {
        static thread_local std::vector<Branch> waiting; // a visitor may ask questions of its own
        const std::size_t bottom = waiting.size();
        waiting.push_back({&root, measure(root.volume)});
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

    static btDbvt& FindTree(const Collider& collider)
    {
        return trees[std::countr_zero(collider.layers.GetBits())];
    }

    static btDbvt trees[32];                      // of those that came or moved lately, by layer
    static inline BoxTree still;                  // of the others,
    static inline std::vector<Collider*> settled; // in its order; none: it has gone
    static inline std::size_t changes = 0;        // since that was made
    static inline std::vector<Collider*> moved;
};
