#include "engine/physics/GroundContact.h"

#include "engine/physics/Collider.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>

#include <algorithm>

namespace
{
struct Triangle
{
    explicit Triangle(const btCollisionObjectWrapper& ground)
    {
        const auto& shape = static_cast<const btTriangleShape&>(*ground.getCollisionShape());
        for (int i = 0; i < 3; ++i)
            corners[i] = ground.getWorldTransform() * shape.m_vertices1[i];
        front = (corners[1] - corners[0]).cross(corners[2] - corners[0]).normalized();
    }
    btScalar GetHeight(const btVector3& point) const { return (point - corners[0]).dot(front); }
    /// Seen from its front, how far the point lies within its edges; below zero if it doesn't.
    btScalar GetRoom(const btVector3& point) const
    {
        btScalar room = BT_LARGE_FLOAT;
        for (int i = 0; i < 3; ++i)
        {
            const btVector3 edge = corners[(i + 1) % 3] - corners[i];
            room = std::min(room, edge.cross(point - corners[i]).dot(front) / edge.length());
        }
        return room;
    }

    btVector3 corners[3], front;
};

/// What a form can stand on: points with the same radius around each.
struct Feet
{
    Feet(const btCollisionShape& shape, const btTransform& place)
    {
        if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
        {
            const btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin();
            for (int i = 0; i < 8; ++i)
                points[count++] = place * (half * btVector3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1));
            return;
        }
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        radius = capsule.getRadius();
        for (const btScalar side : {-1, 1})
            points[count++] = place * btVector3(0, side * capsule.getHalfHeight(), 0);
    }

    btVector3 points[8];
    int count = 0;
    btScalar radius = 0;
};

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
    if (!Stand(*body, *ground, *result))
        btConvexConvexAlgorithm::processCollision(body, ground, info, result);
}

/// Touches the front of the triangle with every foot that is near it. Deeper ones, and edges, need a closer
/// look.
bool GroundContact::Stand(const btCollisionObjectWrapper& body, const btCollisionObjectWrapper& ground,
                          btManifoldResult& result)
{
    constexpr btScalar near = 0.02f, deep = -0.04f; // metres
    const Triangle triangle(ground);
    const Feet feet(*body.getCollisionShape(), body.getWorldTransform());
    btScalar heights[8], highest = -1;
    for (int i = 0; i < feet.count; ++i)
    {
        heights[i] = triangle.GetHeight(feet.points[i]) - feet.radius;
        highest = std::max(highest, heights[i]);
    }
    if (highest + feet.radius <= 0)
        return false; // all of it is behind
    bool stands = false;
    for (int i = 0; i < feet.count; ++i)
    {
        const btScalar room = heights[i] > near ? -1 : triangle.GetRoom(feet.points[i]);
        if (room < 0)
            continue;
        if (heights[i] < std::max(deep, -room - 0.01f))
            return false; // the way out may lie over an edge
        const btVector3 point = feet.points[i] - triangle.front * (heights[i] + feet.radius);
        result.addContactPoint(triangle.front, point, heights[i]);
        stands = true;
    }
    return stands;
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
    if (outwards > 0.35f)
        return false;

    btVector3 onBody, onGround;
    if (outwards > -0.2f || !IsWithin(body, ground))
    {
        // Its edge stands in the way, as those within a flat floor seem to. If it is a real one, the triangle
        // on its other side says so too. Or it is the far side of something thin: between that and the near
        // one, a car would hang on every pole.
        onGround = groundFirst ? touch.m_positionWorldOnA : touch.m_positionWorldOnB;
        onBody = onGround + front;
    }
    else
    {
        const btTransform& place = body.getWorldTransform();
        const auto& form = static_cast<const btConvexShape&>(*body.getCollisionShape());
        const btVector3 corner = ground.getWorldTransform() * triangle.m_vertices1[0];
        onBody = place * form.localGetSupportingVertex(-front * place.getBasis());
        onGround = onBody + front * (corner - onBody).dot(front);
    }
    touch.m_distance1 = (onBody - onGround).dot(front);
    touch.m_normalWorldOnB = groundFirst ? -front : front;
    touch.m_positionWorldOnA = groundFirst ? onGround : onBody;
    touch.m_positionWorldOnB = groundFirst ? onBody : onGround;
    touch.m_localPointA = a->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnA);
    touch.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnB);
    return true;
}
