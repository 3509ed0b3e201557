/*
 * Answers Bullet's questions about a surface from a tree that knows nothing of its size. A box
 * from Bullet is divided by the scale to search the tree, and the corners found are multiplied by
 * it.
 */
#include "engine/physics/TriangleShape.h"

TriangleShape::TriangleShape(std::shared_ptr<const TriangleTree> triangles, const Vector3& scale)
    : triangles(std::move(triangles)), scale(ToBullet(scale))
{
    m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE; // the one that Bullet makes no assumptions about
}

void TriangleShape::processAllTriangles(btTriangleCallback* callback, const btVector3& low,
                                        const btVector3& high) const
{
    // With a scale of 2, a box from 4 to 6 is looked up as 2 to 3. No part of the scale may be
    // zero.
    const Bounds wanted = Bounds::Between(FromBullet(low / scale), FromBullet(high / scale));
    triangles->EachWithin(wanted, [&](int number) {
        const TriangleTree::Triangle& triangle = triangles->GetTriangles()[number];
        btVector3 corners[] = {ToBullet(triangle.a) * scale, ToBullet(triangle.b) * scale,
                               ToBullet(triangle.c) * scale};
        // The number is the place in GetTriangles, so whoever gets it can find the triangle again.
        callback->processTriangle(corners, 0, number);
    });
}

void TriangleShape::getAabb(const btTransform& place, btVector3& low, btVector3& high) const
{
    const Bounds bounds = triangles->GetBounds();
    const btVector3 half = ToBullet(bounds.extents) * scale;
    btTransformAabb(half, getMargin(),
                    place * btTransform(btQuaternion::getIdentity(), ToBullet(bounds.center) * scale), low,
                    high);
}
