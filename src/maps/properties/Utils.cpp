/*
 * Helpers for trees of objects and for colours written as hex text. The tree functions build on
 * GetChildren, which gives the direct children, and GetAllChildren, which repeats it at each
 * level. GetBottomOffset rests on GetBounds in the same way. Nothing is kept between calls.
 */
#include "maps/properties/Utils.h"

#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

std::vector<GameObject*> Utils::GetChildren(const GameObject& object)
{
    // Callers get a list of their own, so they don't walk the transform's list while they change
    // the children.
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
        // Goes down before it goes on: if A holds B, and C stands beside A, the result is A, B, C.
        // The object itself isn't in it.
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
    // GetAllChildren leaves out the object, so its own layer is set here.
    object.SetLayer(layer);
}

void Utils::CopyLocalTransform(const GameObject& from, GameObject& to)
{
    const Transform& source = from.GetTransform();
    Transform& target = to.GetTransform();
    // These values are relative to each object's parent, so under different parents the two can
    // still stand in different places.
    target.SetLocalPosition(source.GetLocalPosition());
    target.SetLocalRotation(source.GetLocalRotation());
    target.SetLocalScale(source.GetLocalScale());
}

Bounds Utils::GetBounds(const GameObject& object)
{
    const std::vector<Ref<MeshRenderer>> renderers = object.FindAllInChildren<MeshRenderer>();
    // With no renderer the result is a box without size at the object's position.
    if (renderers.empty())
        return {object.GetTransform().GetPosition(), {}};
    // Starts from a real box, since an empty one would draw its own centre into the result. Adding
    // the first renderer again changes nothing.
    Bounds bounds = renderers[0]->GetBounds();
    for (const Ref<MeshRenderer>& renderer : renderers)
        bounds.Encapsulate(renderer->GetBounds());
    return bounds;
}

float Utils::GetBottomOffset(const GameObject& object)
{
    const Bounds bounds = GetBounds(object);
    // Takes the middle of the bottom face in the world and brings it into the object's space. For
    // an unturned object at height 10 with scale 1, a box centred at 11 with extent 2 ends at 9,
    // which gives -1. At scale 2 it would be -0.5.
    return object.GetTransform().InverseTransformPoint(bounds.center - Vector3::up * bounds.extents.y).y;
}

std::string Utils::ColorToHex(const Color& color)
{
    // Channels must lie between 0 and 1 to fill two digits each: 0.2 gives 51, written as 33, but
    // 2 would give 510 and three digits, 1FE.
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
    // The short form doubles each digit, so "F80" becomes "FF8800".
    if (digits.size() == 3)
        digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    // Six digits fill only the first three channels, so alpha stays 1.
    float channels[] = {1, 1, 1, 1};
    if (digits.size() != 6 && digits.size() != 8)
        return {};
    for (std::size_t i = 0; i < digits.size(); i += 2)
    {
        int value = 0;
        const char* const pair = digits.data() + i;
        // Both characters must be used up, which refuses "1G". from_chars also takes a minus sign,
        // so "-1" would pass as a number without the second test.
        if (std::from_chars(pair, pair + 2, value, 16).ptr != pair + 2 || value < 0)
        {
            Log(LogKind::Error, "Unable to parse HEX value as color: " + digits);
            // Channels already read keep their values; this one and those after it stay 1.
            break;
        }
        channels[i / 2] = static_cast<float>(value) / 255;
    }
    return {channels[0], channels[1], channels[2], channels[3]};
}
