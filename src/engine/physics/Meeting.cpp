/*
 * Finds where rays and moving probes first touch simple forms, triangles and Bullet shapes. Rays
 * are solved directly by the two Enter functions, while Feeler measures gaps with Bullet and steps
 * forward by them. A Meeting is limit and result in one: its distance says how far to look, and a
 * hit replaces it, so passing the same one from shape to shape leaves the nearest. A hit also
 * clears the collider, which the caller has to fill in.
 */
#include "engine/physics/Meeting.h"

#include "engine/physics/BoxRay.h"
#include "engine/physics/Collider.h"
#include "engine/physics/SolidForm.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>

#include <cmath>

namespace
{
// A gap this small counts as touching, since steps that only close the gap need not ever reach
// zero.
constexpr float touch = 0.001f; // metres

/// A capsule that stands at the origin, or a ball if it has no straight part.
bool EnterRound(const Vector3& from, const Vector3& way, float straight, float radius, float& distance,
                Vector3& normal)
{
    // The side first; where the ray leaves the straight part, one of the ends.
    const float a = way.x * way.x + way.z * way.z, b = from.x * way.x + from.z * way.z,
                c = from.x * from.x + from.z * from.z - radius * radius;
    // Below zero the line misses the endless cylinder around the capsule. The ends lie within that
    // cylinder, so they are missed too.
    const float side = b * b - a * c;
    if (side < 0)
        return false;
    const bool isUpright = a < 1e-9f;
    // The smaller root is where the ray goes in. With radius 0.3 and a ray from (-2, 0.2, 0) along
    // x, a is 1, b is -2 and c is 3.91, so side is 0.09 and distance 2 - 0.3 = 1.7. An upright ray
    // would divide by zero here and goes by the ends alone.
    distance = isUpright ? 0 : (-b - std::sqrt(side)) / a;
    const float height = from.y + way.y * distance;
    Vector3 center{0, std::fmax(-straight, std::fmin(straight, height)), 0};
    // A ball has straight 0, so it passes this test at whatever height and is solved as an end.
    if (isUpright || std::fabs(height) >= straight)
    {
        // An upright ray that goes down meets the upper end first, one that goes up the lower.
        center.y = std::copysign(straight, isUpright ? -way.y : height);
        const Vector3 offset = from - center;
        // Holds only for a way of length 1.
        const float p = Dot(offset, way), q = p * p - Dot(offset, offset) + radius * radius;
        if (q < 0)
            return false;
        distance = -p - std::sqrt(q);
    }
    normal = (from + way * distance - center) / radius;
    return true;
}

struct Gap
{
    float width;           // below zero if they overlap
    Vector3 normal, point; // on the second one
};

// The normal points from the second form towards the first. If nothing is found, the width stays
// huge and the normal zero, which Approach takes for no approach.
Gap Measure(const btConvexShape& a, const btTransform& aPlace, const btConvexShape& b,
            const btTransform& bPlace)
{
    btVoronoiSimplexSolver simplex;
    btGjkEpaPenetrationDepthSolver depth;
    btGjkPairDetector detector(&a, &b, &simplex, &depth);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = aPlace;
    input.m_transformB = bPlace;
    btPointCollector found; // has no normal when nothing is found
    found.m_normalOnBInWorld.setZero();
    found.m_pointInWorld.setZero();
    detector.getClosestPoints(input, found, nullptr);
    return {found.m_distance, FromBullet(found.m_normalOnBInWorld), FromBullet(found.m_pointInWorld)};
}

/// Moves a form until it touches another one.
bool Approach(const btConvexShape& form, btTransform pose, const Vector3& way, const btConvexShape& other,
              const btTransform& place, bool fromStart, Meeting& nearest)
{
    Gap gap = Measure(form, pose, other, place);
    if (gap.width < 0 && !fromStart)
        return false;
    float distance = 0;
    // Each step goes as far as the gap surely allows: a gap of 1 met at a speed of 0.5 gives 2
    // metres. As both forms are convex, the plane between them cannot be crossed sooner, so thin
    // things are not jumped over.
    for (int step = 0; gap.width > touch; ++step)
    {
        const float speed = -Dot(gap.normal, way);
        // Moving away or along the plane between them, convex forms cannot meet any more. The
        // count ends grazing ways whose steps hardly shrink the gap.
        if (speed <= 0 || step == 50)
            return false;
        distance += gap.width / speed;
        if (distance > nearest.distance)
            return false;
        // Set from the start and not added to the last place, so the form has to begin at the
        // origin.
        pose.setOrigin(ToBullet(way * distance));
        gap = Measure(form, pose, other, place);
    }
    // Without this, a probe that rests on the ground could not be moved along it. Overlaps are let
    // through, as fromStart asks for them.
    if (distance == 0 && gap.width >= 0 && Dot(gap.normal, way) > -0.001f)
        return false; // it only slides along
    nearest = {distance, gap.point, gap.normal};
    return true;
}
} // namespace

