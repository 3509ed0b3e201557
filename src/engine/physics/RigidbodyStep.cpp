// What a body adds to a step of the simulation.
#include "engine/physics/Rigidbody.h"

#include "engine/math/Maths.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Simulation.h"

#include <algorithm>
#include <cmath>

void Rigidbody::BeforeStep(float seconds)
{
    btRigidBody& moving = Get();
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
    LimitSpin();
    LimitPushOut(seconds);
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
    const Vector3 place = FromBullet(body->getWorldTransform().getOrigin()), way = place - lastPlace;
    const float length = Length(way);
    if (length < width / 4)
        return; // contacts alone hold it, and the ray can wait
    const float skin = std::min(0.05f, width / 4);
    Vector3 normal;
    if (!Simulation::FindGround({lastPlace, way / length}, length + skin, GetGameObject().GetLayer(), normal))
    {
        lastPlace = place;
        return;
    }
    PutCenter(lastPlace);
    const Vector3 velocity = FromBullet(body->getLinearVelocity());
    body->setLinearVelocity(ToBullet(velocity - normal * Dot(velocity, normal)));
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
