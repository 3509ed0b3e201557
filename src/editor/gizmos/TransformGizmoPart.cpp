/*
 * Turns mouse drags into moves, turns and scale changes of a gizmo. Selecting a part enables it
 * and, for the parts with an axis, fixes a direction on the screen through AimAlong. While the
 * drag lasts, Update hands over to UpdateTransform, which for those parts measures the mouse
 * motion along that direction with GetMotion. When the drag ends, the part deselects itself.
 */
#include "editor/gizmos/TransformGizmoPart.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "maps/ground/MapEditorTerrain.h"

#include <cmath>

void TransformGizmoPart::Describe(Class<TransformGizmoPart>& type)
{
    type.Field("forward", &TransformGizmoPart::forward);
    type.Field("selectionMaterial", &TransformGizmoPart::selectionMaterial);
    type.Field("disabledMaterial", &TransformGizmoPart::disabledMaterial);
}

// The order matters: the renderers give the material to go back to, the base class finds the
// gizmo, and OnInteractableChanged needs both. Without a mesh renderer below the part, at(0)
// throws.
void TransformGizmoPart::Awake()
{
    renderers = GetGameObject().FindAllInChildren<MeshRenderer>(true);
    initialMaterial = renderers.at(0)->GetMaterial();
    SelectableGizmoPart::Awake();
    OnInteractableChanged();
}

void TransformGizmoPart::Update()
{
    if (MeInput::instance->dragObjectInScene)
        UpdateTransform();
    else
        Deselect();
}

void TransformGizmoPart::SetMaterial(const Ref<Material>& material)
{
    for (const Ref<MeshRenderer>& renderer : renderers)
        renderer->SetMaterial(material);
}

void TransformGizmoPart::Select()
{
    // A refused part stays disabled, although the overriding Select methods still go on to aim it.
    if (!gizmo->IsInteractable())
        return;
    SetEnabled(true);
    SetMaterial(selectionMaterial);
}

void TransformGizmoPart::Deselect()
{
    SetEnabled(false);
    SetMaterial(initialMaterial);
}

void TransformGizmoPart::OnInteractableChanged()
{
    if (!initialMaterial)
        return; // it hasn't been seen yet
    // Deselect has to come first, since it puts the initial material back and would otherwise
    // cover the disabled one.
    Deselect();
    if (!gizmo->IsInteractable())
        SetMaterial(disabledMaterial);
}

Vector3 TransformGizmoPart::Forward() const
{
    return gizmo->GetTransform().GetRotation() * forward;
}

void TransformGizmoPart::AimAlong(const Vector3& from, const Vector3& to)
{
    const Camera& camera = MapEditor::instance->GetCamera();
    const Vector3 way = camera.WorldToScreenPoint(to) - camera.WorldToScreenPoint(from);
    // With length 1, GetMotion becomes a projection: a way of (3, 4) gives (0.6, 0.8), so a mouse
    // motion of (10, 0) counts as 6 and one of (-4, 3) as 0.
    cursorSensitivity = Normalize(Vector2{way.x, way.y});
}

float TransformGizmoPart::GetMotion() const
{
    const Vector2 motion = MeInput::instance->dragObjectInSceneAxis;
    return cursorSensitivity.x * motion.x + cursorSensitivity.y * motion.y;
}

namespace
{
/// Where the cursor is on the plane through a gizmo that an axis pierces.
Vector3 FindGrip(const AbstractGizmo& gizmo, const Vector3& axis)
{
    return MeInput::instance->ProjectCursorToPlane(axis, gizmo.GetTransform().GetPosition());
}
} // namespace

void TranslateGizmoPart::Select()
{
    TransformGizmoPart::Select();
    const Vector3 middle = gizmo->GetTransform().GetPosition();
    AimAlong(middle, middle + Forward());
}

void TranslateGizmoPart::UpdateTransform()
{
    Transform& place = gizmo->GetTransform();
    const float sensitivity = static_cast<TransformGizmo&>(*gizmo).InputSensitivity();
    place.SetPosition(place.GetPosition() +
                      Forward() * (GetMotion() * sensitivity * MeInput::TRANSLATE_OBJECT_SENSITIVITY));
}

void ScaleGizmoPart::Select()
{
    TransformGizmoPart::Select();
    const Vector3 middle = gizmo->GetTransform().GetPosition();
    AimAlong(middle, middle + Forward());
}

void ScaleGizmoPart::UpdateTransform()
{
    ScaleGizmo& scaled = static_cast<ScaleGizmo&>(*gizmo);
    // Takes forward and not Forward(), so the change is counted along the gizmo's own axes however
    // it is rotated.
    scaled.deltaScale +=
        forward * (GetMotion() * scaled.InputSensitivity() * MeInput::SCALE_OBJECT_SENSITIVITY);
}

/// Along the ring where it was taken.
void RotateGizmoPart::Select()
{
    TransformGizmoPart::Select();
    rotationAxis = Forward();
    const Vector3 grip = FindGrip(*gizmo, rotationAxis),
                  outwards = Normalize(grip - gizmo->GetTransform().GetPosition());
    // The cross product is the tangent of the ring at the grip: axis (0, 1, 0) and outwards (1, 0,
    // 0) give (0, 0, -1).
    AimAlong(grip, grip + Cross(rotationAxis, outwards));
}

void RotateGizmoPart::UpdateTransform()
{
    const Quaternion turn =
        Quaternion::AngleAxis(GetMotion() * MeInput::ROTATE_OBJECT_SENSITIVITY, rotationAxis);
    RotateGizmo& turned = static_cast<RotateGizmo&>(*gizmo);
    // The axis is in world space, so the turn is multiplied from the left, here and for the gizmo
    // itself.
    turned.accumulatedRotation = turn * turned.accumulatedRotation;
    turned.GetTransform().SetRotation(turn * turned.GetTransform().GetRotation());
}

void FollowGroundGizmoPart::UpdateTransform()
{
    const MapEditorTerrain::Target target =
        MapEditor::instance->editorTerrain->RayCastWithWater(MeInput::instance->CursorToSceneRay());
    // If the ray meets neither, the gizmo stays where it last was.
    if (target.hitTerrain || target.hitWater)
        gizmo->GetTransform().SetPosition(*target.point);
}
