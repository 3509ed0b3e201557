/*
 * Brakes a body by a different amount along each of three axes. The velocity is turned into those
 * axes, scaled there against the motion, and turned back into a force for the world.
 */
#include "vehicles/boats/DirectionalDragForce.h"

#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

void DirectionalDragForce::Describe(Class<DirectionalDragForce>& type)
{
    type.Field("forwardDrag", &DirectionalDragForce::forwardDrag);
    type.Field("sideDrag", &DirectionalDragForce::sideDrag);
    type.Field("upwardsDrag", &DirectionalDragForce::upwardsDrag);
    type.Field("directionMatrixOverride", &DirectionalDragForce::directionMatrixOverride);
    type.Field("forceApplyPoint", &DirectionalDragForce::forceApplyPoint);
}

void DirectionalDragForce::Awake()
{
    rigidbody = GetGameObject().FindInParents<Rigidbody>();
}

void DirectionalDragForce::FixedUpdate()
{
    // A force would wake a body that has come to rest.
    if (rigidbody->IsSleeping())
        return;
    const Quaternion axes =
        (directionMatrixOverride ? *directionMatrixOverride : GetTransform()).GetRotation();
    // With a sideDrag of 2 and a forwardDrag of 0.5, a local velocity of (1, 0, 4) gives (-2, 0,
    // -2): sliding sideways is braked far harder than moving ahead.
    const Vector3 velocity = Inverse(axes) * rigidbody->GetVelocity();
    const Vector3 force = axes * (velocity * Vector3(-sideDrag, -upwardsDrag, -forwardDrag));
    rigidbody->AddForceAtPosition(
        force, forceApplyPoint ? forceApplyPoint->GetPosition() : rigidbody->GetWorldCenterOfMass(),
        ForceMode::Acceleration);
}
