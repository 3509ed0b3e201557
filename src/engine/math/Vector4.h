#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Vector3.h"

/// Four numbers that travel together: a point on the way to the screen, a plane, what a shader is given.
struct Vector4
{
    float x = 0, y = 0, z = 0, w = 0;

    bool operator==(const Vector4&) const = default;
    Vector3 GetVector() const { return {x, y, z}; }
};

inline Vector4 operator+(const Vector4& a, const Vector4& b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}
inline Vector4 operator-(const Vector4& a, const Vector4& b)
{
    return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
}
inline Vector4 operator*(const Vector4& a, const Vector4& b)
{
    return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w};
}
inline Vector4 operator*(const Vector4& a, float b)
{
    return {a.x * b, a.y * b, a.z * b, a.w * b};
}

inline Vector4 ClampUnit(const Vector4& a) // each number
{
    return {ClampUnit(a.x), ClampUnit(a.y), ClampUnit(a.z), ClampUnit(a.w)};
}

inline float Dot(const Vector4& a, const Vector4& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
inline float Length(const Vector4& a)
{
    return __builtin_sqrtf(Dot(a, a));
}
