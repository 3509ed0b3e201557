/*
 * Drives three visual parts from the state of other objects: one blends between two poses, one
 * turns a wheel with a target, and one turns a needle by a relative rotation. They share no state.
 * The blend runs in LateUpdate, the two others in Update.
 */
#include "weapons/TurningParts.h"

#include "core/ModFailures.h"
#include "engine/scene/Class.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"

void AimTransform::Describe(Class<AimTransform>& type)
{
    type.Field("idleTransform", &AimTransform::idleTransform);
    type.Field("aimTransform", &AimTransform::aimTransform);
    type.Field("changeSpeed", &AimTransform::changeSpeed);
    type.Field("userSeat", &AimTransform::userSeat);
}

void AimTransform::LateUpdate()
{
    const bool isAiming = !userSeat || (userSeat->IsOccupied() && userSeat->occupant->aiming);
    // At a speed of 5 the full change takes 0.2 seconds. A change of mind halfway turns back from
    // the value reached.
    aim = MoveTowards(aim, isAiming ? 1 : 0, Time::delta * changeSpeed);
    // Eases both ends of the movement: an aim of 0.25 gives a share of about 0.16.
    const float share = SmoothStep(0, 1, aim);
    // Both poses are read in world space each frame, so the part follows them when they move.
    GetTransform().SetPositionAndRotation(
        Lerp(idleTransform->GetPosition(), aimTransform->GetPosition(), share),
        Slerp(idleTransform->GetRotation(), aimTransform->GetRotation(), share));
}

void Describe(Enum<AimingWheel::Axis>& type)
{
    type.Value("X", AimingWheel::Axis::X).Value("Y", AimingWheel::Axis::Y).Value("Z", AimingWheel::Axis::Z);
}

void AimingWheel::Describe(Class<AimingWheel>& type)
{
    type.Field("target", &AimingWheel::target);
    type.Field("rotationMultiplier", &AimingWheel::rotationMultiplier);
    type.Field("axis", &AimingWheel::axis);
}

void AimingWheel::Update()
{
    const Vector3 turned = target->GetLocalRotation().GetEuler();
    float angle = axis == Axis::X ? turned.x : axis == Axis::Y ? turned.y : turned.z;
    // Makes the angle signed before it is scaled. With a multiplier of 0.5, 350 degrees becomes
    // -10 and gives -5, where the raw value would give 175.
    if (angle > 180)
        angle -= 360;
    const Vector3 own = GetTransform().GetLocalRotation().GetEuler();
    GetTransform().SetLocalRotation(Quaternion::Euler({own.x, own.y, angle * rotationMultiplier}));
}

void DeltaRotationIndicator::Describe(Class<DeltaRotationIndicator>& type)
{
    type.Field("target", &DeltaRotationIndicator::target);
    type.Field("relativeTo", &DeltaRotationIndicator::relativeTo);
    type.Field("targetRotationAxis", &DeltaRotationIndicator::targetRotationAxis);
    type.Field("indicatorRotationAxis", &DeltaRotationIndicator::indicatorRotationAxis);
}

void DeltaRotationIndicator::Update()
try
{
    // The rotation that leads from relativeTo to target, as Euler angles. The dot product then
    // picks out the wanted axis: with the defaults, a turn about y becomes one about z.
    const Vector3 turned = (target->GetRotation() * Inverse(relativeTo->GetRotation())).GetEuler();
    GetTransform().SetLocalRotation(
        Quaternion::Euler(indicatorRotationAxis * Dot(turned, targetRotationAxis)));
}
catch (const std::exception& error)
{
    // The function try block covers the whole body, so an exception from it ends up here.
    HandleModException(error);
}
