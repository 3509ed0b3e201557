#pragma once

#include "engine/math/Ray.h"

/// An endless plane. The side that its normal points to is the positive one.
struct EndlessPlane
{
    Vector3 normal;
    float distance = 0; // from the plane to the origin, along the normal

    static EndlessPlane Through(const Vector3& point, const Vector3& normal)
    {
        const Vector3 unit = Normalize(normal);
        return {unit, -Dot(unit, point)};
    }

    float GetDistance(const Vector3& point) const { return Dot(normal, point) + distance; }

    /// Whether the ray meets the plane, and how far away; the distance is negative when that lies behind it.
    bool Raycast(const Ray& ray, float& away) const
    {
        const float approach = -Dot(ray.direction, normal);
        away = approach == 0 ? 0 : GetDistance(ray.origin) / approach;
        return away > 0;
    }
};
