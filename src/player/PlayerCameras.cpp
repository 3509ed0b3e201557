/*
 * Decides which camera shows the player's view and where it stands. The choice between first and
 * third person is remembered in firstPerson, and an override camera outranks both until it is
 * cancelled. Switching also decides whether his own body is drawn or only casts a shadow. Each
 * LateUpdate then clamps the pitch and places the third-person camera, before the victory or
 * attract camera may move it.
 */
#include "battle/ActorManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Time.h"
#include "engine/ui/Overlay.h"
#include "level/SceneryCamera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerKick.h"
#include "player/PlayerMovement.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/VictoryCamera.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

namespace
{
// The first mask holds layers 0 and 12, the only ones that stop the third-person camera; the
// second holds every layer but 18 and 19.
constexpr int CAMERA_LAYER_MASK = 1 << 0 | 1 << 12, OVERRIDE_CAMERA_LAYER_CULLING_MASK = ~(1 << 18 | 1 << 19);
}

Ref<Camera> FpsActorController::GetActiveCamera() const
{
    return overrideCamera ? overrideCamera : tpCamera && tpCamera->IsEnabled() ? tpCamera : fpCamera;
}

void FpsActorController::FirstPersonCamera()
{
    firstPerson = true;
    // While an override is active, only the choice is noted; CancelOverrideCamera carries it out
    // later.
    if (overrideCamera)
        return;
    tpCamera->SetEnabled(false);
    fpCamera->SetEnabled(true);
    fpViewModelCamera->SetEnabled(true);
    EnableFirstPersonRenderingMode();
}

void FpsActorController::ThirdPersonCamera()
{
    firstPerson = false;
    if (overrideCamera)
        return;
    DisableCameras();
    tpCamera->SetEnabled(true);
    EnableThirdPersonRenderingMode();
}

void FpsActorController::SetOverrideCamera(Camera& camera)
{
    DisableCameras();
    if (SceneryCamera::instance && SceneryCamera::instance->camera)
        SceneryCamera::instance->camera->SetEnabled(false);
    // Must come before the new camera is enabled: if the same camera is set twice, it is switched
    // off here and on again below.
    if (overrideCamera)
        overrideCamera->SetEnabled(false);
    camera.cullingMask &= OVERRIDE_CAMERA_LAYER_CULLING_MASK;
    camera.SetEnabled(true);
    overrideCamera = camera;
}

void FpsActorController::CancelOverrideCamera()
{
    if (overrideCamera)
        overrideCamera->SetEnabled(false);
    // Cleared before the calls below, because both return early while an override is set.
    overrideCamera = {};
    if (firstPerson)
        FirstPersonCamera();
    else
        ThirdPersonCamera();
}

void FpsActorController::DisableCameras()
{
    for (const Ref<Camera>& camera : {fpCamera, fpViewModelCamera, tpCamera})
        camera->SetEnabled(false);
}

void FpsActorController::EnableFirstPersonRenderingMode()
{
    ShowBody(false);
}

void FpsActorController::EnableThirdPersonRenderingMode()
{
    ShowBody(true);
}

/// His shadow stays in any case.
void FpsActorController::ShowBody(bool isSeen)
{
    // Renderers may have gone since the list was made, so empty ones are skipped.
    for (const Ref<MeshRenderer>& renderer : thirdpersonRenderers)
        if (renderer)
        {
            renderer->shadows = isSeen ? ShadowMode::On : ShadowMode::Only;
            renderer->Refresh();
        }
    actor->SetImposterShadowMode(isSeen ? ShadowMode::On : ShadowMode::Only);
}

void FpsActorController::SetFirstPersonCameraParent(Transform& parent, const Vector3& offset)
{
    // Position and rotation are both set afresh after the change of parent, so nothing of the old
    // seat or body pose remains.
    fpCameraRoot->SetParent(&parent, false);
    fpCameraRoot->SetLocalPosition(offset);
    fpCameraRoot->SetLocalRotation({});
}

