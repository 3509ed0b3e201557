/*
 * Tilts a lever between its resting rotation and a forward one, depending on whether the car above
 * it in the hierarchy is in reverse gear.
 */
#include "vehicles/Shifter.h"

#include "engine/scene/Class.h"
#include "vehicles/ArcadeCar.h"

void Shifter::Describe(Class<Shifter>& type)
{
    type.Field("shiftForwardRotation", &Shifter::shiftForwardRotation);
    type.Field("shiftSpeed", &Shifter::shiftSpeed);
}

void Shifter::Awake()
{
    car = GetGameObject().FindInParents<ArcadeCar>();
    originalEuler = GetTransform().GetLocalRotation().GetEuler();
}

void Shifter::Update()
{
    const float target = car->IsInReverseGear() ? 0 : 1;
    // MoveTowards stops exactly on its target, so this exact comparison ends the work once the
    // lever has arrived.
    if (shiftAmount == target)
        return;
    shiftAmount = MoveTowards(shiftAmount, target, shiftSpeed * Time::delta);
    GetTransform().SetLocalRotation(Quaternion::Euler(originalEuler + shiftForwardRotation * shiftAmount));
}
