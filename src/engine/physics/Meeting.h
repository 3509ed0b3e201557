#pragma once

#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"

#include <memory>

/// The nearest thing that a ray or a moving probe has met so far. Only what is nearer counts.
struct Meeting
{
    float distance;
    Vector3 point = {}, normal = {};
    const Collider* collider = nullptr;
    int triangle = -1;

    RaycastHit GetHit() const;
};

std::unique_ptr<btConvexShape> MakeShape(const Probe& form);

/// Where a ray enters a ball, a capsule or a box.
bool Enter(const Probe& form, const Ray& ray, Meeting& nearest);
/// Where it enters a triangle from the front, its corners clockwise.
bool Enter(const Vector3& a, const Vector3& b, const Vector3& c, const Ray& ray, Meeting& nearest);

/// The place in a form that is nearest to a point; the point itself if it lies inside.
Vector3 FindNearest(const Vector3& point, const btConvexShape& form, const btTransform& place);

/// A probe as Bullet sees it, held against shapes of any kind.
class Feeler
{
public:
    explicit Feeler(const Probe& probe);

    /// Moves it until it touches. What it touches from the start is met at no distance, or not at all.
    bool Sweep(const Vector3& direction, const btCollisionShape& shape, const btTransform& place,
               bool fromStart, Meeting& nearest) const;
    bool Touches(const btCollisionShape& shape, const btTransform& place) const;
    /// The way out of a shape, if it touches that.
    std::optional<Vector3> FindPush(const btCollisionShape& shape, const btTransform& place) const;

private:
    template <class Visit>
    void EachPart(const btCollisionShape& shape, const btTransform& place, const Vector3& way,
                  const Visit& visit) const;

    Vector3 center, extents;
    btTransform pose; // turned only: all sums are done around it, since floats lose digits far from there
    std::unique_ptr<btConvexShape> form;
};
