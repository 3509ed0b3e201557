#pragma once

#include "engine/scene/Component.h"

#include <vector>

/// A named thing in a scene or a template: a pose, children and components.
class GameObject final : public Object
{
public:
    static void Describe(Class<GameObject>& type);

    /// Makes an empty object that is alive at once, in the scene if it has no parent. Below a rectangle it is
    /// a rectangle.
    static GameObject& Create(const std::string& name, Transform* parent = nullptr);

    std::string GetPath(const GameObject* below = nullptr) const; // "Crane/Arm/Hook"
    Transform& GetTransform() const { return *transform; }

    void SetActive(bool value);
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; } // it and all its parents, in a scene

    Component& AddComponent(ClassInfo* type);
    const std::vector<Component*>& GetComponents() const { return components; }

    template <class T>
    T& AddComponent()
    {
        return static_cast<T&>(AddComponent(classOf<T>));
    }
    template <class T>
    Ref<T> FindComponent() const
    {
        for (Component* component : components)
            if (IsA<T>(*component))
                return ObjectCast<T>(component);
        return {};
    }
    template <class T>
    T& GetComponent() const
    {
        return *FindComponent<T>();
    }

    /// In this object and below it, parents first.
    template <class T>
    Ref<T> FindInChildren(bool inactiveToo = false) const
    {
        Component* const found = FindInChildren(&IsA<T>, inactiveToo);
        return found ? ObjectCast<T>(found) : nullptr;
    }
    template <class T>
    std::vector<Ref<T>> FindAllInChildren(bool inactiveToo = false) const
    {
        std::vector<Component*> found;
        CollectInChildren(&IsA<T>, inactiveToo, found);
        return ToRefs<T>(found);
    }
    /// In this object, or else in the nearest one above it.
    template <class T>
    Ref<T> FindInParents() const
    {
        Component* const found = FindInParents(&IsA<T>);
        return found ? ObjectCast<T>(found) : nullptr;
    }

    template <class T>
    static std::vector<Ref<T>> ToRefs(const std::vector<Component*>& components)
    {
        std::vector<Ref<T>> result;
        result.reserve(components.size());
        for (Component* component : components)
            result.push_back(ObjectCast<T>(component));
        return result;
    }

    int GetLayer() const { return layer; }
    void SetLayer(int value); // 0 to 31

    std::string name, tag;

private:
    friend class World;
    friend class Transform;
    friend class TreeCopier;
    friend class TemplateReader;

    /// Inert until its activity is refreshed below an active parent.
    GameObject(ClassInfo* transformClass, Transform* parent);
    void RefreshActive();
    void SpreadActive(std::vector<Component*>& changed);

    void CollectInChildren(ComponentKind kind, bool inactiveToo, std::vector<Component*>& found) const;
    Component* FindInChildren(ComponentKind kind, bool inactiveToo) const;
    Component* FindInParents(ComponentKind kind) const;

    Transform* transform;
    std::vector<Component*> components;
    int layer = 0;
    bool activeSelf = true, active = false;
};

template <class T>
T& Component::GetComponent() const
{
    return GetGameObject().GetComponent<T>();
}

template <class T>
Ref<T> Component::FindComponent() const
{
    return GetGameObject().FindComponent<T>();
}
