#pragma once

#include "engine/scene/GameObject.h"

#include <deque>

/// Keeps objects of one kind for reuse.
class GameObjectPool
{
public:
    explicit GameObjectPool(int maxSize) : size(maxSize) {}

    /// A kept one, whatever it was copied from, or a new copy.
    Ref<GameObject> Alloc(Ref<GameObject> prototype);
    void Recycle(Ref<GameObject> object); // ends it when there are more than enough
    void Clean();

private:
    int size;
    std::deque<Ref<GameObject>> cache;
};
