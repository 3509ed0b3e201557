#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

class Collider;

/// A first touch between two bodies, as one of them sees it.
struct Collision
{
    Vector3 point, normal, relativeVelocity; // before the touch changed it
    Ref<Collider> other;
};

/// Components beside a Rigidbody that want to know what it runs into.
class CollisionListener
{
public:
    virtual ~CollisionListener() = default;
    virtual void OnCollision(const Collision& collision) = 0;
};

/// Components beside a trigger that want to know what is in it: bodies, hitboxes and characters.
class TriggerListener
{
public:
    virtual ~TriggerListener() = default;
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {} // in every later step
    virtual void OnTriggerExit(Collider&) {} // not for what is gone
};
