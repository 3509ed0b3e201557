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
    for (const int shape :
         {BOX_SHAPE_PROXYTYPE, SPHERE_SHAPE_PROXYTYPE, CAPSULE_SHAPE_PROXYTYPE, CONVEX_HULL_SHAPE_PROXYTYPE})
        dispatcher.registerCollisionCreateFunc(shape, TRIANGLE_SHAPE_PROXYTYPE, &create);
}

namespace
{
/// The ground may be one of several parts of a body.
const Collider& GetCollider(const btCollisionObjectWrapper& triangle)
{
    const btCollisionObjectWrapper* part = &triangle;
    while (!part->getCollisionShape()->getUserPointer())
        part = part->m_parent;
    return *static_cast<const Collider*>(part->getCollisionShape()->getUserPointer());
}
} // namespace

/// Whether the body's middle has got into the ground.
bool GroundContact::IsWithin(const btCollisionObjectWrapper& body, const btCollisionObjectWrapper& ground)
{
    const btCollisionShape& shape = *ground.getCollisionObject()->getCollisionShape();
    return shape.getShapeType() == TERRAIN_SHAPE_PROXYTYPE ||
           GetCollider(ground).Holds(FromBullet(body.getCollisionObject()->getWorldTransform().getOrigin()));
}

/// Judges what Bullet finds before it is kept: a pair has room for four touches, and a wrong one would take
/// the place of a right one.
class GroundContact::OutwardTouches final : public btManifoldResult
{
public:
    OutwardTouches(const btManifoldResult& result, const btCollisionObjectWrapper& body,
                   const btCollisionObjectWrapper& ground, const GroundTriangle& triangle)
        : btManifoldResult(result), body(body), ground(ground), triangle(triangle)
    {
    }

    void addContactPoint(const btVector3& normal, const btVector3& point, btScalar distance) override
    {
        const btVector3& front = triangle.front;
        const btScalar outwards = front.dot(normal);
        const btTransform& place = body.getWorldTransform();
        const auto& form = static_cast<const btConvexShape&>(*body.getCollisionShape());
        const btVector3 lowest = place * form.localGetSupportingVertex(-front * place.getBasis());
        const btScalar height = triangle.GetHeight(lowest);
        // It lies there, or it leans on an edge, or else it would be above all of the triangle's plane.
        if (outwards > 0.9999f || (outwards > 0.35f && height < -0.04f && IsEdge(normal, point)))
            return btManifoldResult::addContactPoint(normal, point, distance);
        // Its edge stands in the way, as those within a flat floor seem to. If it is a real one, the triangle
        // on its other side says so too. Or it is the far side of something thin: between that and the near
        // one, a car would hang on every pole.
        if (outwards > -0.2f || !IsWithin(body, ground))
            return;
        btManifoldResult::addContactPoint(front, lowest - front * height, height);
    }

private:
    /// Whether the ground falls away beyond the triangle's edge so far that a body can lean on it like this.
    /// Otherwise it would trip over every little rise.
    bool IsEdge(const btVector3& normal, const btVector3& point) const
    {
        constexpr btScalar step = 0.04f; // metres
        const btVector3& front = triangle.front;
        const btVector3 beyond = (normal - front * front.dot(normal)).normalized();
        const auto next = GetCollider(ground).Raycast(
            {FromBullet(point + (beyond + front) * step), FromBullet(-front)}, 3 * step);
        return !next || front.dot(ToBullet(next->normal)) < front.dot(normal);
    }

    const btCollisionObjectWrapper &body, &ground;
    const GroundTriangle& triangle;
};

void GroundContact::processCollision(const btCollisionObjectWrapper* body,
                                     const btCollisionObjectWrapper* ground, const btDispatcherInfo& info,
                                     btManifoldResult* result)
{
    const auto& corners = static_cast<const btTriangleShape&>(*ground->getCollisionShape()).m_vertices1;
    const GroundTriangle triangle(corners, ground->getWorldTransform());
    const auto& shape = static_cast<const btConvexShape&>(*body->getCollisionShape());
    if (shape.getShapeType() != CONVEX_HULL_SHAPE_PROXYTYPE)
    {
        const SolidForm form(shape, body->getWorldTransform());
        if (form.IsApart(triangle, result->getPersistentManifold()->getContactBreakingThreshold()) ||
            Stand(form, triangle, *result))
            return;
    }
    OutwardTouches touches(*result, *body, *ground, triangle);
    btConvexConvexAlgorithm::processCollision(body, ground, info, &touches);
}
