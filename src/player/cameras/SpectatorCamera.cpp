/*
 * Flies a free camera by keys and mouse, lets it follow a clicked object, and offers depth of
 * field, pictures and a help text. LateUpdate first moves the camera and chooses the target, then
 * Follow adds the target's own movement, so both meet in one frame. FixedUpdate smooths the
 * velocities that Fly leaves behind. With fullLock the camera hangs on cameraParent, which copies
 * the target's pose; without it only the target's steps are added.
 */
#include "player/cameras/SpectatorCamera.h"

#include "core/Layers.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "ui/options/Options.h"

#include <fmt/format.h>

#include <algorithm>

void SpectatorCamera::Awake()
{
    instance = *this;
    camera = GetGameObject().FindInChildren<Camera>();
    depthOfField = GetGameObject().FindInChildren<DepthOfField>();
    // The camera hangs on this object and not on the target, so it takes over place and rotation
    // but not scale, and doesn't go down with a destroyed target.
    cameraParent = GameObject::Create("Spectator Camera Parent").GetTransform();
}

void SpectatorCamera::FixedUpdate()
{
    // Fed at the fixed step, so the smoothing doesn't depend on the frame rate. It runs even while
    // smooth is off, so switching it on starts from recent motion.
    smoothVelocity.Tick(velocity);
    smoothAngularVelocity.Tick(angularVelocity);
}

void SpectatorCamera::LateUpdate()
{
    const bool isFree = !FpsActorController::IsCursorFree(); // else the mouse is for what is open
    if (isFree)
    {
        ReadWheel();
        // In photo mode game time stands still, and only real time can still move the camera.
        Fly(GameManager::IsSpectating() ? Time::delta : Time::realDelta);
        ChooseTarget();
    }
    if (Input::GetMouseButtonDown(2) || Input::GetKeyDown(KeyCode::F7))
        smooth = !smooth;
    if (Input::GetKeyDown(KeyCode::F9))
        TakePicture();
    Follow();
    ReadEffectKeys();
    if (GameManager::instance->hudEnabled && isFree)
        ShowHelp();
}

/// Faster and slower; with Control nearer and further.
void SpectatorCamera::ReadWheel()
{
    const float steps = Input::mouseScrollDelta.y;
    if (steps == 0)
        return;
    // With the effect on, the wheel no longer changes speed or field of view. Focal length runs
    // from 0 to 2, with Control the aperture from 0 to 1.
    if (currentEffectType == ImageEffectType::DepthOfField)
    {
        const bool changesAperture = Input::GetKey(KeyCode::LeftControl);
        float& value = changesAperture ? depthOfField->aperture : depthOfField->focalLength;
        value = std::clamp(value + (steps > 0 ? 0.05f : -0.05f), 0.0f, changesAperture ? 1.0f : 2.0f);
    }
    else if (Input::GetKey(KeyCode::LeftControl))
        camera->fieldOfView -= (steps > 0 ? 1.0f : -1.0f) * std::clamp(camera->fieldOfView / 10, 0.1f, 2.0f);
    else
        speedMultiplier *= steps > 0 ? 1.3f : 1 / 1.3f;
}

void SpectatorCamera::Fly(float delta)
{
    Transform& eye = GetTransform();
    // Control wins over Shift. With Shift and one wheel step up the speed is 80 * 1.3 = 104.
    const float speed = Input::GetKey(KeyCode::LeftControl) ? 5.0f
                        : Input::GetKey(KeyCode::LeftShift) ? 80.0f
                                                            : 20.0f;
    // Forward is added but right and up are subtracted: a positive Horizontal goes left, a
    // positive Lean down.
    velocity = (eye.GetForward() * TamberInput::GetAxis(KeyBinds::Vertical) -
                eye.GetRight() * TamberInput::GetAxis(KeyBinds::Horizontal) -
                eye.GetUp() * TamberInput::GetAxis(KeyBinds::Lean)) *
               (speed * speedMultiplier);
    eye.SetPosition(eye.GetPosition() + (smooth ? smoothVelocity.Value() : velocity) * delta);

    angularVelocity =
        Vector3{-TamberInput::GetAxis(KeyBinds::AimY), -TamberInput::GetAxis(KeyBinds::AimX), 0} *
        (Options::GetScaledMouseSensitivity(OptionSlider::MouseSensitivity) * 4);
    const Vector3 angles = eye.GetLocalRotation().GetEuler();
    // Unlike the flight above, the turn isn't multiplied by delta; the full value is added each
    // frame. The angles are local, so under full lock they are relative to the target.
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
            // Follow doesn't update this while locked. Without it, the next frame would add all
            // the way the target has gone since.
            lastParentPosition = target->GetPosition();
            UnlockCameraParent();
        }
    }
    if (Input::GetMouseButtonDown(0))
    {
        const auto hit = Physics::Raycast({GetTransform().GetPosition(), GetTransform().GetForward()});
        // A click on something static or on nothing keeps the old target.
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
    // Catches both a right click and a target that was destroyed. The camera would otherwise stay
    // tied to a parent that no longer moves.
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
    // If the target went from x = 10 to 12, the camera moves by 2 as well and keeps its own
    // rotation.
    GetTransform().SetPosition(GetTransform().GetPosition() + place - lastParentPosition);
    lastParentPosition = place;
}

