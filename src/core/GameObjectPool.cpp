/*
 * Hands out kept objects, oldest first, before it copies new ones. They wait switched off between
 * Recycle and Alloc. Whoever took one must give it back just once, or it would be queued for two
 * users.
 */
#include "core/GameObjectPool.h"

#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

Ref<GameObject> GameObjectPool::Alloc(Ref<GameObject> prototype)
{
    if (!prototype)
        return {};
    Ref<GameObject> object;
    // The step also runs after a hit and so takes the found object out of the queue: from none, A,
    // B it returns A and leaves B.
    for (; !object && !cache.empty(); cache.pop_front())
        object = cache.front(); // none if somebody has destroyed it
    if (!object)
        object = Instantiate(*prototype);
    object->SetActive(true);
    return object;
}

void GameObjectPool::Recycle(Ref<GameObject> object)
{
    if (!object)
        return;
    if (static_cast<int>(cache.size()) > size)
        return Destroy(*object);
    object->SetActive(false);
    cache.push_back(object);
}

void GameObjectPool::Clean()
{
    for (const Ref<GameObject>& object : cache)
        if (object)
            Destroy(*object);
    cache.clear();
}