RaycastHit Meeting::GetHit() const
{
    return {point, normal, distance, const_cast<Collider*>(collider), triangle};
}

std::unique_ptr<btConvexShape> MakeShape(const Probe& form)
{
    // A radius of 0 marks a box, with core as its half size. Bullet's capsule height is the
    // straight part alone: core.y 0.5 and radius 0.3 give height 1 and 1.6 from tip to tip.
    if (form.radius == 0)
        return std::make_unique<btBoxShape>(ToBullet(form.core));
    if (form.core.y == 0)
        return std::make_unique<btSphereShape>(form.radius);
    return std::make_unique<btCapsuleShape>(form.radius, form.core.y * 2);
}

bool Enter(const Probe& form, const Ray& ray, Meeting& nearest)
{
    // Turning and shifting keep lengths, so distances found in the form's space hold in the world.
    const Quaternion back = Inverse(form.rotation);
    const Vector3 from = back * (ray.origin - form.center), way = back * ray.direction;
    const Vector3 half = form.core + Vector3{form.radius, form.radius, form.radius};
    const float enter = BoxRay({from, way}).Enter(-half, half, nearest.distance);
    if (enter == infinity)
        return false;

    Vector3 normal;
    float distance = enter;
    if (form.radius > 0)
    {
        // Start at the box around it: squares of far distances leave a float no digits for a thin arm.
        if (!EnterRound(from + way * enter, way, form.core.y, form.radius, distance, normal))
            return false;
        distance += enter;
    }
    else
    {
        // On the face that was entered this is about 0, on the other axes below. With half (1, 2,
        // 3) and a point (-1, 0.5, 0) it is (0, -1.5, -3), so the axis is x, and the normal faces
        // against the way.
        const Vector3 outside = Abs(from + way * enter) - half;
        const int axis = outside.x > outside.y && outside.x > outside.z ? 0 : outside.y > outside.z ? 1 : 2;
        normal[axis] = way[axis] > 0 ? -1.0f : 1.0f;
    }
    if (distance <= 0 || distance > nearest.distance)
        return false; // it starts inside
    nearest = {distance, ray.GetPoint(distance), form.rotation * normal};
    return true;
}

bool Enter(const Vector3& a, const Vector3& b, const Vector3& c, const Ray& ray, Meeting& nearest)
{
    const Vector3 ab = b - a, ac = c - a, normal = Cross(ab, ac), offset = ray.origin - a;
    // Zero or less means that the ray runs along the triangle or comes from behind.
    const float approach = -Dot(ray.direction, normal);
    if (approach <= 0)
        return false;
    const float distance = Dot(offset, normal) / approach;
    // Put as a negation, so that a distance that is not a number is refused too.
    if (!(distance >= 0 && distance <= nearest.distance))
        return false;
    const Vector3 side = Cross(offset, ray.direction);
    // The weights of b and c, still multiplied by approach. The limits below are multiplied
    // likewise, which saves a division.
    const float u = Dot(ac, side), v = -Dot(ab, side);
    constexpr float seam = -2e-4f; // neighbours overlap a little, so that nothing slips through between them
    if (u < seam * approach || v < seam * approach || u + v > approach * (1 - seam))
        return false;
    nearest = {distance, ray.GetPoint(distance), Normalize(normal)};
    return true;
}

Vector3 FindNearest(const Vector3& point, const btConvexShape& form, const btTransform& place)
{
    const btSphereShape dot(0.0001f);
    // The form is moved instead of the point, so that the sums are done near the origin; the point
    // is added back at the end.
    const btTransform at(place.getBasis(), place.getOrigin() - ToBullet(point));
    const Gap gap = Measure(dot, btTransform::getIdentity(), form, at);
    return gap.width > 0 ? point + gap.point : point;
}

