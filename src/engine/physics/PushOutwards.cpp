/*
 * Rewrites a new contact between a triangle and a convex body when its push points behind the
 * triangle, so that depth, normal and points all refer to the front face. The triangle can be
 * either side, hence the swapped signs and points: Bullet's normal sits on B and points towards A.
 * A return of false leaves the contact as it was.
 */
#include "engine/physics/PushOutwards.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

bool PushOutwards(btManifoldPoint& touch, const btCollisionObjectWrapper* a, int, int,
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
    const btVector3 push = groundFirst ? -touch.m_normalWorldOnB : touch.m_normalWorldOnB;
    // The push must lean more than about 11.5 degrees behind the triangle's plane to be turned
    // round; a sideways one, at 0 or -0.1, stays.
    if (push.dot(front) > -0.2f)
        return false; // outwards, or over an edge

    const btTransform& place = body.getWorldTransform();
    const auto& form = static_cast<const btConvexShape&>(*body.getCollisionShape());
    // A vector times a matrix uses the transpose, which turns the direction into the body's own
    // axes, as the support function needs.
    const btVector3 deepest = place * form.localGetSupportingVertex(-front * place.getBasis());
    const btVector3 corner = ground.getWorldTransform() * triangle.m_vertices1[0];
    const btScalar depth = (corner - deepest).dot(front);
    const btVector3 surface = deepest + front * depth;

    // Bullet reads a negative distance as overlap: a vertex 0.3 behind the face gives a depth of
    // 0.3 and a distance of -0.3.
    touch.m_distance1 = -depth;
    touch.m_normalWorldOnB = groundFirst ? -front : front;
    touch.m_positionWorldOnA = groundFirst ? surface : deepest;
    touch.m_positionWorldOnB = groundFirst ? deepest : surface;
    // The local points must agree with the new world points, because Bullet works out a lasting
    // contact anew from them in later steps.
    touch.m_localPointA = a->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnA);
    touch.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(touch.m_positionWorldOnB);
    return true;
}
