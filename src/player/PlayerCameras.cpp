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
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int CAMERA_LAYER_MASK = 1 << 0 | 1 << 12, OVERRIDE_CAMERA_LAYER_CULLING_MASK = ~(1 << 18 | 1 << 19);
}

Ref<Camera> FpsActorController::GetActiveCamera() const
{
    return overrideCamera ? overrideCamera : tpCamera && tpCamera->IsEnabled() ? tpCamera : fpCamera;
}

void FpsActorController::FirstPersonCamera()
{
    firstPerson = true;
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
    fpCameraRoot->SetParent(&parent, false);
    fpCameraRoot->SetLocalPosition(offset);
    fpCameraRoot->SetLocalRotation({});
}

void FpsActorController::ResetFirstPersonCameraParent()
{
    SetFirstPersonCameraParent(GetTransform(), {0, cameraHeight, 0});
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
    if (kickAnimation)
        kickAnimation->SetActive(fpCamera->IsEnabled() && IsKicking());
    if (allowPlayerControlledTpCamera && !faceKillerAction.TrueDone() && killer)
        LookAtKiller();
    else
        tpCamera->fieldOfView = 60;
    if (tpCamera->IsEnabled())
        UpdateThirdPersonCamera(false);
    if (playingVictoryAnimation)
        UpdateVictoryCamera();
    else if (attractMode)
        UpdateAttractMode();
    ShowBlackout();
}

void FpsActorController::ClampPitch()
{
    constexpr float steepest = 87, upsideDown = 90; // degrees
    const Vector3 angles = fpCameraRoot->GetLocalRotation().GetEuler();
    const float pitch = DeltaAngle(0, angles.x), roll = DeltaAngle(0, angles.z);
    if (std::abs(pitch) > steepest || std::abs(roll) > upsideDown)
        fpCameraRoot->SetLocalRotation(Quaternion::Euler(
            {std::clamp(pitch, -steepest, steepest), angles.y, std::abs(roll) > upsideDown ? 0 : roll}));
}

void FpsActorController::ShowBlackout()
{
    if (!blackoutAction.TrueDone())
        Overlay::Fill(Color{0, 0, 0, Clamp01(1 - blackoutAction.Ratio())});
}

void FpsActorController::UpdateThirdPersonCamera(bool forceUseActorPosition)
{
    if (!allowPlayerControlledTpCamera)
        return;
    Transform& eye = tpCamera->GetTransform();
    eye.SetRotation(fpCamera->GetTransform().GetRotation());
    if (!actor->dead || forceUseActorPosition)
        tpCameraPivot = actor->CenterPosition() + Vector3{0, 0.5f, 0};
    else if (faceKillerAction.TrueDone())
        return;
    constexpr float distance = 3; // metres
    const Vector3 back = -eye.GetForward();
    const auto wall = Physics::Sweep(Probe::Sphere(tpCameraPivot, 0.3f), back, distance, CAMERA_LAYER_MASK);
    Vector3 place = wall ? wall->point + wall->normal * 0.15f : tpCameraPivot + back * distance;
    if (actor->immersedInWater)
        place.y = std::max(place.y, actor->waterHeight + 0.4f); // waves don't wash over it
    eye.SetPosition(place);
}

/// After his death the player's eyes turn to who has shot him, around the place where he fell: from there he
/// was to be seen. Then they come nearer for a moment and go back, as long as nothing stands in between.
void FpsActorController::LookAtKiller()
{
    constexpr float usualFov = 60;
    const Vector3 eye = tpCamera->GetTransform().GetPosition(), way = killer->Position() - eye + Vector3::up;
    const float closeFov = std::min(usualFov, std::atan2(10.0f, Length(way)) * degreesPerRadian),
                ratio = faceKillerAction.Ratio(), turn = Clamp01((ratio - 0.1f) * 6),
                zoom = Clamp01((ratio - 0.2f) * 1.1f);
    const bool isInSight = ActorManager::CanSeeRayTest(*actor, *killer, eye, killer->CenterPosition());
    killerInSight = MoveTowards(killerInSight, isInSight ? 1.0f : 0.0f, 2 * Time::delta);
    fpCameraRoot->SetRotation(Lerp(faceKillerOrigin, Quaternion::LookRotation(way), SmoothStep(0, 1, turn)));
    tpCamera->fieldOfView =
        Lerp(usualFov, closeFov, killerInSight * SmoothStep(0, 1, 2 * std::sin(2 * pi * zoom)));
}
