/*
 * Tells whether a body's form and a triangle of ground can be parted by a plane, and where the
 * form could stand. A SolidForm reduces a Bullet shape to a middle, arms and a radius; AddWay may
 * then stretch it along a movement. IsApart and GetFoot read those three alone, so they need not
 * know which shape it was.
 */
#include "engine/physics/SolidForm.h"

#include <algorithm>

// The corners have to be declared before front, which is worked out from them, and have to span an
// area for it to have a direction.
GroundTriangle::GroundTriangle(const btVector3* local, const btTransform& place)
    : corners{place * local[0], place * local[1], place * local[2]},
      front((corners[1] - corners[0]).cross(corners[2] - corners[0]).normalized())
{
}

/// Seen from its front, how far the point lies within its edges; below zero if it doesn't.
btScalar GroundTriangle::GetRoom(const btVector3& point) const
{
    btScalar room = BT_LARGE_FLOAT;
    for (int i = 0; i < 3; ++i)
    {
        const btVector3 edge = corners[(i + 1) % 3] - corners[i];
        // The product is the edge's length times the distance from it: 6 for a point 3 inside an
        // edge of length 2, so 6 / 2 gives 3.
        room = std::min(room, edge.cross(point - corners[i]).dot(front) / edge.length());
    }
    return room;
}

SolidForm::SolidForm(const btConvexShape& shape, const btTransform& place) : middle(place.getOrigin())
{
    const btMatrix3x3& axes = place.getBasis();
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
    {
        // The margin is already in the arms, so a box keeps a radius of zero.
        const btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin();
        for (; armCount < 3; ++armCount)
            arms[armCount] = axes.getColumn(armCount) * half[armCount];
    }
    else if (shape.getShapeType() == CAPSULE_SHAPE_PROXYTYPE)
    {
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        radius = capsule.getRadius();
        // The half height leaves out the round ends, which the radius adds. The capsule has to lie
        // along its own y axis.
        arms[armCount++] = axes.getColumn(1) * capsule.getHalfHeight();
    }
    else
        radius = static_cast<const btSphereShape&>(shape).getRadius();
}

// A way of 4 moves the middle by 2 and adds an arm of 2, which spans start to end. There are four
// arms and a box uses three, so it has room for one way.
void SolidForm::AddWay(const btVector3& way)
{
    arms[armCount++] = way / 2;
    middle += way / 2;
}

// True is proof, but false is not proof of a touch, since products of arms and edges aren't tried
// as axes.
bool SolidForm::IsApart(const GroundTriangle& triangle, btScalar room) const
{
    const auto separates = [&](const btVector3& axis) {
        // The axes aren't of length one, so the radius and the room are scaled as the dot products
        // are.
        btScalar reach = (radius + room) * axis.length(), low = BT_LARGE_FLOAT, high = -BT_LARGE_FLOAT;
        for (int i = 0; i < armCount; ++i)
            reach += btFabs(arms[i].dot(axis));
        for (const btVector3& corner : triangle.corners)
        {
            const btScalar along = (corner - middle).dot(axis);
            low = std::min(low, along);
            high = std::max(high, along);
        }
        return low > reach || high < -reach;
    };
    if (separates(triangle.front) || std::any_of(arms, arms + armCount, separates))
        return true;
    for (int i = 0; i < 3; ++i)
        if (separates((triangle.corners[(i + 1) % 3] - triangle.corners[i]).cross(triangle.front)))
            return true;
    return false;
}

// Each bit of the number picks an arm's direction: 5 is binary 101, so arms 0 and 2 are added and
// arm 1 is subtracted.
btVector3 SolidForm::GetFoot(int number) const
{
    btVector3 foot = middle;
    for (int i = 0; i < armCount; ++i)
        foot += arms[i] * btScalar(number >> i & 1 ? 1 : -1);
    return foot;
}
