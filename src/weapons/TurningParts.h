#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumType.h"

class Seat;

/// Moves between two poses as the soldier in a seat aims and stops aiming.
class AimTransform : public Behaviour
{
public:
    static void Describe(Class<AimTransform>& type);
    void LateUpdate() override;

    Ref<Transform> idleTransform, aimTransform;
    float changeSpeed = 5; // a second, from 0 (idle) to 1
    Ref<Seat> userSeat;    // none: always aims

private:
    float aim = 0;
};

/// A hand wheel that turns with what it moves.
class AimingWheel : public Behaviour
{
public:
    enum class Axis
    {
        X,
        Y,
        Z
    };

    static void Describe(Class<AimingWheel>& type);
    void Update() override;

    Ref<Transform> target;
    float rotationMultiplier = 5;
    Axis axis = Axis::X;
};
void Describe(Enum<AimingWheel::Axis>& type);

/// A needle that shows how far one thing is turned against another.
class DeltaRotationIndicator : public Behaviour
{
public:
    static void Describe(Class<DeltaRotationIndicator>& type);
    void Update() override;

    Ref<Transform> target, relativeTo;
    Vector3 targetRotationAxis{0, 1, 0}, indicatorRotationAxis{0, 0, 1};
};
