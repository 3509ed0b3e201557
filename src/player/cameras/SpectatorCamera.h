#pragma once

#include "core/MeanFilter.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Camera;
class DepthOfField;

/// The eye of those who only watch: it flies where the keys lead, or follows what was clicked.
class SpectatorCamera : public Behaviour
{
public:
    enum class ImageEffectType
    {
        None,
        DepthOfField
    };

    void Awake() override;
    void FixedUpdate() override;
    void LateUpdate() override;

    void LockCameraParent();
    void UnlockCameraParent();
    void SwitchImageEffectMode();
    void DisableImageEffects();

    static inline Ref<SpectatorCamera> instance;

    Ref<Camera> camera;
    Ref<DepthOfField> depthOfField;
    ImageEffectType currentEffectType = ImageEffectType::None;
    float speedMultiplier = 1;

private:
    void ReadWheel();
    void Fly(float delta);
    void ChooseTarget();
    void Follow();
    void ReadEffectKeys();
    void ShowHelp() const;
    void TakePicture() const;

    Vector3 velocity, angularVelocity; // metres and degrees a second
    MeanFilterVector3 smoothVelocity{60}, smoothAngularVelocity{60};
    bool smooth = false, fullLock = false, hadTarget = false;
    Ref<Transform> cameraParent, target;
    Vector3 lastParentPosition;
};