Feeler::Feeler(const Probe& probe)
    : center(probe.center), extents(probe.GetBounds().extents), pose(ToBullet(probe.rotation)),
      form(MakeShape(probe))
{
    if (probe.radius == 0)
        form->setMargin(0); // would round its corners
}

/// Visits the shape itself, or those of its triangles that are near the way.
template <class Visit>
void Feeler::EachPart(const btCollisionShape& shape, const btTransform& place, const Vector3& way,
                      const Visit& visit) const
{
    const btTransform at(place.getBasis(), place.getOrigin() - ToBullet(center));
    // The -1 tells Sweep that there is no triangle, so it does not ask which way the front faces.
    if (shape.isConvex())
        return visit(static_cast<const btConvexShape&>(shape), at, Vector3(), -1);

    struct Triangles final : btTriangleCallback
    {
        Triangles(const SolidForm& path, const btTransform& at, const Visit& visit)
            : path(path), at(at), visit(visit)
        {
        }
        void processTriangle(btVector3* corners, int, int number) override
        {
            const GroundTriangle found(corners, at);
            // A cheaper test than measuring the gap. Its margin matches the gap at which Approach
            // stops, so that no touch is lost.
            if (path.IsApart(found, touch))
                return;
            btTriangleShape triangle(found.corners[0], found.corners[1], found.corners[2]);
            // Bullet's usual margin would make the triangle thick and let it be met too early.
            triangle.setMargin(0);
            visit(triangle, btTransform::getIdentity(), FromBullet(found.front), number);
        }
        const SolidForm& path;
        const btTransform& at;
        const Visit& visit;
    };
    SolidForm path(*form, pose);
    path.AddWay(ToBullet(way));
    Triangles triangles(path, at, visit);

    btVector3 low, high;
    // One box around the whole way: for a way of 4 along x and extents of 0.5 it is centered at 2
    // and reaches from -0.5 to 4.5. It is then brought into the shape's space, where the triangles
    // are.
    const Vector3 middle = way * 0.5f, half = Abs(middle) + extents;
    btTransformAabb(ToBullet(half), 0,
                    at.inverse() * btTransform(btQuaternion::getIdentity(), ToBullet(middle)), low, high);
    // The cast is not checked: what is not convex has to be a concave shape, so compound ones
    // cannot be passed in.
    static_cast<const btConcaveShape&>(shape).processAllTriangles(&triangles, low, high);
}

bool Feeler::Sweep(const Vector3& direction, const btCollisionShape& shape, const btTransform& place,
                   bool fromStart, Meeting& nearest) const
{
    const BoxRay path({{}, direction}, extents);
    bool hasMet = false;
    const auto meet = [&](const btConvexShape& part, const btTransform& at, const Vector3& front,
                          int triangle) {
        btVector3 low, high;
        part.getAabb(at, low, high);
        // Ordered by cost: first triangles that face away, then boxes out of reach, and only then
        // the stepwise approach.
        if ((triangle >= 0 && Dot(front, direction) > -0.001f) ||
            path.Enter(FromBullet(low), FromBullet(high), nearest.distance) == infinity ||
            !Approach(*form, pose, direction, part, at, fromStart, nearest))
            return;
        nearest.point += center;
        nearest.triangle = triangle;
        hasMet = true;
    };
    EachPart(shape, place, direction * nearest.distance, meet);
    return hasMet;
}

bool Feeler::Touches(const btCollisionShape& shape, const btTransform& place) const
{
    bool touches = false;
    EachPart(shape, place, {}, [&](const btConvexShape& part, const btTransform& at, const Vector3&, int) {
        // The visit cannot be broken off, but after the first touch nothing more is measured.
        touches = touches || Measure(*form, pose, part, at).width <= 0;
    });
    return touches;
}

std::optional<Vector3> Feeler::FindPush(const btCollisionShape& shape, const btTransform& place) const
{
    std::optional<Vector3> push;
    EachPart(shape, place, {}, [&](const btConvexShape& part, const btTransform& at, const Vector3&, int) {
        const Gap gap = Measure(*form, pose, part, at);
        // The deepest overlap wins and they are not summed: 0.02 and 0.05 give a push of 0.05. The
        // normal points towards the probe, so the push moves the probe and not the shape.
        if (gap.width <= 0 && (!push || -gap.width > Length(*push)))
            push = gap.normal * -gap.width;
    });
    return push;
}