void SpectatorCamera::LockCameraParent()
{
    // The parent goes to the target before the camera is attached; the other way round it would
    // drag the camera along.
    cameraParent->SetPositionAndRotation(target->GetPosition(), target->GetRotation());
    GetTransform().SetParent(&*cameraParent);
}

void SpectatorCamera::UnlockCameraParent()
{
    GetTransform().SetParent(nullptr);
    // Tilt taken over from the target is dropped, so the horizon is level again.
    const Vector3 angles = GetTransform().GetRotation().GetEuler();
    GetTransform().SetRotation(Quaternion::Euler({angles.x, angles.y, 0}));
}

void SpectatorCamera::SwitchImageEffectMode()
{
    const bool isLast = currentEffectType == ImageEffectType::DepthOfField;
    currentEffectType = isLast ? ImageEffectType::None : ImageEffectType::DepthOfField;
    // Type and component must change together, because the wheel and the help go by the type.
    // depthOfField has to exist; ReadEffectKeys checks that before it calls.
    depthOfField->SetEnabled(!isLast);
}

void SpectatorCamera::DisableImageEffects()
{
    depthOfField->SetEnabled(false);
    currentEffectType = ImageEffectType::None;
}

void SpectatorCamera::ReadEffectKeys()
{
    constexpr float farthest = 9999, beyond = 10000; // metres
    if (!depthOfField)
        return;
    // Focus is set on release: while F is held, ShowHelp draws a cross to aim with. If the ray
    // meets nothing, the focus goes beyond its reach.
    if (currentEffectType == ImageEffectType::DepthOfField && Input::GetKeyUp(KeyCode::F))
    {
        const auto hit = Physics::Raycast({GetTransform().GetPosition(), GetTransform().GetForward()},
                                          farthest, Layers::shootable);
        depthOfField->focalDistance = hit ? hit->distance : beyond;
    }
    if (Input::GetKeyDown(KeyCode::I))
        Input::GetKey(KeyCode::LeftControl) ? DisableImageEffects() : SwitchImageEffectMode();
}

void SpectatorCamera::ShowHelp() const
{
    const auto write = [](float y, const std::string& key, const std::string& value = "") {
        const std::string text = Texts::GetValue(key) + value;
        const float top = Screen::size.y / 2 + y; // below the map
        // The black copy one unit to the right and below is drawn first, as a shadow that keeps
        // the text legible on bright ground.
        Overlay::Write(5, top + 1, text, {0, 0, 0, 1});
        Overlay::Write(4, top, text);
    };
    write(0, "按 I 切换画面效果，Ctrl+I 关闭画面效果。Home/End 隐藏界面");
    if (currentEffectType == ImageEffectType::None)
    {
        write(60, "镜头速度（滚轮）：", fmt::format("{:g}", speedMultiplier));
        write(80, "镜头视野（Ctrl+滚轮）：", fmt::format("{:g}", camera->fieldOfView));
        return;
    }
    write(40, "景深");
    write(60, "按 F 对焦");
    write(80, "焦距（滚轮）：", fmt::format("{:g}", depthOfField->focalLength));
    write(100, "光圈（Ctrl+滚轮）：", fmt::format("{:g}", depthOfField->aperture));
    if (Input::GetKey(KeyCode::F))
        Overlay::Write(Screen::size.x / 2 - 4, Screen::size.y / 2 - 8, "+");
}

/// Four times as fine as the screen, and without the display.
void SpectatorCamera::TakePicture() const
{
    constexpr int fineness = 4;
    camera->TakePicture(Folders::GetPersistent() + "/screenshot.png", fineness);
}
