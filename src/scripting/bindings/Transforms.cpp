/*
 * Gives scripts the pose, the hierarchy and the layout of objects. Many overloads narrow down to a
 * few helpers: the Rotate forms end in Turn, the Translate forms in MoveAlong, and changes of
 * parent, DetachChildren included, in SetParent, which guards templates and the player. Loose
 * numbers are packed into a vector on the way. The layout helpers often change one part of a
 * larger value, so they read the rest first and write it back with the change.
 */
#include "engine/math/Matrix4.h"
#include "engine/ui/RectTransform.h"
#include "player/FpsActorController.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Actor.h"

#include <array>

/// Whose axes a turn or a shift follows.
enum class Space
{
    World,
    Self
};
static void Describe(Enum<Space>& type)
{
    type.Value("World", Space::World).Value("Self", Space::Self);
}

namespace
{
// Only the resulting rotation is kept, not the three angles. Reading eulerAngles later works them
// out again and may give other numbers for the same pose, as 370 and 10 degrees are one rotation.
void SetEuler(Transform& place, const Vector3& degrees)
{
    place.SetRotation(Quaternion::Euler(degrees));
}
void SetLocalEuler(Transform& place, const Vector3& degrees)
{
    place.SetLocalRotation(Quaternion::Euler(degrees));
}
void SetHasChanged(Transform& place, bool value)
{
    // Setting true writes the local scale back unchanged, so it relies on that write marking the
    // transform as changed even when the value stays the same.
    value ? place.SetLocalScale(place.GetLocalScale()) : place.ClearChanged();
}

void Turn(Transform& place, const Quaternion& turn, Space space)
{
    const Quaternion old = place.GetRotation();
    // The order of the product picks the axes: old * turn follows the object's own, turn * old
    // those of the world. For an object already turned 90 degrees about y, its own x axis points
    // along the world's -z, so a turn about x goes round that line with Self and round the world's
    // x with World. Normalizing keeps rounding errors from growing over many small turns.
    place.SetRotation(Normalize(space == Space::Self ? old * turn : turn * old));
}
void RotateIn(Transform& place, const Vector3& degrees, Space space)
{
    Turn(place, Quaternion::Euler(degrees), space);
}
void Rotate(Transform& place, const Vector3& degrees)
{
    RotateIn(place, degrees, Space::Self);
}
void RotateByIn(Transform& place, float x, float y, float z, Space space)
{
    RotateIn(place, {x, y, z}, space);
}
void RotateBy(Transform& place, float x, float y, float z)
{
    RotateIn(place, {x, y, z}, Space::Self);
}
void RotateAboutIn(Transform& place, const Vector3& axis, float degrees, Space space)
{
    Turn(place, Quaternion::AngleAxis(degrees, axis), space);
}
// Without a space the axis is taken as the object's own, as in the other short forms of Rotate.
void RotateAbout(Transform& place, const Vector3& axis, float degrees)
{
    RotateAboutIn(place, axis, degrees, Space::Self);
}

void MoveAlong(Transform& place, const Vector3& way, const Ref<Transform>& axes)
{
    // Only the shift is turned by the axes; it is then added to a position in the world. With axes
    // turned 90 degrees about y, a way of (0, 0, 2) moves the place by (2, 0, 0). Null axes leave
    // the way as it is, in world directions.
    place.SetPosition(place.GetPosition() + (axes ? axes->TransformDirection(way) : way));
}
void MoveIn(Transform& place, const Vector3& way, Space space)
{
    // Self becomes the place's own axes, and World becomes null, which MoveAlong reads as no
    // turning.
    MoveAlong(place, way, space == Space::Self ? &place : nullptr);
}
void Move(Transform& place, const Vector3& way)
{
    MoveAlong(place, way, place);
}
void MoveByAlong(Transform& place, float x, float y, float z, const Ref<Transform>& axes)
{
    MoveAlong(place, {x, y, z}, axes);
}
void MoveByIn(Transform& place, float x, float y, float z, Space space)
{
    MoveIn(place, {x, y, z}, space);
}
void MoveBy(Transform& place, float x, float y, float z)
{
    Move(place, {x, y, z});
}

/// The same for a vector and for three numbers.
template <Vector3 (Transform::*convert)(const Vector3&) const>
Vector3 Convert(const Transform& place, float x, float y, float z)
{
    // The method is a template argument, so this one body serves the three-number rows of the
    // Transform and InverseTransform functions alike.
    return (place.*convert)({x, y, z});
}

/// Templates serve later battles as well.
void SetParent(Transform& place, Transform* parent, bool keepsWorldPose)
{
    // An object that is in no scene counts as a template. Both sides are tested, since a new child
    // would change the parent as well; a null parent is allowed and detaches the place.
    if (!place.GetGameObject().FindScene() || (parent && !parent->GetGameObject().FindScene()))
        throw ScriptError("a template keeps its parts, but copies can be changed");
    // Two cases are refused: the place carries the player's own Actor, or his controller sits
    // somewhere in the objects below it, so that moving the place would carry him along. All tests
    // come before the change, so a refused call leaves the hierarchy as it was.
    if (const Ref<Actor> soldier = place.FindComponent<Actor>();
        (soldier && !soldier->aiControlled) || place.GetGameObject().FindInChildren<FpsActorController>(true))
        throw ScriptError("the player walks by himself, but TeleportTo and EnterSeat move him");
    place.SetParent(parent, keepsWorldPose);
}

int CountBelow(const Transform& place)
{
    // The place counts itself, so a leaf gives 1. A root with two children, one of which has a
    // child of its own, gives 1 + 1 + 2 = 4. The script's hierarchyCount starts at the root,
    // whichever transform is asked.
    int count = 1;
    for (const Transform* child : place.GetChildren())
        count += CountBelow(*child);
    return count;
}
void DetachChildren(Transform& place)
{
    // Runs over a copy, because SetParent takes each child out of the list while the loop is still
    // going. If SetParent refuses a child, its error ends the loop there.
    for (Transform* child : std::vector(place.GetChildren()))
        SetParent(*child, nullptr, true);
}

template <Vector2 Anchors::*side>
void SetAnchor(RectTransform& rect, const Vector2& value)
{
    // SetAnchors wants both corners, so the present pair is read, one side is replaced and both
    // are written. Setting anchorMin therefore leaves anchorMax alone.
    Anchors anchors = rect.GetAnchors();
    anchors.*side = value;
    rect.SetAnchors(anchors.min, anchors.max);
}
Vector3 GetAnchoredPosition3D(const RectTransform& rect)
{
    const Vector2 position = rect.GetAnchoredPosition();
    // The anchored position has only two numbers, so the depth comes from the local position.
    return {position.x, position.y, rect.GetLocalPosition().z};
}
void SetAnchoredPosition3D(RectTransform& rect, const Vector3& value)
{
    rect.SetAnchoredPosition({value.x, value.y});
    // Must be read after the anchored position is set, since that can move the local x and y.
    // Values read earlier would be written back below and undo the move; this way only z is
    // replaced.
    const Vector3 position = rect.GetLocalPosition();
    rect.SetLocalPosition({position.x, position.y, value.z});
}
void GetLocalCorners(const RectTransform& rect, const Filled<Vector3>& corners)
{
    const Vector2 min = rect.GetRect().GetMin(), max = rect.GetRect().GetMax();
    // The order goes round the edge from the corner at min: with min (0, 0) and max (4, 2) it is
    // (0, 0), (0, 2), (4, 2), (4, 0). The depth is 0, as the rectangle is flat in its own space.
    corners = std::array{Vector3(min.x, min.y, 0), Vector3(min.x, max.y, 0), Vector3(max.x, max.y, 0),
                         Vector3(max.x, min.y, 0)};
}
void GetWorldCorners(const RectTransform& rect, const Filled<Vector3>& corners)
{
    Vector3 places[4];
    rect.GetWorldCorners(places);
    // The rectangle fills a plain array, which is copied into a std::array, the form
    // GetLocalCorners assigns too.
    corners = std::to_array(places);
}
} // namespace

