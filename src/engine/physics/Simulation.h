#pragma once

#include "engine/physics/Physics.h"

class btCollisionObject;
class btDiscreteDynamicsWorld;
class btRigidBody;
class Collider;
class CollisionListener;
class Rigidbody;

/// Bullet's world: everything that moves by itself, and what it bumps into.
class Simulation
{
public:
    static btDiscreteDynamicsWorld& GetWorld();
    static void Step(float seconds);

    static void Add(btRigidBody& body);
    static void Remove(btRigidBody& body);
    static void ForgetContacts(btRigidBody& body);

    static void AddGround(Collider& collider);
    static void MoveGround(Collider& collider);
    static void RemoveGround(Collider& collider);
    static std::optional<RaycastHit> FindGround(const Ray& ray, float reach, Layer layer);

private:
    /// One of two that touch.
    struct Side
    {
        Side(const btCollisionObject& object, int part);
        Vector3 GetVelocity(const Vector3& point) const; // before the touch changed it
        Ref<CollisionListener> FindListener() const;

        Rigidbody* body;
        Collider* collider;
    };

    static void DropNeighbours(const btRigidBody& body);
    static void EndIfEmpty();
    static void WritePoses(float seconds);
    static void ReportCollisions();
};
