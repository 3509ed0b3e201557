#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Ray.h"

/// A ray, or an upright box that moves along one, made ready to be held against many boxes.
class BoxRay
{
public:
    explicit BoxRay(const Ray& ray, const Vector3& girth = {})
        : origin(ray.origin), girth(girth),
          inverse(Invert(ray.direction.x), Invert(ray.direction.y), Invert(ray.direction.z))
    {
    }

    /// How far away it enters the box; infinity if it doesn't within the reach.
    float Enter(const Vector3& low, const Vector3& high, float reach) const
    {
        const Vector3 a = (low - girth - origin) * inverse, b = (high + girth - origin) * inverse;
        const Vector3 near = Min(a, b), far = Max(a, b);
        const float enter = Larger(Larger(near.x, near.y), Larger(near.z, 0));
        const float leave = Smaller(Smaller(far.x, far.y), Smaller(far.z, reach));
        return enter <= leave ? enter : infinity;
    }

private:
    /// Never infinite: a ray along a side must meet what lies on either side of it.
    static float Invert(float a) { return a * a < 1e-36f ? 1e18f : 1 / a; }
    static float Larger(float a, float b) { return a > b ? a : b; }
    static float Smaller(float a, float b) { return a < b ? a : b; }

    Vector3 origin, girth, inverse;
};
