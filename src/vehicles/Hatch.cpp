/*
 * Swings a flap between the rotation it was placed with and that rotation plus openRotation, as
 * its vehicle stops or swims.
 */
#include "vehicles/Hatch.h"

#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

void Hatch::Describe(Class<Hatch>& type)
{
    type.Field("openRotation", &Hatch::openRotation);
    type.Field("opensInWater", &Hatch::opensInWater);
    type.Field("openSpeed", &Hatch::openSpeed);
}

void Hatch::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    shutRotation = GetTransform().GetLocalRotation().GetEuler();
}

void Hatch::Update()
{
    // A water hatch ignores speed; the other kind must be both out of the water and still.
    const bool swims = vehicle->IsInWater(), isOpen = opensInWater ? swims : !swims && vehicle->IsStill();
    const float target = isOpen ? 1 : 0;
    if (openness == target)
        return;
    openness = MoveTowards(openness, target, openSpeed * Time::delta);
    GetTransform().SetLocalRotation(Quaternion::Euler(shutRotation + openRotation * openness));
}
