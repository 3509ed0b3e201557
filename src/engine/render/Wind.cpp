/*
 * Turns an active Wind into a vector along the ground.
 */
#include "engine/render/Wind.h"

#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"

void Wind::Describe(Class<Wind>& type)
{
    type.Field("strength", &Wind::strength).Edit(1).Range(0, 3);
}

Vector3 Wind::Get()
{
    constexpr Vector3 breeze{0.86f, 0, 0.51f};
    const Wind* const wind = FindActive<Wind>();
    if (!wind)
        return breeze;
    const Vector3 ahead = wind->GetTransform().GetForward();
    // Height is dropped before normalizing, so an object that tilts somewhat still blows at full
    // strength.
    return Normalize(Vector3{ahead.x, 0, ahead.z}) * wind->strength;
}
