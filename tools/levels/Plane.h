#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Vector2.h"

#include <cmath>

// Levels are planned seen from above: x east, y north.

inline float Distance(const Vector2& a, const Vector2& b)
{
    return Length(a - b);
}

/// 0 up to one edge and 1 from the other on, which may also lie below; smooth between them.
inline float Ramp(float from, float to, float value)
{
    return SmoothStep(0, 1, InverseLerp(from, to, value));
}

/// A place given relative to another one, which is turned clockwise by degrees.
inline Vector2 Beside(const Vector2& at, float turn, const Vector2& offset)
{
    const float c = std::cos(turn / degreesPerRadian), s = std::sin(turn / degreesPerRadian);
    return at + Vector2{offset.x * c + offset.y * s, offset.y * c - offset.x * s};
}

/// The turn of things that look along a direction.
inline float GetHeading(const Vector2& direction)
{
    return std::atan2(direction.x, direction.y) * degreesPerRadian;
}

/// The nearest point of a stretch, as a share of its length.
inline float GetShare(const Vector2& point, const Vector2& from, const Vector2& to)
{
    const Vector2 way = to - from;
    return Clamp01(Dot(point - from, way) / Dot(way, way));
}
