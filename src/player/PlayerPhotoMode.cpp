#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/cameras/SpectatorCamera.h"
#include "soldiers/Actor.h"

void FpsActorController::TogglePhotoMode()
{
    if (GameManager::IsSpectating() || !disallowTogglePhotoModeAction.TrueDone())
        return;
    if (inPhotoMode)
        return DisablePhotoMode();
    if (SpectatorCamera::instance)
        SpectatorCamera::instance->GetGameObject().SetActive(true);
    else
        Instantiate(*GameManager::instance->spectatorCameraPrefab);
    EnablePhotoMode();
}

/// Soldiers who are far away or out of sight take up their posture for the picture.
void FpsActorController::EnablePhotoMode()
{
    if (inPhotoMode)
        return;
    disallowTogglePhotoModeAction.Start();
    HideFpModel();
    EnableThirdPersonRenderingMode();
    photoModeOverridenCamera = GetActiveCamera();
    if (photoModeOverridenCamera == fpCamera)
        UpdateThirdPersonCamera(true); // from inside his head there is little to be seen
    const Transform& eye =
        (photoModeOverridenCamera == fpCamera ? tpCamera : photoModeOverridenCamera)->GetTransform();
    const Vector3 angles = eye.GetRotation().GetEuler();
    SpectatorCamera::instance->GetTransform().SetPositionAndRotation(
        eye.GetPosition(), Quaternion::Euler({angles.x, angles.y, 0}));
    photoModeOverridenCamera->SetEnabled(false);
    fpViewModelCamera->SetEnabled(false);
    for (const Ref<Actor>& soldier : ActorManager::instance->actors)
        soldier->StartRoutine(soldier->ForceApplyAnimatorForTime(0.3f));
    GameManager::PauseGame();
    inPhotoMode = true;
}

void FpsActorController::DisablePhotoMode()
{
    if (GameManager::IsSpectating() || !inPhotoMode)
        return;
    ShowFpModel();
    if (firstPerson && !overrideCamera)
    {
        EnableFirstPersonRenderingMode();
        fpViewModelCamera->SetEnabled(true);
    }
    if (photoModeOverridenCamera)
        photoModeOverridenCamera->SetEnabled(true);
    if (audioListenerAutoParent)
        audioListenerAutoParent->ForceDetatch();
    SpectatorCamera::instance->GetGameObject().SetActive(false);
    GameManager::UnpauseGame();
    inPhotoMode = false;
}
