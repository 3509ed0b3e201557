// What a body is made of, and where it is.
#include "engine/physics/Rigidbody.h"

#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Simulation.h"

#include <BulletCollision/CollisionShapes/btEmptyShape.h>

#include <algorithm>
#include <cmath>
#include <utility>

void Rigidbody::Include(Collider& collider)
{
    if (collider.shape->isConcave())
        collider.Build(); // it has been ground, made of triangles, and becomes a hull
    collider.body = this;
    const Quaternion back = Inverse(GetTransform().GetRotation());
    parts.push_back({&collider, collider.shape, back * (collider.form.center - GetTransform().GetPosition()),
                     back * collider.form.rotation});
    isStale = true;
}

void Rigidbody::Exclude(Collider& collider)
{
    collider.body = nullptr;
    std::erase_if(parts, [&](const Part& part) { return part.collider == &collider; });
    isStale = true;
}

/// The collider has moved: with the body, or by itself, as one on a turret does.
void Rigidbody::Follow(const Collider& collider)
{
    const Quaternion back = Inverse(GetTransform().GetRotation());
    const Vector3 place = back * (collider.form.center - GetTransform().GetPosition());
    const Quaternion turn = back * collider.form.rotation;
    Part& part = *std::ranges::find(parts, &collider, &Part::collider);
    if (Distance(place, part.position) < 0.001f && std::fabs(Dot(turn, part.rotation)) > 0.99999f)
        return;
    part.position = place;
    part.rotation = turn;
    if (!isStale)
        Assemble();
}

void Rigidbody::Arrange()
{
    isStale = false;
    if (!body)
        body = std::make_unique<btRigidBody>(0, nullptr, nullptr);
    body->setUserPointer(this);
    body->setDamping(0, 0);
    body->setFlags(0); // no gyroscopic torque: spinning wrecks calm down

    Vector3 middle;
    float volume = 0;
    for (const Part& part : parts)
    {
        btVector3 low, high;
        part.shape->getAabb(btTransform::getIdentity(), low, high);
        const btVector3 size = high - low;
        middle += part.position * (size.x() * size.y() * size.z());
        volume += size.x() * size.y() * size.z();
    }
    weight = {}; // to be worked out anew
    if (!hasOwnCenter)
        centerOfMass = volume > 0 ? middle / volume : Vector3();
    Joint::Release(*this); // joints count from the centre
    Assemble();
    Place();
}

/// Bullet turns a body about its origin, so its shape is put together around the centre of mass.
void Rigidbody::Assemble()
{
    static btEmptyShape nothing;
    btCollisionShape* shape = &nothing;
    const auto previous = std::move(compound);
    if (parts.size() == 1 && Dot(parts[0].rotation, Quaternion()) > 0.999999f &&
        Distance(parts[0].position, centerOfMass) < 1e-4f)
        shape = parts[0].shape.get();
    else if (!parts.empty())
    {
        auto whole = std::make_unique<btCompoundShape>();
        for (const Part& part : parts)
            whole->addChildShape(ToBullet(part.position - centerOfMass, part.rotation), part.shape.get());
        shape = whole.get();
        compound = std::move(whole);
    }
    body->setCollisionShape(shape);
    btVector3 low, high;
    shape->getAabb(btTransform::getIdentity(), low, high);
    width = (high - low)[(high - low).minAxis()];
    Simulation::ForgetContacts(*body); // they are remembered relative to the old centre

    float friction = 1, bounciness = 0;
    for (const Part& part : parts)
    {
        friction = std::min(friction, part.collider->friction);
        bounciness = std::max(bounciness, part.collider->bounciness);
    }
    body->setFriction(friction);
    body->setRestitution(bounciness);
}

void Rigidbody::Weigh(const Weight& wanted)
{
    const bool turnsKinematic = isKinematic != body->isKinematicObject();
    const bool changesSides = detectCollisions != body->hasContactResponse();
    weight = wanted;
    btVector3 inertia = btVector3(1, 1, 1) * mass;
    if (!parts.empty())
        body->getCollisionShape()->calculateLocalInertia(mass, inertia);
    if (ownInertia != Vector3())
        inertia = ToBullet(ownInertia);
    inertia.setMax(btVector3(1, 1, 1) * (inertia[inertia.maxAxis()] * leastInertia));
    body->setMassProps(isKinematic ? 0 : mass, isKinematic ? btVector3(0, 0, 0) : inertia);

    const auto isFree = [&](int flag) { return constraints & flag ? 0.0f : 1.0f; };
    const btVector3 turns(isFree(FreezeRotationX), isFree(FreezeRotationY), isFree(FreezeRotationZ));
    const btMatrix3x3& axes = body->getWorldTransform().getBasis();
    body->setInvInertiaDiagLocal(body->getInvInertiaDiagLocal() * turns);
    body->setLinearFactor({isFree(FreezePositionX), isFree(FreezePositionY), isFree(FreezePositionZ)});
    body->setAngularVelocity(axes * ((body->getAngularVelocity() * axes) * turns));
    body->updateInertiaTensor(); // joints would go on turning a body that just became kinematic
    if (turnsKinematic || changesSides)
    {
        Simulation::Remove(*body); // until the next step
        body->setCollisionFlags((isKinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0) |
                                (detectCollisions ? 0 : btCollisionObject::CF_NO_CONTACT_RESPONSE));
    }
}

/// The game has moved the object, unless this is only what the last step wrote.
void Rigidbody::ReadPose()
{
    hasMoved = false;
    const Transform::WorldPose& pose = GetTransform().GetWorld();
    if (pose.position != position || pose.rotation != rotation)
        Place();
}

void Rigidbody::Place()
{
    const Transform::WorldPose& pose = GetTransform().GetWorld();
    position = pose.position;
    rotation = pose.rotation;
    lastPlace = position + rotation * centerOfMass;
    body->setWorldTransform(ToBullet(lastPlace, rotation));
    body->setInterpolationWorldTransform(body->getWorldTransform());
    body->updateInertiaTensor();
    body->activate(true);
}

void Rigidbody::WritePose()
{
    const btTransform& place = body->getWorldTransform();
    rotation = FromBullet(place.getRotation());
    position = FromBullet(place.getOrigin()) - rotation * centerOfMass;
    GetTransform().SetRotation(rotation);
    GetTransform().SetPosition(position);
    const Transform::WorldPose& pose = GetTransform().GetWorld(); // below a parent the last digits differ
    position = pose.position;
    rotation = pose.rotation;
    hasMoved = false;
}
