/*
 * Works out projections, bearings, smoothing, medians and intersections without keeping any state.
 * The point functions build on each other: the segment form clamps the line form's parameter,
 * which is a projection onto the direction. The Damp family shares one formula for how much of the
 * way to go.
 */
#include "core/SMath.h"

#include "core/Extensions.h"
#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>

float SMath::ProjectScalar(const Vector3& a, const Vector3& onto)
{
    return ProjectionScalar(a, onto);
}

float SMath::LineVsPointClosestT(const Vector3& origin, const Vector3& direction, const Vector3& point)
{
    return ProjectScalar(point - origin, direction);
}

Vector3 SMath::LineVsPointClosest(const Vector3& origin, const Vector3& direction, const Vector3& point)
{
    return origin + Project(point - origin, direction);
}

float SMath::LineSegmentVsPointClosestT(const Vector3& a, const Vector3& b, const Vector3& point)
{
    // Equal ends would make the projection divide by zero.
    return a == b ? 0 : Clamp01(LineVsPointClosestT(a, b - a, point));
}

Vector3 SMath::LineSegmentVsPointClosest(const Vector3& a, const Vector3& b, const Vector3& point)
{
    return a + LineSegmentVsPointClosestT(a, b, point) * (b - a);
}

float SMath::BearingRadian(const Vector3& delta)
{
    // Along x gives 0, along z a quarter turn; height plays no part.
    return std::atan2(delta.z, delta.x);
}

float SMath::Bearing(const Vector3& delta)
{
    return BearingRadian(delta) * degreesPerRadian;
}

// Read from the right: the quarter turn takes y to z and z to -y, the half turn makes that +y, and
// LookRotation sends z to `up` and y towards `forward`.
Quaternion SMath::LookRotationRespectUp(const Vector3& forward, const Vector3& up)
{
    // Looks along `up`, then puts each axis where it belongs.
    return Quaternion::LookRotation(up, forward) * Quaternion::Euler({0, 0, 180}) *
           Quaternion::Euler({90, 0, 0});
}

float SMath::Damp(float source, float target, float smoothing, float dt)
{
    // With a smoothing of 0.25, a dt of 0.5 goes half of the way; a second such step leaves a
    // quarter, just as one step of 1 would.
    return Lerp(source, target, 1 - std::pow(smoothing, dt));
}

Vector3 SMath::Damp(const Vector3& source, const Vector3& target, float smoothing, float dt)
{
    return Lerp(source, target, 1 - std::pow(smoothing, dt));
}

Quaternion SMath::DampLerp(const Quaternion& source, const Quaternion& target, float smoothing, float dt)
{
    return Lerp(source, target, 1 - std::pow(smoothing, dt));
}

Quaternion SMath::DampSlerp(const Quaternion& source, const Quaternion& target, float smoothing, float dt)
{
    return Slerp(source, target, 1 - std::pow(smoothing, dt));
}

Quaternion SMath::DeltaRotation(const Quaternion& from, const Quaternion& to)
{
    // Applied from the left: the result times `from` gives `to`.
    return to * Inverse(from);
}

Vector3 SMath::Median(const std::vector<Vector3>& points)
{
    Vector3 median;
    for (int axis = 0; axis < 3; ++axis)
    {
        std::vector<float> values;
        for (const Vector3& point : points)
            values.push_back(point[axis]);
        std::ranges::sort(values);
        // An even count takes the upper middle value, such as index 2 of 4; at() throws if there
        // are no points.
        median[axis] = values.at(values.size() / 2);
    }
    return median;
}

// The axis must have length 1, since it scales only the first argument of atan2. From x to y about
// z gives 90, the other way round -90.
float SMath::SignedAngleBetween(const Vector3& v1, const Vector3& v2, const Vector3& axis)
{
    return std::atan2(Dot(axis, Cross(v1, v2)), Dot(v1, v2)) * degreesPerRadian;
}

Bounds SMath::TransformBounds(const Bounds& local, const Matrix& localToWorld)
{
    return localToWorld * local;
}

bool SMath::V2D::LineSegmentsIntersect(const Vector2& p, const Vector2& p2, const Vector2& q,
                                       const Vector2& q2, Vector2& intersection)
{
    intersection = {};
    const Vector2 r = p2 - p, s = q2 - q;
    const float rxs = Cross(r, s);
    if (Approximately(rxs, 0))
        return false;
    // From (0, 0) to (2, 2) and from (0, 2) to (2, 0), rxs is -8 and both other products are -4,
    // so t and u are 0.5 and the segments meet at (1, 1).
    const float t = Cross(q - p, s) / rxs, u = Cross(q - p, r) / rxs;
    if (t < 0 || t > 1 || u < 0 || u > 1)
        return false;
    intersection = p + t * r;
    return true;
}

float SMath::V2D::RadiansFromTo(float origin, float target)
{
    const float turn = DeltaAngle(origin, target); // meant for degrees, it leaves less than a turn as it is
    // From 3 to 1 the turn is -2, which becomes about 4.28.
    return turn < 0 ? turn + 2 * pi : turn;
}
