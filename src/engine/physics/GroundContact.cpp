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

/// A box or a capsule: arms to each side of its middle, and a radius around all that they span.
struct Form
{
    Form(const btCollisionShape& shape, const btTransform& place) : middle(place.getOrigin())
    {
        const btMatrix3x3& axes = place.getBasis();
        if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
        {
            const btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin();
            for (; armCount < 3; ++armCount)
                arms[armCount] = axes.getColumn(armCount) * half[armCount];
            return;
        }
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        radius = capsule.getRadius();
        arms[armCount++] = axes.getColumn(1) * capsule.getHalfHeight();
    }
    /// How far all of it is ahead of a place; below zero if some isn't.
    btScalar GetGap(const btVector3& place, const btVector3& direction) const
    {
        btScalar gap = (middle - place).dot(direction) - radius;
        for (int i = 0; i < armCount; ++i)
            gap -= btFabs(arms[i].dot(direction));
        return gap;
    }
    /// Whether there is room for a plane between the two. Most triangles near a body are sorted out by this.
    bool IsApart(const Triangle& triangle, btScalar room) const
    {
        if (GetGap(triangle.corners[0], triangle.front) > room ||
            GetGap(triangle.corners[0], -triangle.front) > room)
            return true;
        for (int i = 0; i < 3; ++i)
        {
            const btVector3 edge = triangle.corners[(i + 1) % 3] - triangle.corners[i];
            if (GetGap(triangle.corners[i], edge.cross(triangle.front).normalized()) > room)
                return true;
        }
        for (int i = 0; i < armCount; ++i)
        {
            const btScalar length = arms[i].length(), reach = (length + radius + room) * length;
            btScalar ahead = BT_LARGE_FLOAT, behind = BT_LARGE_FLOAT;
            for (const btVector3& corner : triangle.corners)
            {
                const btScalar along = (corner - middle).dot(arms[i]);
                ahead = std::min(ahead, along);
                behind = std::min(behind, -along);
            }
            if (std::max(ahead, behind) > reach)
                return true;
        }
        return false;
    }

    /// What it can stand on: points with the same radius around each.
    int CountFeet() const { return 1 << armCount; }
    btVector3 GetFoot(int number) const
    {
        btVector3 arm(0, 0, 0);
        for (int i = 0; i < armCount; ++i)
            arm += arms[i] * btScalar(number >> i & 1 ? 1 : -1);
        return middle + arm;
    }

    btVector3 middle, arms[3];
    int armCount = 0;
    btScalar radius = 0;
};

/// Touches the front of the triangle with every foot that is near it. Deeper ones, and edges, need a closer
/// look.
bool Stand(const Form& form, const Triangle& triangle, btManifoldResult& result)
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
    const Triangle triangle(*ground);
    const Form form(*body->getCollisionShape(), body->getWorldTransform());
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