void ExposeTransforms()
{
    Expose<Space>("Space");

    // Rows may share a signature and differ only in the native types: relativeTo is a Space in one
    // Translate row and a Transform in the next. GetChild reads with at, so an index outside the
    // list, a negative one included, throws instead of reading past it. SetAsLastSibling passes 1
    // << 30 and relies on SetSiblingIndex to take an index beyond the end as the last place.
    Expose<Transform>("Transform") = {
        {"position", &Transform::GetPosition, &Transform::SetPosition},
        {"rotation", &Transform::GetRotation, &Transform::SetRotation},
        {"eulerAngles", [](const Transform& place) { return place.GetRotation().GetEuler(); }, SetEuler},
        {"localPosition", &Transform::GetLocalPosition, &Transform::SetLocalPosition},
        {"localRotation", &Transform::GetLocalRotation, &Transform::SetLocalRotation},
        {"localEulerAngles", [](const Transform& place) { return place.GetLocalRotation().GetEuler(); },
         SetLocalEuler},
        {"localScale", &Transform::GetLocalScale, &Transform::SetLocalScale},
        {"lossyScale", &Transform::GetWorldScale},
        {"right", &Transform::GetRight,
         [](Transform& place, const Vector3& value) {
             // Builds a whole new rotation that carries the world's x axis onto the value. It does
             // not start from the old rotation, so any roll the object had about that axis is
             // lost.
             place.SetRotation(Quaternion::FromToRotation(Vector3::right, value));
         }},
        {"up", &Transform::GetUp,
         [](Transform& place, const Vector3& value) {
             place.SetRotation(Quaternion::FromToRotation(Vector3::up, value));
         }},
        {"forward", &Transform::GetForward,
         [](Transform& place, const Vector3& value) { place.SetRotation(Quaternion::LookRotation(value)); }},
        {"localToWorldMatrix", [](const Transform& place) { return ToMatrix4(place.GetWorld()); }},
        {"worldToLocalMatrix", [](const Transform& place) { return ToMatrix4(Inverse(place.GetWorld())); }},
        {"parent", &Transform::GetParent,
         [](Transform& place, Transform* parent) { SetParent(place, parent, true); }},
        {"root", &Transform::GetRoot},
        {"childCount", [](const Transform& place) { return static_cast<int>(place.GetChildren().size()); }},
        {"hierarchyCount", [](Transform& place) { return CountBelow(place.GetRoot()); }},
        {"hierarchyCapacity", Kept<int>()},
        {"hasChanged", &Transform::HasChanged, SetHasChanged},

        {"Find(name)", &Transform::FindChild},
        {"GetChild(index)", [](const Transform& place, int index) { return place.GetChildren().at(index); }},
        {"IsChildOf(parent)",
         [](const Transform& place, const Ref<Transform>& parent) {
             // The null test guards the dereference, so asking about a missing parent gives false
             // rather than an error.
             return parent && place.IsChildOf(*parent);
         }},
        {"SetParent(parent, worldPositionStays = true)", SetParent},
        {"DetachChildren()", DetachChildren},
        {"SetAsFirstSibling()", [](Transform& place) { place.SetSiblingIndex(0); }},
        {"SetAsLastSibling()", [](Transform& place) { place.SetSiblingIndex(1 << 30); }},
        {"SetSiblingIndex(index)", &Transform::SetSiblingIndex},
        {"GetSiblingIndex()", &Transform::GetSiblingIndex},
        {"SetPositionAndRotation(position, rotation)", &Transform::SetPositionAndRotation},
        {"LookAt(target)",
         [](Transform& place, const Ref<Transform>& target) { place.LookAt(target->GetPosition()); }},
        {"LookAt(target, worldUp)", [](Transform& place, const Ref<Transform>& target,
                                       const Vector3& up) { place.LookAt(target->GetPosition(), up); }},
        {"LookAt(worldPosition)", [](Transform& place, const Vector3& target) { place.LookAt(target); }},
        {"LookAt(worldPosition, worldUp)", &Transform::LookAt},
        {"Rotate(eulerAngles)", Rotate},
        {"Rotate(eulerAngles, relativeTo)", RotateIn},
        {"Rotate(xAngle, yAngle, zAngle)", RotateBy},
        {"Rotate(xAngle, yAngle, zAngle, relativeTo)", RotateByIn},
        {"Rotate(axis, angle)", RotateAbout},
        {"Rotate(axis, angle, relativeTo)", RotateAboutIn},
        {"RotateAround(point, axis, angle)", &Transform::RotateAround},
        {"Translate(translation)", Move},
        {"Translate(translation, relativeTo)", MoveIn},
        {"Translate(translation, relativeTo)", MoveAlong},
        {"Translate(x, y, z)", MoveBy},
        {"Translate(x, y, z, relativeTo)", MoveByIn},
        {"Translate(x, y, z, relativeTo)", MoveByAlong},
        {"TransformPoint(position)", &Transform::TransformPoint},
        {"TransformPoint(x, y, z)", Convert<&Transform::TransformPoint>},
        {"TransformDirection(direction)", &Transform::TransformDirection},
        {"TransformDirection(x, y, z)", Convert<&Transform::TransformDirection>},
        {"TransformVector(vector)", &Transform::TransformVector},
        {"TransformVector(x, y, z)", Convert<&Transform::TransformVector>},
        {"InverseTransformPoint(position)", &Transform::InverseTransformPoint},
        {"InverseTransformPoint(x, y, z)", Convert<&Transform::InverseTransformPoint>},
        {"InverseTransformDirection(direction)", &Transform::InverseTransformDirection},
        {"InverseTransformDirection(x, y, z)", Convert<&Transform::InverseTransformDirection>},
        {"InverseTransformVector(vector)", &Transform::InverseTransformVector},
        {"InverseTransformVector(x, y, z)", Convert<&Transform::InverseTransformVector>},
    };

    // anchoredPosition and anchoredPosition3D share x and y, so writing either one changes what
    // the other reads. The two corner functions return nothing and fill the table that the script
    // passes in.
    Expose<RectTransform>("RectTransform") = {
        {"RectTransform()", MakeNowhere<RectTransform>},
        {"anchoredPosition", &RectTransform::GetAnchoredPosition, &RectTransform::SetAnchoredPosition},
        {"anchoredPosition3D", GetAnchoredPosition3D, SetAnchoredPosition3D},
        {"anchorMin", [](const RectTransform& rect) -> Vector2 { return rect.GetAnchors().min; },
         SetAnchor<&Anchors::min>},
        {"anchorMax", [](const RectTransform& rect) -> Vector2 { return rect.GetAnchors().max; },
         SetAnchor<&Anchors::max>},
        {"offsetMin", &RectTransform::GetOffsetMin, &RectTransform::SetOffsetMin},
        {"offsetMax", &RectTransform::GetOffsetMax, &RectTransform::SetOffsetMax},
        {"pivot", &RectTransform::GetPivot, &RectTransform::SetPivot},
        {"sizeDelta", &RectTransform::GetSizeDelta, &RectTransform::SetSizeDelta},
        {"GetLocalCorners(fourCornersArray)", GetLocalCorners},
        {"GetWorldCorners(fourCornersArray)", GetWorldCorners},
    };
}
