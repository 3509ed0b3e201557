#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Vector2.h"

#include <vector>

/// Geometry and smoothing that the whole game shares.
namespace SMath
{
float ProjectScalar(const Vector3& a, const Vector3& onto); // not finite if `onto` is zero

/// The T forms answer how far along the closest point lies: 0 at the beginning, 1 at the end of the
/// direction.
float LineVsPointClosestT(const Vector3& origin, const Vector3& direction, const Vector3& point);
Vector3 LineVsPointClosest(const Vector3& origin, const Vector3& direction, const Vector3& point);
float LineSegmentVsPointClosestT(const Vector3& a, const Vector3& b, const Vector3& point);
Vector3 LineSegmentVsPointClosest(const Vector3& a, const Vector3& b, const Vector3& point);

/// Seen from above, from x towards z.
float BearingRadian(const Vector3& delta);
float Bearing(const Vector3& delta); // degrees

/// Points the up axis exactly along `up`, and forward as near to `forward` as that allows.
Quaternion LookRotationRespectUp(const Vector3& forward, const Vector3& up);

/// Approaches the target at the same pace whatever the frame rate. `smoothing` is the share of the way that
/// is left after a second: 1 never moves, 0 jumps.
float Damp(float source, float target, float smoothing, float dt);
Vector3 Damp(const Vector3& source, const Vector3& target, float smoothing, float dt);
Quaternion DampLerp(const Quaternion& source, const Quaternion& target, float smoothing, float dt);
Quaternion DampSlerp(const Quaternion& source, const Quaternion& target, float smoothing, float dt);

Quaternion DeltaRotation(const Quaternion& from, const Quaternion& to); // what turns `from` into `to`
Vector3 Median(const std::vector<Vector3>& points);                     // of each axis on its own
float SignedAngleBetween(const Vector3& v1, const Vector3& v2, const Vector3& axis); // degrees
Bounds TransformBounds(const Bounds& local, const Matrix& localToWorld);

namespace V2D
{
/// Parallel segments never meet, touching ends do.
bool LineSegmentsIntersect(const Vector2& p, const Vector2& p2, const Vector2& q, const Vector2& q2,
                           Vector2& intersection);
float RadiansFromTo(float origin, float target); // from 0 to a full turn
} // namespace V2D
} // namespace SMath
