#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Layer.h"

#include <vector>

class Scene;

/// A named thing in a scene or a template: a pose, children and components.
class GameObject final : public Object
{
public:
    static void Describe(Class<GameObject>& type);

    /// Makes an empty object that is alive at once, in the active scene if it has no parent. Below a
    /// rectangle it is a rectangle.
    static GameObject& Create(const std::string& name, Transform* parent = nullptr);

    /// The oldest active one with this name or path, "Crane/Arm"; or with this tag.
    static Ref<GameObject> Find(const std::string& path);
    static Ref<GameObject> FindWithTag(const std::string& tag);
    static std::vector<Ref<GameObject>> FindAll(const std::string& path);
    static std::vector<Ref<GameObject>> FindAllWithTag(const std::string& tag);

    std::string GetPath(const GameObject* below = nullptr) const; // "Crane/Arm/Hook"
    Transform& GetTransform() const { return *transform; }
    Scene* FindScene() const; // none for templates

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
    template <class T>
    std::vector<Ref<T>> FindComponents() const
    {
        std::vector<Ref<T>> found;
        for (Component* component : components)
            if (IsA<T>(*component))
                found.push_back(ObjectCast<T>(component));
        return found;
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
        return ToRefs<T>(FindAllInChildren(&IsA<T>, inactiveToo));
    }
    /// In this object, or else in the nearest one above it.
    template <class T>
    Ref<T> FindInParents() const
    {
        Component* const found = FindInParents(&IsA<T>);
        return found ? ObjectCast<T>(found) : nullptr;
    }
    Component* FindInChildren(ComponentKind kind, bool inactiveToo = false) const;
    std::vector<Component*> FindAllInChildren(ComponentKind kind, bool inactiveToo = false) const;
    Component* FindInParents(ComponentKind kind) const;

    template <class T>
    static std::vector<Ref<T>> ToRefs(const std::vector<Component*>& components)
    {
        std::vector<Ref<T>> result;
        result.reserve(components.size());
        for (Component* component : components)
            result.push_back(ObjectCast<T>(component));
        return result;
    }

    Layer GetLayer() const { return layer; }
    void SetLayer(Layer value);

    std::string name, tag;
    bool isStatic = false; // part of the level, and never moves

private:
    friend class Component;
    friend class Scene;
    friend class Transform;
    friend class TreeCopier;
    friend class TreeReader;

    /// Inert until its activity is refreshed below an active parent.
    GameObject(ClassInfo* transformClass, Transform* parent);
    Component& MakeComponent(const ClassInfo& type);
    void EndNow() override;
    void EndTree();
    void Bury();
    void RefreshActive();
    void SpreadActive(std::vector<Component*>& changed);

    template <class Visit>
    bool VisitTree(bool inactiveToo, const Visit& visit) const;

    Transform* transform = nullptr;
    std::vector<Component*> components;
    Layer layer = Layer::Scenery;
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
