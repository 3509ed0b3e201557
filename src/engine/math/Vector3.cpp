/*
 * Angles, projections and turns of vectors, with vectors of no length handled apart where a
 * division or a direction would fail.
 */
#include "engine/math/Vector3.h"

#include "engine/math/Maths.h"
#include "engine/math/Quaternion.h"

#include <cmath>

float Angle(const Vector3& a, const Vector3& b)
{
    // Needs no unit vectors, and stays precise near 0 and 180 degrees, where an arc cosine would
    // not.
    return std::atan2(Length(Cross(a, b)), Dot(a, b)) * degreesPerRadian;
}

Vector3 ClampLength(const Vector3& a, float longest)
{
    const float length = Length(a);
    return length > longest ? a * (longest / length) : a;
}

Vector3 Project(const Vector3& a, const Vector3& onto)
{
    const float square = Dot(onto, onto);
    return square > 0 ? onto * (Dot(a, onto) / square) : Vector3();
}

Vector3 ProjectOnPlane(const Vector3& a, const Vector3& normal)
{
    return a - Project(a, normal);
}

Vector3 Reflect(const Vector3& a, const Vector3& normal)
{
    // Takes the part along the normal away twice, which mirrors only if the normal has length 1.
    return a - normal * (2 * Dot(a, normal));
}

Vector3 Slerp(const Vector3& from, const Vector3& to, float share)
{
    share = Clamp01(share);
    // Direction and length each cover the same share of their way: from length 2 to 4 with a share
    // of 0.5, the length step is 1.
    return RotateTowards(from, to, Angle(from, to) * share, std::fabs(Length(to) - Length(from)) * share);
}

Vector3 RotateTowards(const Vector3& from, const Vector3& to, float degrees, float lengthStep)
{
    const Vector3 start = Normalize(from), end = Normalize(to);
    const float length = MoveTowards(Length(from), Length(to), lengthStep);
    if (start == Vector3() || end == Vector3())
        return MoveTowards(from, to, lengthStep); // one of them has no direction
    const Quaternion turn = Quaternion::FromToRotation(start, end);
    return RotateTowards(Quaternion(), turn, degrees) * start * length;
}
