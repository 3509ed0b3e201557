/*
 * Sets a body's linear and angular drag anew in each physics step from its velocity. Awake stores
 * the drag the body starts with, and FixedUpdate adds to that stored base rather than to the
 * current value, so the drag cannot pile up from step to step.
 */
#include "vehicles/flying/AircraftDrag.h"

#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"

#include <cmath>

void AircraftDrag::Describe(Class<AircraftDrag>& type)
{
    type.Field("forwardDragGain", &AircraftDrag::forwardDragGain);
    type.Field("sideDragGain", &AircraftDrag::sideDragGain);
    type.Field("upDragGain", &AircraftDrag::upDragGain);
    type.Field("forwardAngularDragGain", &AircraftDrag::forwardAngularDragGain);
    type.Field("sideAngularDragGain", &AircraftDrag::sideAngularDragGain);
    type.Field("upAngularDragGain", &AircraftDrag::upAngularDragGain);
}

void AircraftDrag::Awake()
{
    rigidbody = GetComponent<Rigidbody>();
    baseDrag = rigidbody->drag;
    baseAngularDrag = rigidbody->angularDrag;
}

void AircraftDrag::FixedUpdate()
{
    const Vector3 velocity = rigidbody->GetRelativeVelocity();
    // Without the signs, sliding left slows the body as much as sliding right: at x = -20 a
    // sideDragGain of 0.01 adds 0.2.
    const Vector3 speed{std::abs(velocity.x), std::abs(velocity.y), std::abs(velocity.z)};
    rigidbody->drag = baseDrag + Dot(speed, {sideDragGain, upDragGain, forwardDragGain});
    rigidbody->angularDrag =
        baseAngularDrag + Dot(speed, {sideAngularDragGain, upAngularDragGain, forwardAngularDragGain});
}
