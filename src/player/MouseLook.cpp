/*
 * Turns mouse and touch movement into sideways and up-and-down rotation, shared between body and
 * head.
 */
#include "player/MouseLook.h"

#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"
#include "player/keys/TamberInput.h"
#include "player/touch/InputAimerAixs.h"

#include <algorithm>

void MouseLook::Turn(Transform* body, Transform& head) const
{
    if (paused || !isOn)
        return;
    const Vector2 touched = InputAimerAixs::GetAxisDelta();
    const float right = (touched.x - TamberInput::GetAxis(KeyBinds::AimX)) * sensitivity,
                up = (touched.y + TamberInput::GetAxis(KeyBinds::AimY)) * sensitivity;
    const Vector3 angles = head.GetLocalRotation().GetEuler();
    // Euler angles may come as 350 where -10 is meant; DeltaAngle makes them signed before
    // clamping. With 3 degrees of padding, pitch stays within 87 either way.
    const float limit = 90 - verticalPadding, pitch = std::clamp(DeltaAngle(0, angles.x) - up, -limit, limit);
    head.SetLocalRotation(Quaternion::Euler({pitch, body ? 0 : angles.y + right, 0}));
    if (body)
        body->SetRotation(Quaternion::Euler({0, body->GetRotation().GetEuler().y + right, 0}));
}
