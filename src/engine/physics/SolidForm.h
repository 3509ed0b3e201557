#pragma once

#include "engine/physics/Bullet.h"

/// A piece of ground, as it lies in the world.
struct GroundTriangle
{
    GroundTriangle(const btVector3* local, const btTransform& place);
    btScalar GetHeight(const btVector3& point) const { return (point - corners[0]).dot(front); }
    btScalar GetRoom(const btVector3& point) const;

    btVector3 corners[3], front;
};

/// A ball, a capsule or a box: arms to each side of its middle, and a radius around all that they span.
struct SolidForm
{
    SolidForm(const btConvexShape& shape, const btTransform& place);
    void AddWay(const btVector3& way); // it becomes all that it passes
    /// Whether a plane fits between the two, with some room. Most triangles near a body are sorted out by
    /// this.
    bool IsApart(const GroundTriangle& triangle, btScalar room) const;

    /// What it can stand on: points with the same radius around each.
    int CountFeet() const { return 1 << armCount; }
    btVector3 GetFoot(int number) const;

    btVector3 middle, arms[4];
    int armCount = 0;
    btScalar radius = 0;
};
