/*
 * Keeps colliders findable in one of two places: a Bullet tree for their layer, or the shared tree
 * still, which is built in one go. A collider holds either a leaf in the first or a place in
 * settled for the second. Put moves it out of the second, Settle moves those without a body back,
 * and Prepare decides when that is worth it.
 */
#include "engine/physics/ColliderTree.h"

#include <utility>

btDbvt ColliderTree::trees[32];

// While the collider has a leaf, its layers must stay as they were, since FindTree picks the tree
// by their lowest set bit.
void ColliderTree::Put(Collider& collider)
{
    constexpr float room = 0.3f; // metres, so that small moves cost nothing
    const Bounds bounds = collider.Measure();
    btDbvtVolume volume = btDbvtVolume::FromCE(ToBullet(bounds.center), ToBullet(bounds.extents));
    if (collider.leaf)
        FindTree(collider).update(collider.leaf, volume, room);
    else
    {
        Remove(collider);
        collider.leaf = FindTree(collider).insert(volume, &collider);
        ++changes;
    }
}

void ColliderTree::Remove(Collider& collider)
{
    if (collider.leaf)
        FindTree(collider).remove(std::exchange(collider.leaf, nullptr));
    if (collider.place >= 0)
    {
        // Emptied, not erased, because the numbers in still index this list.
        settled[std::exchange(collider.place, -1)] = nullptr;
        ++changes;
    }
    if (collider.hasMoved)
        std::erase(moved, &collider);
}

/// The last one before other threads ask leaves nothing to do.
void ColliderTree::Prepare()
{
    if (!moved.empty())
    {
        static std::vector<Collider*> batch;
        // Swapped out first, so that changes to moved during Follow can't upset the loop.
        batch.swap(moved);
        for (Collider* collider : batch)
            collider->Follow();
        batch.clear();
    }
    // With 1000 places, the 601st change rebuilds.
    if (changes > 100 + settled.size() / 2)
        Settle();
}

/// Whatever belongs to a body is going to move.
void ColliderTree::Settle()
{
    std::erase(settled, nullptr);
    btAlignedObjectArray<const btDbvtNode*> leaves;
    // Gathered beforehand, as removing leaves reshapes the trees.
    for (const btDbvt& tree : trees)
        if (tree.m_root)
            btDbvt::extractLeaves(tree.m_root, leaves);
    for (int i = 0; i < leaves.size(); ++i)
        if (Collider* const collider = static_cast<Collider*>(leaves[i]->data); !collider->body)
        {
            FindTree(*collider).remove(std::exchange(collider->leaf, nullptr));
            settled.push_back(collider);
        }
    std::vector<BoxTree::Box> boxes;
    for (const Collider* collider : settled)
    {
        const Bounds bounds = collider->Measure();
        boxes.push_back({bounds.GetMin(), bounds.GetMax()});
    }
    still = {boxes, 1};
    const std::vector<Collider*> unsorted = std::exchange(settled, {});
    // If the order is 2, 0, 1, unsorted[2] gets place 0.
    for (const int number : still.GetOrder())
    {
        unsorted[number]->place = static_cast<int>(settled.size());
        settled.push_back(unsorted[number]);
    }
    changes = 0;
}
