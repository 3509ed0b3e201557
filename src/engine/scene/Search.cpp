/*
 * Searches the transform trees for objects and components. The searches by path and tag start at
 * the root of each open scene, pass over inactive branches and sort what they find by id, so the
 * single-result versions simply take the first. The component searches start at one object instead
 * and go down through VisitTree or up through the parents.
 */
#include "engine/scene/GameObject.h"

#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace
{
template <class Condition>
void CollectActive(const Transform& parent, const Condition& wanted, std::vector<Ref<GameObject>>& found)
{
    // An inactive object hides its whole branch, since the walk doesn't go below it. The given
    // parent itself is neither tested nor collected.
    for (const Transform* child : parent.GetChildren())
        if (GameObject& object = child->GetGameObject(); object.IsActive())
        {
            if (wanted(object))
                found.push_back(object);
            CollectActive(*child, wanted, found);
        }
}

/// Oldest first.
template <class Condition>
std::vector<Ref<GameObject>> FindAllActive(const Condition& wanted)
{
    std::vector<Ref<GameObject>> found;
    for (const Scene* scene : Scene::GetAll())
        CollectActive(scene->GetTransform(), wanted, found);
    // The walk yields scene and tree order, which says nothing about age, so the ids decide.
    std::ranges::sort(found, {}, [](const Ref<GameObject>& object) { return object->GetId(); });
    return found;
}
} // namespace

Ref<GameObject> GameObject::Find(const std::string& path)
{
    const std::vector<Ref<GameObject>> all = FindAll(path);
    return all.empty() ? nullptr : all[0];
}

std::vector<Ref<GameObject>> GameObject::FindAll(const std::string& path)
{
    // For "Canvas/HUD" this is 6: objects called "Canvas" are collected first, then "HUD" is
    // looked up below each. Without a slash it is the length of the path, so all of it is the
    // name.
    const std::size_t slash = std::min(path.find('/'), path.size());
    auto all =
        FindAllActive([&](const GameObject& object) { return path.compare(0, slash, object.name) == 0; });
    if (slash == path.size())
        return all;
    for (Ref<GameObject>& object : all)
    {
        // Each match is replaced by its part, or by null if that is missing or inactive, and the
        // nulls are erased afterwards. The order remains that of the outer objects' age, not of
        // the parts'.
        const Transform* const part = object->transform->FindChild(path.substr(slash + 1));
        object = part && part->gameObject->active ? part->gameObject : nullptr;
    }
    std::erase(all, Ref<GameObject>());
    return all;
}

Ref<GameObject> GameObject::FindWithTag(const std::string& tag)
{
    const std::vector<Ref<GameObject>> all = FindAllWithTag(tag);
    return all.empty() ? nullptr : all[0];
}

std::vector<Ref<GameObject>> GameObject::FindAllWithTag(const std::string& tag)
{
    return FindAllActive([&](const GameObject& object) { return object.tag == tag; });
}

Scene* GameObject::FindScene() const
{
    const Transform* top = transform;
    while (top->parent)
        top = top->parent;
    // Null if the topmost transform isn't the root of a scene, which the component searches below
    // take as the sign of a template.
    return top->scene;
}

/// Until one says true. In a template nothing is active, so there each object's own word counts.
template <class Visit>
bool GameObject::VisitTree(bool inactiveToo, const Visit& visit) const
{
    if (!inactiveToo && !activeSelf)
        return false;
    // An object's own components come before those of its children, so the first hit is the first
    // in depth-first order.
    for (Component* component : components)
        if (visit(component))
            return true;
    return std::ranges::any_of(transform->GetChildren(), [&](const Transform* child) {
        return child->GetGameObject().VisitTree(inactiveToo, visit);
    });
}

Component* GameObject::FindInChildren(ComponentKind kind, bool inactiveToo) const
{
    Component* found = nullptr;
    // VisitTree looks only at activeSelf, which doesn't reveal an inactive parent above the start,
    // so within a scene the start has to be active too. The assignment yields true for a hit and
    // so stops the walk.
    if (inactiveToo || active || !FindScene())
        VisitTree(inactiveToo, [&](Component* component) { return kind(*component) && (found = component); });
    return found;
}

std::vector<Component*> GameObject::FindAllInChildren(ComponentKind kind, bool inactiveToo) const
{
    std::vector<Component*> found;
    if (inactiveToo || active || !FindScene())
        VisitTree(inactiveToo, [&](Component* component) {
            if (kind(*component))
                found.push_back(component);
            // Never stops the walk, so that every match is collected.
            return false;
        });
    return found;
}

Component* GameObject::FindInParents(ComponentKind kind) const
{
    // Starts with the object itself, so the nearest match wins. Inactive objects count too.
    for (const GameObject* object = this; object;)
    {
        for (Component* component : object->components)
            if (kind(*component))
                return component;
        const Transform* const parent = object->transform->GetParent();
        object = parent ? &parent->GetGameObject() : nullptr;
    }
    return nullptr;
}
