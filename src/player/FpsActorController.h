#pragma once

#include "core/IdleController.h"
#include "engine/math/Matrix.h"

class Camera;

/// The player's soldier does what the player wants.
class FpsActorController : public IdleController
{
public:
    static void Describe(Class<FpsActorController>& type);

    void Awake() override;

    Ref<Camera> GetActiveCamera() const;
    void SetOverrideCamera(Camera& camera);
    void CancelOverrideCamera();
    void DisableCameras();
    void EnableFirstPersonRenderingMode() {}
    void EnableThirdPersonRenderingMode() {}
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
    void ScopeBlackout() {}
    void BulletFlyby(const Vector3& /*position*/, float /*pitch*/) {}
    static bool IsCursorFree() { return false; }

    LoadoutSet GetLoadout() override;
    Ref<SpawnPoint> SelectedSpawnPoint() override;
    Ref<Squad> GetSquad() override { return playerSquad; }

    static inline Ref<FpsActorController> instance;

    Ref<Squad> playerSquad;
    Ref<Camera> fpCamera, tpCamera, overrideCamera;
    Matrix activeCameraWorldToLocalMatrix, activeCameraLocalToWorldMatrix;
    float lqDistance = 300; // metres from which on bots are hidden
    bool firstPerson = true, inPhotoMode = false, attractMode = false, allowPlayerControlledTpCamera = false;
};
