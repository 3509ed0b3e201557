#pragma once

#include "engine/physics/Bullet.h"

#include <BulletCollision/CollisionDispatch/btConvexConvexAlgorithm.h>

/// How bodies meet ground made of triangles: it is solid, and they rest on all their corners at once. Left to
/// itself, Bullet finds one point a step, so that whatever slides falls over, and pushes those further in who
/// have got behind a triangle.
class GroundContact : public btConvexConvexAlgorithm
{
public:
    using btConvexConvexAlgorithm::btConvexConvexAlgorithm;
    static void Install(btCollisionDispatcher& dispatcher);

    void processCollision(const btCollisionObjectWrapper* body, const btCollisionObjectWrapper* ground,
                          const btDispatcherInfo& info, btManifoldResult* result) override;

private:
    class OutwardTouches;
    static bool IsWithin(const btCollisionObjectWrapper& body, const btCollisionObjectWrapper& ground);
};
