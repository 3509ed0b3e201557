/*
 * Each LateUpdate sends a ray straight down and sets the object on the walkable ground it meets.
 * The height found is kept for the next frame, where it may be the base of the ray.
 */
#include "level/RaycastToGround.h"

#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"

void RaycastToGround::Describe(Class<RaycastToGround>& type)
{
    type.Field("firstRayOriginStartVerticalOffset", &RaycastToGround::firstRayOriginStartVerticalOffset);
    type.Field("firstRayLengthBelowOrigin", &RaycastToGround::firstRayLengthBelowOrigin);
    type.Field("rayOriginStartVerticalOffset", &RaycastToGround::rayOriginStartVerticalOffset);
    type.Field("rayLengthBelowOrigin", &RaycastToGround::rayLengthBelowOrigin);
    type.Field("allowIncrementalRayOrigin", &RaycastToGround::allowIncrementalRayOrigin);
    type.Field("offsetChildren", &RaycastToGround::offsetChildren);
}

void RaycastToGround::Start()
{
    // The first ray may already start from this height, before any ground has been found.
    yLastFrame = GetTransform().GetPosition().y;
}

void RaycastToGround::LateUpdate()
{
    const float above = isFirstRay ? firstRayOriginStartVerticalOffset : rayOriginStartVerticalOffset,
                below = isFirstRay ? firstRayLengthBelowOrigin : rayLengthBelowOrigin;
    isFirstRay = false;
    const Vector3 place = GetTransform().GetPosition();
    const float base = allowIncrementalRayOrigin ? yLastFrame : place.y;
    // The length covers both parts. With an object at 3 and 1 metre each way, the ray runs from 4
    // down to 2; ground at 2.6 moves the object by -0.4.
    const auto ground =
        Physics::Raycast({{place.x, base + above, place.z}, -Vector3::up}, above + below, Layers::walkable);
    // Without ground the way becomes 0 and everything stays where it is.
    yLastFrame = ground ? ground->point.y : place.y;
    const Vector3 way{0, yLastFrame - place.y, 0};
    GetTransform().SetPosition(place + way);
    for (const Ref<Transform>& child : offsetChildren)
        child->SetPosition(child->GetPosition() + way);
}
