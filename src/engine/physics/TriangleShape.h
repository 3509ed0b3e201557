/*
 * Fits a shared tree of triangles to Bullet's interface for concave shapes, with a scale that
 * belongs to this shape alone.
 */
#pragma once

#include "engine/physics/Bullet.h"
#include "engine/physics/TriangleTree.h"

#include <BulletCollision/CollisionShapes/btConcaveShape.h>

#include <memory>

/// Triangles as Bullet sees them. Many may share one tree, each in its own size.
class TriangleShape final : public btConcaveShape
{
public:
    TriangleShape(std::shared_ptr<const TriangleTree> triangles, const Vector3& scale);

    void processAllTriangles(btTriangleCallback* callback, const btVector3& low,
                             const btVector3& high) const override;
    void getAabb(const btTransform& place, btVector3& low, btVector3& high) const override;
    // The scale is fixed when the shape is made; a new one from Bullet is ignored.
    void setLocalScaling(const btVector3&) override {}
    const btVector3& getLocalScaling() const override { return scale; }
    // Bullet takes zero inertia to mean that nothing can turn the body.
    void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia = {0, 0, 0}; }
    const char* getName() const override { return "TriangleShape"; }

private:
    // Shared ownership keeps the tree alive as long as a shape uses it.
    std::shared_ptr<const TriangleTree> triangles;
    btVector3 scale;
};
