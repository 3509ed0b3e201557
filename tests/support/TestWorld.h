#pragma once

#include "engine/physics/Collider.h"

/// An empty world to put solid things into. It is cleared again at the end.
class TestWorld
{
public:
    TestWorld();
    ~TestWorld();
    TestWorld(const TestWorld&) = delete;

    /// An object with one component, which wakes when it is in place.
    template <class T>
    static T& Add(const char* name, const Vector3& position, Layer layer = Layer::Scenery)
    {
        GameObject& object = GameObject::Create(name);
        object.SetActive(false);
        object.SetLayer(layer);
        object.GetTransform().SetPosition(position);
        T& component = object.AddComponent<T>();
        object.SetActive(true);
        return component;
    }
    static BoxCollider& AddBox(const Vector3& position, const Vector3& size, const Vector3& angles = {});
};
