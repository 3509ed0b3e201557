#pragma once

#include "core/Spring.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Camera;
class Vehicle;

// How the player looks out of vehicles, and at them. Each works while its own camera is enabled.

/// From a seat: it looks where the player looks, and the vehicle shakes it.
class FirstPersonCameraLook : public Behaviour
{
public:
    static void Describe(Class<FirstPersonCameraLook>& type);

    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;

    float maxHeadBobOffset = 0.3f; // metres
    float headBobPositionWeight = 0.4f, headBobRecoilKickWeight = 0;
    Spring cameraSpring{50, 5, {}, {}, 2};

private:
    Ref<Camera> camera;
    Ref<Vehicle> vehicle;
    Vector3 originPosition;
};

/// From behind: it circles the vehicle as the player looks around, and lags when that gains speed.
class ThirdPersonCameraLook : public Behaviour
{
public:
    static constexpr float BOB_PER_DISTANCE = 0.05f, MAX_SPRING_OFFSET = 5;

    static void Describe(Class<ThirdPersonCameraLook>& type);

    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;

    bool useWorldUpDirection = true;
    float positionBobWeight = 1, bobDistanceMultiplier = 1;
    Spring cameraSpring{20, 5, {}, {}, 1};

private:
    static Ref<Transform> FindBarrel();
    void StepBack(const Vector3& needed);

    Ref<Camera> camera;
    Ref<Vehicle> vehicle;
    Vector3 localOffset; // from what it is mounted on
    Vector3 setback;     // from there, as it looks, before what would hide the vehicle
};
