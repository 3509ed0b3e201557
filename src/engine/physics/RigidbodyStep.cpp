// What a body adds to a step of the simulation.
#include "engine/physics/Rigidbody.h"

#include "engine/physics/Bullet.h"
#include "engine/physics/DrivenJoint.h"
#include "engine/physics/Simulation.h"

#include <algorithm>
#include <cmath>

void Rigidbody::BeforeStep(float seconds)
{
    btRigidBody& moving = Get();
    if (isKinematic && parts.empty())
        return; // a soldier on his feet: nothing can touch it
    if (!moving.isInWorld())
        Simulation::Add(moving);
    if (!moving.isActive() || isKinematic)
        return;
    const btVector3& inertia = moving.getLocalInertia();
    const float slow = std::sqrt(2 * sleepThreshold),
                arm = std::sqrt((inertia.x() + inertia.y() + inertia.z()) / 3 / mass);
    moving.setSleepingThresholds(slow, arm > 0 ? slow / arm : slow);
    moving.setLinearVelocity(moving.getLinearVelocity() * std::max(0.0f, 1 - drag * seconds));
    moving.setAngularVelocity(moving.getAngularVelocity() * std::max(0.0f, 1 - angularDrag * seconds));
    moving.setAnisotropicFriction({sideGrip, 1, sideGrip});
    LimitSpin();
    if (useGravity)
        moving.applyCentralForce(ToBullet(Physics::gravity * mass));
    velocityBefore = FromBullet(moving.getLinearVelocity());
    spinBefore = FromBullet(moving.getAngularVelocity());
    placeBefore = FromBullet(moving.getWorldTransform().getOrigin());
}

void Rigidbody::AfterStep(float seconds)
{
    if (!body->isActive() || isKinematic)
        return;
    if (body->getNumConstraintRefs() > 0 && body->getDeactivationTime() > 0) // joints tremble a little
        body->setDeactivationTime(body->getDeactivationTime() + seconds);    // so have half the patience
    LimitSpin();
    LimitPushOut(seconds);
    Rejoin();
    HoldBack();
    WritePose();
}

void Rigidbody::LimitSpin()
{
    const btVector3& spin = body->getAngularVelocity();
    if (const float speed = spin.length(); speed > maxAngularVelocity)
        body->setAngularVelocity(spin * (maxAngularVelocity / speed));
}

/// Whatever lies inside something else is pushed out, which adds to the way but not to the speed.
void Rigidbody::LimitPushOut(float seconds)
{
    const Vector3 place = FromBullet(body->getWorldTransform().getOrigin());
    const Vector3 push = place - placeBefore - FromBullet(body->getLinearVelocity()) * seconds;
    const Vector3 excess = push - ClampLength(push, maxDepenetrationVelocity * seconds);
    if (excess != Vector3())
        PutCenter(place - excess);
}

/// Ground has no inside that would push anything out again, so a body's centre must never pass its surface.
/// Bullet's own continuous detection lets every fourth body through that falls at 40 m/s.
void Rigidbody::HoldBack()
{
    const Vector3 place = FromBullet(body->getWorldTransform().getOrigin());
    if (Distance(place, lastPlace) < width / 4)
        return; // contacts alone hold it, and the ray can wait
    const float skin = std::min(0.05f, width / 4);
    const auto findGround = [&](const Vector3& to) {
        const Vector3 way = to - lastPlace;
        return Simulation::FindGround({lastPlace, Normalize(way)}, Length(way) + skin,
                                      GetGameObject().GetLayer());
    };
    const auto ground = findGround(place);
    if (!ground)
    {
        lastPlace = place;
        return;
    }
    const Vector3 along = place + ground->normal * (skin - Dot(place - ground->point, ground->normal));
    Vector3 velocity; // none where it is stuck in a corner
    if (!findGround(along))
    {
        lastPlace = along;
        velocity = FromBullet(body->getLinearVelocity());
        velocity -= ground->normal * std::min(0.0f, Dot(velocity, ground->normal));
    }
    PutCenter(lastPlace);
    body->setLinearVelocity(ToBullet(velocity));
}

/// A limb that hangs behind something begins anew in the middle of the one that holds it.
void Rigidbody::Rejoin()
{
    constexpr int patience = 15; // steps: a hard fall tears joints too, but only for a moment
    const DrivenJoint* torn = nullptr;
    for (int i = 0; i < body->getNumConstraintRefs(); ++i)
        if (const auto& joint = static_cast<const DrivenJoint&>(*body->getConstraintRef(i));
            &joint.getRigidBodyB() == body.get() && joint.GetGap() > 0.1f)
            torn = &joint;
    tornSteps = torn ? tornSteps + 1 : 0;
    if (tornSteps < patience)
        return;
    tornSteps = 0; // begun anew in every step, it would pull the others along for ever
    const btRigidBody& parent = torn->getRigidBodyA();
    lastPlace = FromBullet(parent.getWorldTransform().getOrigin());
    PutCenter(lastPlace);
    body->setLinearVelocity(parent.getLinearVelocity());
    body->setAngularVelocity(parent.getAngularVelocity());
}

void Rigidbody::PutCenter(const Vector3& place)
{
    body->getWorldTransform().setOrigin(ToBullet(place));
    body->setInterpolationWorldTransform(body->getWorldTransform());
}

Vector3 Rigidbody::GetVelocityBeforeStep(const Vector3& point) const
{
    return velocityBefore + Cross(spinBefore, point - placeBefore);
}
