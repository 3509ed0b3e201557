/*
 * Turns a part of an aircraft towards the angle the pilot's input asks for, at a limited rate.
 * LateUpdate weighs the four input axes into one target, moves turnAmount towards it, and builds
 * the rotation from the pose stored in Awake. An empty seat gives a zero wish, which brings the
 * part back to rest.
 */
#include "vehicles/flying/ControlSurface.h"

#include "core/ModFailures.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "soldiers/ActorController.h"
#include "soldiers/Seat.h"

#include <algorithm>

void ControlSurface::Describe(Class<ControlSurface>& type)
{
    type.Field("seat", &ControlSurface::seat);
    type.Field("input", &ControlSurface::input);
    type.Field("rotation", &ControlSurface::rotation);
    type.Field("turnSpeed", &ControlSurface::turnSpeed);
    type.Field("isOneSided", &ControlSurface::isOneSided);
}

void ControlSurface::Awake()
{
    baseLocalEulerAngles = GetTransform().GetLocalRotation().GetEuler();
}

void ControlSurface::LateUpdate()
try
{
    const Vector4 wish = seat && seat->IsOccupied() ? seat->GetController().AirplaneInput() : Vector4();
    // With a throttle weight of -1, a throttle of -0.6 gives 0.6; a throttle of 0.6 gives -0.6,
    // which a one-sided part holds at 0.
    const float target = std::clamp(Dot(wish, input), isOneSided ? 0.0f : -1.0f, 1.0f);
    if (turnAmount == target)
        return;
    turnAmount = MoveTowards(turnAmount, target, turnSpeed * Time::delta);
    GetTransform().SetLocalRotation(Quaternion::Euler(baseLocalEulerAngles + rotation * turnAmount));
}
catch (const std::exception& error)
{
    HandleModException(error);
}
