#include "player/FpsActorController.h"

#include "core/Actor.h"
#include "core/GameManager.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "modes/SpawnPoint.h"

void FpsActorController::Describe(Class<FpsActorController>& type)
{
    type.Field("fpCamera", &FpsActorController::fpCamera);
    type.Field("tpCamera", &FpsActorController::tpCamera);
    type.Field("lqDistance", &FpsActorController::lqDistance);
}

void FpsActorController::Awake()
{
    instance = *this;
}

Ref<Camera> FpsActorController::GetActiveCamera() const
{
    return overrideCamera ? overrideCamera : tpCamera && tpCamera->IsEnabled() ? tpCamera : fpCamera;
}

void FpsActorController::SetOverrideCamera(Camera& camera)
{
    constexpr int firstPersonLayers = 1 << 18 | 1 << 19;
    DisableCameras();
    if (overrideCamera)
        overrideCamera->SetEnabled(false);
    camera.cullingMask &= ~firstPersonLayers;
    camera.SetEnabled(true);
    overrideCamera = camera;
}

void FpsActorController::CancelOverrideCamera()
{
    if (overrideCamera)
        overrideCamera->SetEnabled(false);
    overrideCamera = {};
    (firstPerson ? fpCamera : tpCamera)->SetEnabled(true);
}

void FpsActorController::DisableCameras()
{
    for (const Ref<Camera>& camera : {fpCamera, tpCamera})
        if (camera)
            camera->SetEnabled(false);
}

void FpsActorController::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    GetTransform().SetPositionAndRotation(position, rotation);
}

LoadoutSet FpsActorController::GetLoadout()
{
    return GameManager::instance->loadout;
}

Ref<SpawnPoint> FpsActorController::SelectedSpawnPoint()
{
    return {};
}
