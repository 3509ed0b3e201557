/*
 * Sets the rotation of flight symbols in LateUpdate, independently of how their parent is turned.
 * One swings towards the velocity; the other two take the parent's angles and zero the roll, or
 * both pitch and roll.
 */
#include "ui/guides/FlightGuides.h"

#include "engine/physics/Rigidbody.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/Time.h"

void HeadingGuide::Awake()
{
    body = GetGameObject().FindInParents<Rigidbody>();
}

void HeadingGuide::LateUpdate()
{
    constexpr float turnSpeed = 200, leastSpeed = 0.2f; // degrees and metres per second
    const Vector3 velocity = body->GetVelocity();
    // A velocity near zero has no useful direction, so the guide then turns back to its parent's
    // rotation.
    const Quaternion goal = Length(velocity) > leastSpeed
                                ? Quaternion::LookRotation(velocity, body->GetTransform().GetUp())
                                : ParentOf(*this).GetRotation();
    GetTransform().SetRotation(RotateTowards(GetTransform().GetRotation(), goal, turnSpeed * Time::delta));
}

void RollGuide::LateUpdate()
{
    const Vector3 angles = ParentOf(*this).GetRotation().GetEuler();
    GetTransform().SetRotation(Quaternion::Euler({angles.x, angles.y, 0}));
}

void PitchRollGuide::LateUpdate()
{
    const Vector3 angles = ParentOf(*this).GetRotation().GetEuler();
    GetTransform().SetRotation(Quaternion::Euler({0, angles.y, 0}));
}
