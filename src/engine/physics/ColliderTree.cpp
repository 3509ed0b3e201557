#include "engine/physics/ColliderTree.h"

btDbvt ColliderTree::tree;

void ColliderTree::Put(Collider& collider)
{
    btDbvtVolume volume = ToVolume(collider.Measure());
    if (collider.leaf)
        tree.update(collider.leaf, volume, 0.1f); // with some room, so that small moves cost nothing
    else
        collider.leaf = tree.insert(volume, &collider);
}

void ColliderTree::Remove(Collider& collider)
{
    tree.remove(collider.leaf);
    collider.leaf = nullptr;
    if (collider.hasMoved)
        std::erase(moved, &collider);
}

void ColliderTree::Prepare()
{
    if (moved.empty())
        return; // other threads may be asking
    static std::vector<Collider*> batch;
    batch.swap(moved);
    for (Collider* collider : batch)
        collider->Follow();
    batch.clear();
}