void FpsActorController::ResetFirstPersonCameraParent()
{
    SetFirstPersonCameraParent(GetTransform(), {0, movement->GetEyeHeight(), 0});
}

void FpsActorController::HideFpModel()
{
    if (actor->activeWeapon)
        actor->activeWeapon->Hide();
}

void FpsActorController::ShowFpModel()
{
    if (actor->activeWeapon)
        actor->activeWeapon->Show();
}

void FpsActorController::LateUpdate()
{
    ClampPitch();
    kick->ShowLeg();
    killerView->Update();
    if (tpCamera->IsEnabled())
        UpdateThirdPersonCamera(false);
    if (victoryCamera->IsFlying())
        victoryCamera->Update();
    else if (attractMode)
        attractCamera->Update();
    ShowBlackout();
}

/// The mouse turns his head, unless his seat does.
void FpsActorController::FreeView()
{
    constexpr float returnSpeed = 400; // degrees per second
    bool& isFree = controller->mouseLook.isOn;
    isFree = !IsCursorFree() && IsMouseLookEnabled();
    // Once the mouse lets go, the view swings back to straight ahead rather than jumping: from 90
    // degrees aside it takes a little under a quarter of a second.
    if (!isFree && mouseViewLocked)
        fpCameraRoot->SetLocalRotation(
            RotateTowards(fpCameraRoot->GetLocalRotation(), {}, returnSpeed * Time::delta));
}

void FpsActorController::ClampPitch()
{
    constexpr float steepest = 87, upsideDown = 90; // degrees
    const Vector3 angles = fpCameraRoot->GetLocalRotation().GetEuler();
    // Signed angles are needed for the comparison: 350 degrees becomes -10 and passes, where the
    // raw value would look too steep.
    const float pitch = DeltaAngle(0, angles.x), roll = DeltaAngle(0, angles.z);
    // Writes only when a limit is broken. A pitch of 95 becomes 87; a roll of 120 is dropped to 0,
    // while one of 20 is kept.
    if (std::abs(pitch) > steepest || std::abs(roll) > upsideDown)
        fpCameraRoot->SetLocalRotation(Quaternion::Euler(
            {std::clamp(pitch, -steepest, steepest), angles.y, std::abs(roll) > upsideDown ? 0 : roll}));
}

void FpsActorController::ShowBlackout()
{
    // Starts black and clears as the action runs: a quarter of the way through, the opacity is
    // 0.75.
    if (!blackoutAction.TrueDone())
        Overlay::Fill(Color{0, 0, 0, Clamp01(1 - blackoutAction.Ratio())});
}

void FpsActorController::UpdateThirdPersonCamera(bool forceUseActorPosition)
{
    if (!allowPlayerControlledTpCamera)
        return;
    Transform& eye = tpCamera->GetTransform();
    eye.SetRotation(fpCamera->GetTransform().GetRotation());
    // After his death the pivot stays where it last was, so the camera doesn't chase the body
    // unless the caller forces it.
    if (!actor->dead || forceUseActorPosition)
        tpCameraPivot = actor->CenterPosition() + Vector3{0, 0.5f, 0};
    else if (killerView->IsOver())
        return;
    constexpr float distance = 3; // metres
    // Taken from the rotation just copied from the first-person camera, so that has to be set
    // first.
    const Vector3 back = -eye.GetForward();
    // A sphere rather than a ray keeps the camera from slipping close past edges. If it meets
    // something, the camera stands 0.15 metres off that surface; otherwise it is the full 3 metres
    // behind the pivot.
    const auto wall = Physics::Sweep(Probe::Sphere(tpCameraPivot, 0.3f), back, distance, CAMERA_LAYER_MASK);
    Vector3 place = wall ? wall->point + wall->normal * 0.15f : tpCameraPivot + back * distance;
    if (actor->immersedInWater)
        place.y = std::max(place.y, actor->waterHeight + 0.4f); // waves don't wash over it
    eye.SetPosition(place);
}
