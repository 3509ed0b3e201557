/*
 * Reports a box to ActorManager shortly after the start and tells whether a position lies in it.
 */
#include "places/SpeedLimitZone.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

void SpeedLimitZone::Describe(Class<SpeedLimitZone>& type)
{
    type.Field("speedMultiplier", &SpeedLimitZone::speedMultiplier);
    type.Method("Register", &SpeedLimitZone::Register);
}

void SpeedLimitZone::Start()
{
    // The method is called by its name, so this string must match the one in Describe.
    Invoke("Register", 0.1f);
}

void SpeedLimitZone::Register()
{
    ActorManager::RegisterSpeedLimitZone(*this);
}

bool SpeedLimitZone::IsInside(const Vector3& position) const
{
    // Abs folds the box onto one corner, so one comparison for each axis covers both sides.
    const Vector3 place = Abs(GetTransform().InverseTransformPoint(position));
    return place.x < 0.5f && place.y < 0.5f && place.z < 0.5f;
}
