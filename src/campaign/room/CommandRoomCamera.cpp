/*
 * Moves the viewpoints of the room while they are the player's. The base class stores the local
 * pose it wakes with, calls UpdateTransform while it is active and otherwise puts the stored pose
 * back. The pan camera adds up an offset from its origin and applies it to a transform; the swivel
 * camera works out its turn anew from the pointer. OnActivated comes before isActive is set, so a
 * pan camera can find its starting offset first.
 */
#include "campaign/room/CommandRoomCamera.h"

#include "campaign/room/CommandRoomMainCamera.h"
#include "engine/input/Input.h"
#include "engine/math/EndlessPlane.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Screen.h"

#include <algorithm>

namespace
{
/// -1, 0 or 1: towards which end of the screen the pointer pushes.
float GetPush(float pointer, float length)
{
    // With a length of 1920, a pointer at 5 gives -1 and one at 1915 gives 1, while 10 and 1910
    // themselves still give 0.
    constexpr float edge = CommandRoomPanCamera::EDGE_PAN_SIZE;
    return pointer < edge ? -1.0f : pointer > length - edge ? 1.0f : 0.0f;
}

float GetPush(KeyCode back, KeyCode ahead)
{
    // Both keys held together cancel out to 0.
    return static_cast<float>(Input::GetKey(ahead)) - static_cast<float>(Input::GetKey(back));
}
} // namespace

void CommandRoomCamera::Describe(Class<CommandRoomCamera>& type)
{
    type.Field("fieldOfView", &CommandRoomCamera::fieldOfView);
    type.Field("backTarget", &CommandRoomCamera::backTarget);
    type.Field("clickableGroups", &CommandRoomCamera::clickableGroups);
}

void CommandRoomCamera::Awake()
{
    originLocalPosition = GetTransform().GetLocalPosition();
    originLocalRotation = GetTransform().GetLocalRotation();
    if (const Ref<Camera> camera = FindComponent<Camera>())
        camera->SetEnabled(false);
}

void CommandRoomCamera::Update()
{
    if (isActive)
        return UpdateTransform();
    GetTransform().SetLocalPosition(originLocalPosition);
    GetTransform().SetLocalRotation(originLocalRotation);
}

void CommandRoomPanCamera::Describe(Class<CommandRoomPanCamera>& type)
{
    type.Field("maxPanHorizontal", &CommandRoomPanCamera::maxPanHorizontal);
    type.Field("maxPanVertical", &CommandRoomPanCamera::maxPanVertical);
    type.Field("panSpeed", &CommandRoomPanCamera::panSpeed);
    type.Field("panTransform", &CommandRoomPanCamera::panTransform);
}

void CommandRoomPanCamera::Start()
{
    if (!panTransform)
        panTransform = GetTransform();
    // The offset is measured from here, so the limits of the pan hold around this place.
    panOrigin = panTransform->GetLocalPosition();
}

void CommandRoomPanCamera::UpdateTransform()
{
    const Vector2 pointer = Input::mousePosition;
    const float step = panSpeed * Time::delta;
    const Vector2 keys{GetPush(KeyCode::A, KeyCode::D), GetPush(KeyCode::S, KeyCode::W)}, // arrows point
        stick{Input::GetAxisRaw("Horizontal Joy"), Input::GetAxisRaw("Vertical Joy")};
    // The sum is clamped so that several inputs together are no faster than one: pointer 1 and key
    // 1 make 2, which counts as 1.
    panOffset.x += ClampUnit(GetPush(pointer.x, Screen::size.x) + keys.x + stick.x) * step;
    panOffset.y += ClampUnit(GetPush(pointer.y, Screen::size.y) + keys.y + stick.y) * step;
    panOffset = {std::clamp(panOffset.x, -maxPanHorizontal, maxPanHorizontal),
                 std::clamp(panOffset.y, -maxPanVertical, maxPanVertical)};
    panTransform->SetLocalPosition(panOrigin + Vector3{panOffset.x, panOffset.y, 0});
}

/// Whoever comes by touching a place on the table finds it in the middle.
void CommandRoomPanCamera::OnActivated()
{
    panOffset = {};
    if (!CommandRoomMainCamera::instance->GetHoverTarget())
        return UpdateTransform();
    const EndlessPlane plane = EndlessPlane::Through(panTransform->GetPosition(), panTransform->GetForward());
    // The ray runs back from the touched point against the view direction. Where it meets the
    // plane of the pan, the camera looks straight at that point.
    const Ray ray{CommandRoomMainCamera::instance->GetHoverRayPoint(), -GetTransform().GetForward()};
    float away;
    // Without a meeting the offset stays zero, and the first Update after activation applies it.
    if (!plane.Raycast(ray, away))
        return;
    const Vector3 meeting = panTransform->InverseTransformPoint(ray.GetPoint(away));
    panOffset = {meeting.x, meeting.y};
    UpdateTransform();
}

void CommandRoomSwivelCamera::Describe(Class<CommandRoomSwivelCamera>& type)
{
    type.Field("turnHorizontal", &CommandRoomSwivelCamera::turnHorizontal);
    type.Field("turnVertical", &CommandRoomSwivelCamera::turnVertical);
}

void CommandRoomSwivelCamera::UpdateTransform()
{
    // While the room is locked the last turn stays as it is.
    if (CommandRoomMainCamera::instance->isLocked)
        return;
    // From the middle of the screen to its edge this runs from 0 to 1. A pointer at three quarters
    // of the width gives 0.5, which with turnHorizontal 40 is a turn of 20 degrees.
    const float right = ClampUnit((Input::mousePosition.x / Screen::size.x - 0.5f) * 2),
                up = ClampUnit((Input::mousePosition.y / Screen::size.y - 0.5f) * 2);
    // Starting from the stored rotation keeps the turns of successive frames from adding up.
    GetTransform().SetLocalRotation(originLocalRotation *
                                    Quaternion::Euler({-turnVertical * up, turnHorizontal * right, 0}));
}
