#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Vehicle;

/// A sprung wheel that feels the ground with a ray. Its vehicle asks for the push and applies it.
class CarWheel : public Behaviour
{
public:
    static void Describe(Class<CarWheel>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    void UpdateWheel();

    float suspensionHeight = 0.5f, wheelRadius = 0.3f;       // metres
    float suspensionAcceleration = 10, suspensionDrag = 100; // at full load
    Ref<Transform> wheelModel;                               // its axle is the z axis
    Ref<Transform> speedSampleTransform;                     // none: the vehicle's speed turns it
    bool rotate = true, invertRotation = false;
    float turnAngle = 20; // degrees at full steer

    float suspensionLoad = 0; // 0 in the air, 1 fully pressed in
    bool isTouchingGround = false;
    Vector3 acceleration, touchGroundWorldPoint;

private:
    Ref<Vehicle> vehicle;
    Vector3 localRayOrigin, localDownVector, localOriginPosition;
    float turn = 0, spin = 0;
};
