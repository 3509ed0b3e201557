/*
 * Flies a free camera by keyboard and mouse and lets it hang on to something that moves. In
 * LateUpdate the wheel is read first, then the eye flies, then a target is chosen or dropped, and
 * last the eye is carried along, so its own movement adds to the target's. With fullLock the eye
 * is a child of cameraParent, which takes the target's place and rotation; without it the eye only
 * gets the distance the target has moved. FixedUpdate feeds the filters that Fly reads while
 * smooth is on.
 */
#include "player/SpectatorCamera.h"

#include "core/GameManager.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/TamberInput.h"
#include "ui/Options.h"

#include <algorithm>

void SpectatorCamera::Awake()
{
    instance = *this;
    camera = GetGameObject().FindInChildren<Camera>();
    cameraParent = GameObject::Create("Spectator Camera Parent").GetTransform();
}

void SpectatorCamera::FixedUpdate()
{
    smoothVelocity.Tick(velocity);
    smoothAngularVelocity.Tick(angularVelocity);
}

void SpectatorCamera::LateUpdate()
{
    ReadWheel();
    Fly(GameManager::IsSpectating() ? Time::delta : Time::realDelta);
    ChooseTarget();
    if (Input::GetMouseButtonDown(2) || Input::GetKeyDown(KeyCode::F7))
        smooth = !smooth;
    Follow();
}

/// Faster and slower; with Control nearer and further.
void SpectatorCamera::ReadWheel()
{
    const float steps = Input::mouseScrollDelta.y;
    if (steps == 0)
        return;
    // The step shrinks with the angle: at 60 degrees it is held to 2, at 10 it is 1, so a narrow
    // view can still be set finely.
    if (Input::GetKey(KeyCode::LeftControl))
        camera->fieldOfView -= (steps > 0 ? 1.0f : -1.0f) * std::clamp(camera->fieldOfView / 10, 0.1f, 2.0f);
    else
        speedMultiplier *= steps > 0 ? 1.3f : 1 / 1.3f;
}

void SpectatorCamera::Fly(float delta)
{
    Transform& eye = GetTransform();
    // Control is asked first and so wins over Shift. Shift after two wheel steps up gives 80 * 1.3
    // * 1.3 = 135.2.
    const float speed = Input::GetKey(KeyCode::LeftControl) ? 5.0f
                        : Input::GetKey(KeyCode::LeftShift) ? 80.0f
                                                            : 20.0f;
    velocity = (eye.GetForward() * TamberInput::GetAxis(KeyBinds::Vertical) -
                eye.GetRight() * TamberInput::GetAxis(KeyBinds::Horizontal) -
                eye.GetUp() * TamberInput::GetAxis(KeyBinds::Lean)) *
               (speed * speedMultiplier);
    eye.SetPosition(eye.GetPosition() + (smooth ? smoothVelocity.Value() : velocity) * delta);

    angularVelocity =
        Vector3{-TamberInput::GetAxis(KeyBinds::AimY), -TamberInput::GetAxis(KeyBinds::AimX), 0} *
        (Options::GetScaledMouseSensitivity(OptionSlider::MouseSensitivity) * 4);
    const Vector3 angles = eye.GetLocalRotation().GetEuler();
    eye.SetLocalRotation(
        Quaternion::Euler(angles + (smooth ? smoothAngularVelocity.Value() : angularVelocity)));
}

void SpectatorCamera::ChooseTarget()
{
    if (Input::GetKeyDown(KeyCode::L))
    {
        fullLock = !fullLock;
        if (target && fullLock)
            LockCameraParent();
        else if (target)
        {
            // Follow does not keep this up to date during a full lock; with the old value the eye
            // would leap by all the target has travelled since.
            lastParentPosition = target->GetPosition();
            UnlockCameraParent();
        }
    }
    if (Input::GetMouseButtonDown(0))
    {
        const auto hit = Physics::Raycast({GetTransform().GetPosition(), GetTransform().GetForward()});
        // A hit on something static changes nothing: the former target stays.
        if (hit && !hit->collider->GetGameObject().isStatic)
        {
            target = hit->collider->GetTransform();
            lastParentPosition = target->GetPosition();
            if (fullLock)
                LockCameraParent();
        }
    }
    if (Input::GetMouseButtonDown(1))
        target = {};
    // Catches the frame in which the target is lost, or the eye would stay the child of a parent
    // that nobody moves any more.
    if (hadTarget && !target && fullLock)
        UnlockCameraParent();
    hadTarget = static_cast<bool>(target);
}

void SpectatorCamera::Follow()
{
    if (!target)
        return;
    if (fullLock)
        return cameraParent->SetPositionAndRotation(target->GetPosition(), target->GetRotation());
    const Vector3 place = target->GetPosition();
    // A target that went from x = 10 to x = 12 shifts the eye by 2, wherever it has flown
    // meanwhile.
    GetTransform().SetPosition(GetTransform().GetPosition() + place - lastParentPosition);
    lastParentPosition = place;
}

void SpectatorCamera::LockCameraParent()
{
    cameraParent->SetPositionAndRotation(target->GetPosition(), target->GetRotation());
    GetTransform().SetParent(&*cameraParent);
}

void SpectatorCamera::UnlockCameraParent()
{
    GetTransform().SetParent(nullptr);
    // The target may have been tilted, so the roll is dropped and the horizon is level again.
    const Vector3 angles = GetTransform().GetRotation().GetEuler();
    GetTransform().SetRotation(Quaternion::Euler({angles.x, angles.y, 0}));
}
