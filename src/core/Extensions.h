/*
 * Small inline helpers that flatten vectors, carry them between the ground plane and two
 * dimensions, and measure them.
 */
#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

// The ground plane is x and z.

inline Vector3 ToGround(const Vector3& v)
{
    return {v.x, 0, v.z};
}
inline Vector3 ToLocalZGround(const Vector3& v)
{
    return {v.x, v.y, 0};
}
inline Vector2 ToVector2XZ(const Vector3& v)
{
    return {v.x, v.z};
}
inline Vector3 ToVector3XZ(const Vector2& v)
{
    return {v.x, 0, v.y};
}

// Positive when v2 is turned from v in the sense from x to y: (1, 0) and (0, 1) give 1.
inline float Cross(const Vector2& v, const Vector2& v2)
{
    return v.x * v2.y - v.y * v2.x;
}
inline float AtanAngle(const Vector2& v) // radians
{
    return __builtin_atan2f(v.y, v.x);
}
// A multiple of `onto`, not a distance: (3, 0, 0) onto (2, 0, 0) gives 6 / 4 = 1.5.
inline float ProjectionScalar(const Vector3& vector, const Vector3& onto)
{
    return Dot(vector, onto) / Dot(onto, onto);
}
