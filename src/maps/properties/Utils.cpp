#include "maps/properties/Utils.h"

#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/construction/Stairways.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

std::vector<GameObject*> Utils::GetChildren(const GameObject& object)
{
    std::vector<GameObject*> children;
    for (const Transform* child : object.GetTransform().GetChildren())
        children.push_back(&child->GetGameObject());
    return children;
}

std::vector<GameObject*> Utils::GetAllChildren(const GameObject& object)
{
    std::vector<GameObject*> all;
    for (GameObject* child : GetChildren(object))
    {
        all.push_back(child);
        const std::vector<GameObject*> below = GetAllChildren(*child);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

void Utils::SetChildrenActive(const GameObject& object, bool active)
{
    for (GameObject* child : GetChildren(object))
        child->SetActive(active);
}

void Utils::DestroyChildren(const GameObject& object)
{
    for (GameObject* child : GetChildren(object))
        Destroy(*child);
}

void Utils::MoveToLayer(GameObject& object, Layer layer)
{
    for (GameObject* child : GetAllChildren(object))
        child->SetLayer(layer);
    object.SetLayer(layer);
}

void Utils::SetStatic(GameObject& object, bool isStatic)
{
    for (GameObject* child : GetAllChildren(object))
        child->isStatic = isStatic;
    object.isStatic = isStatic;
}

void Utils::CopyLocalTransform(const GameObject& from, GameObject& to)
{
    const Transform& source = from.GetTransform();
    Transform& target = to.GetTransform();
    target.SetLocalPosition(source.GetLocalPosition());
    target.SetLocalRotation(source.GetLocalRotation());
    target.SetLocalScale(source.GetLocalScale());
}

Bounds Utils::GetBounds(const GameObject& object)
{
    const std::vector<Ref<MeshRenderer>> renderers = object.FindAllInChildren<MeshRenderer>();
    if (renderers.empty())
        return {object.GetTransform().GetPosition(), {}};
    Bounds bounds = renderers[0]->GetBounds();
    for (const Ref<MeshRenderer>& renderer : renderers)
        bounds.Encapsulate(renderer->GetBounds());
    return bounds;
}

float Utils::GetBottomOffset(const GameObject& object)
{
    const Bounds bounds = GetBounds(object);
    return object.GetTransform().InverseTransformPoint(bounds.center - Vector3::up * bounds.extents.y).y;
}

namespace
{
bool IsWanted(const Component& component, Utils::Kinds kinds)
{
    return std::ranges::any_of(kinds, [&](const ComponentKind& kind) { return kind(component); });
}

/// Nothing wakes that is put together in here.
struct Workshop
{
    Workshop() { room.SetActive(false); }
    ~Workshop() { DestroyNow(room); }
    GameObject& Deliver(GameObject& made, const GameObject& source, Transform& parent) const
    {
        made.GetTransform().SetParent(&parent);
        Utils::CopyLocalTransform(source, made);
        return made;
    }

    GameObject& room = GameObject::Create("Workshop");
};
} // namespace

GameObject& Utils::Instantiate(const GameObject& source, Transform& parent, Kinds kinds, bool destroyEmpty)
{
    const Workshop workshop;
    GameObject& copy = ::Instantiate(source, {.parent = &workshop.room.GetTransform()});
    for (const Ref<Stairways>& stairs : copy.FindAllInChildren<Stairways>(true))
        if (!StairwaysExtensions::IsBuilt(*stairs))
            StairwaysExtensions::Build(*stairs);
    for (const Ref<Component>& component : copy.FindAllInChildren<Component>(true))
        if (!IsA<Transform>(*component) && !IsWanted(*component, kinds))
            DestroyNow(*component);
    if (destroyEmpty)
        DestroyEmptyChildren(copy);
    return workshop.Deliver(copy, source, parent);
}

bool Utils::DestroyEmptyChildren(GameObject& parent)
{
    bool isEmpty = parent.GetComponents().size() <= 1; // every object has a transform
    for (GameObject* child : GetChildren(parent))
        if (DestroyEmptyChildren(*child))
            DestroyNow(*child);
        else
            isEmpty = false;
    return isEmpty;
}

GameObject& Utils::CloneGameObject(const GameObject& source, Transform& parent, Kinds kinds)
{
    const Workshop workshop;
    GameObject& clone = GameObject::Create(source.name, &workshop.room.GetTransform());
    CopyComponents(source, clone, kinds);
    for (const GameObject* child : GetChildren(source))
        CloneGameObject(*child, clone.GetTransform(), kinds);
    return workshop.Deliver(clone, source, parent);
}

void Utils::CopyComponents(const GameObject& from, GameObject& to, Kinds kinds)
{
    for (const Component* component : from.GetComponents())
        if (!IsA<Transform>(*component) && IsWanted(*component, kinds))
            CopyProperties(*component, to.AddComponent(&component->GetClass()));
}

bool Utils::CopyProperties(const Component& from, Component& to)
{
    if (&from.GetClass() != &to.GetClass())
        return false;
    from.GetClass().CopyFields(&to, &from);
    return true;
}

std::string Utils::ColorToHex(const Color& color)
{
    const auto digits = [](float channel) { return RoundToInt(channel * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}{:02X}", digits(color.r), digits(color.g), digits(color.b),
                       digits(color.a));
}

Color Utils::HexToColor(const std::string& hex)
{
    constexpr const char* around = "# \t\r\n";
    const std::size_t first = hex.find_first_not_of(around);
    std::string digits =
        first == std::string::npos ? "" : hex.substr(first, hex.find_last_not_of(around) + 1 - first);
    if (digits.size() == 3)
        digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    float channels[] = {1, 1, 1, 1};
    if (digits.size() != 6 && digits.size() != 8)
        return {};
    for (std::size_t i = 0; i < digits.size(); i += 2)
    {
        int value = 0;
        const char* const pair = digits.data() + i;
        if (std::from_chars(pair, pair + 2, value, 16).ptr != pair + 2 || value < 0)
        {
            Log(LogKind::Error, "Unable to parse HEX value as color: " + digits);
            break;
        }
        channels[i / 2] = static_cast<float>(value) / 255;
    }
    return {channels[0], channels[1], channels[2], channels[3]};
}
