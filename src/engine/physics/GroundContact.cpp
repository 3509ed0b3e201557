#include "engine/physics/GroundContact.h"

#include "engine/physics/Collider.h"
#include "engine/physics/SolidForm.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>

#include <algorithm>

namespace
{
/// Touches the front of the triangle with every foot that is near it. Deeper ones, and edges, need a closer
/// look.
bool Stand(const SolidForm& form, const GroundTriangle& triangle, btManifoldResult& result)
{
    constexpr btScalar near = 0.02f, deep = -0.04f; // metres
    btVector3 feet[8];
    btScalar heights[8], highest = -1;
    for (int i = 0; i < form.CountFeet(); ++i)
    {
        feet[i] = form.GetFoot(i);
        heights[i] = triangle.GetHeight(feet[i]) - form.radius;
        highest = std::max(highest, heights[i]);
    }
    if (highest + form.radius <= 0)
        return false; // all of it is behind
    bool stands = false;
    for (int i = 0; i < form.CountFeet(); ++i)
    {
        const btScalar room = heights[i] > near ? -1 : triangle.GetRoom(feet[i]);
        if (room < 0)
            continue;
        if (heights[i] < std::max(deep, -room - 0.01f))
            return false; // the way out may lie over an edge
        const btVector3 point = feet[i] - triangle.front * (heights[i] + form.radius);
        result.addContactPoint(triangle.front, point, heights[i]);
        stands = true;
    }
    return stands;
}

struct CreateFunction final : btConvexConvexAlgorithm::CreateFunc
{
    using btConvexConvexAlgorithm::CreateFunc::CreateFunc;
    btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                   const btCollisionObjectWrapper* body,
                                                   const btCollisionObjectWrapper* ground) override
    {
        void* const memory = info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(GroundContact));
        return new (memory) GroundContact(info.m_manifold, info, body, ground, m_pdSolver, 0, 0);
    }
};
} // namespace

void GroundContact::Install(btCollisionDispatcher& dispatcher)
{
    static btGjkEpaPenetrationDepthSolver solver;
    static CreateFunction create(&solver);
    for (const int shape : {BOX_SHAPE_PROXYTYPE, CAPSULE_SHAPE_PROXYTYPE})
        dispatcher.registerCollisionCreateFunc(shape, TRIANGLE_SHAPE_PROXYTYPE, &create);
    gContactAddedCallback = PushOutwards;
}

void GroundContact::processCollision(const btCollisionObjectWrapper* body,
                                     const btCollisionObjectWrapper* ground, const btDispatcherInfo& info,
                                     btManifoldResult* result)
{
    const auto& corners = static_cast<const btTriangleShape&>(*ground->getCollisionShape()).m_vertices1;
    const GroundTriangle triangle(corners, ground->getWorldTransform());
    const SolidForm form(static_cast<const btConvexShape&>(*body->getCollisionShape()),
                         body->getWorldTransform());
    if (form.IsApart(triangle, result->getPersistentManifold()->getContactBreakingThreshold()))
        return;
    if (!Stand(form, triangle, *result))
        btConvexConvexAlgorithm::processCollision(body, ground, info, result);
}

/// Whether the body's middle has got into the ground.
bool GroundContact::IsWithin(const btCollisionObjectWrapper& body, const btCollisionObjectWrapper& ground)
{
    const btCollisionShape& shape = *ground.getCollisionObject()->getCollisionShape();
    return shape.getShapeType() == TERRAIN_SHAPE_PROXYTYPE ||
           static_cast<const Collider*>(shape.getUserPointer())
               ->Holds(FromBullet(body.getCollisionObject()->getWorldTransform().getOrigin()));
}

/// For every new touch that Stand has not found.
bool GroundContact::PushOutwards(btManifoldPoint& touch, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper* b, int, int)
{
    const bool groundFirst = a->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
    const btCollisionObjectWrapper &ground = groundFirst ? *a : *b, &body = groundFirst ? *b : *a;
    if (ground.getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE)
        return false;
    const auto& triangle = static_cast<const btTriangleShape&>(*ground.getCollisionShape());
    btVector3 front;
    triangle.calcNormal(front);
    front = ground.getWorldTransform().getBasis() * front;
    const btScalar outwards = front.dot(touch.m_normalWorldOnB) * (groundFirst ? -1 : 1);
    if (outwards > 0.9999f)
        return false; // it lies there

    const btTransform& place = body.getWorldTransform();
    const auto& form = static_cast<const btConvexShape&>(*body.getCollisionShape());
    const btVector3 corner = ground.getWorldTransform() * triangle.m_vertices1[0];
    btVector3 onBody = place * form.localGetSupportingVertex(-front * place.getBasis());
    const btScalar depth = (corner - onBody).dot(front);
    if (outwards > 0.35f && depth > 0.04f)
        return false; // it leans on an edge, or else it would be above all of the triangle's plane
    btVector3 onGround = onBody + front * depth;
    if (outwards > -0.2f || !IsWithin(body, ground))
    {
        // Its edge stands in the way, as those within a flat floor seem to. If it is a real one, the triangle
        // on its other side says so too. Or it is the far side of something thin: between that and the near
        // one, a car would hang on every pole.
        onGround = groundFirst ? touch.m_positionWorldOnA : touch.m_positionWorldOnB;
        onBody = onGround + front;
    }
    touch.m_distance1 = (onBody - onGround).dot(front);
    touch.m_normalWorldOnB = groundFirst ? -front : front;
    touch.m_positionWorldOnA = groundFirst ? onGround : onBody;
    touch.m_positionWorldOnB = groundFirst ? onBody : onGround;
    touch.m_localPointA = a->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnA);
    touch.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnB);
    return true;
}
