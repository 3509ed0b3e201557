#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Ray.h"

/// Side by side, so that all are measured at once.
struct FourBoxes
{
    float low[3][4], high[3][4]; // axis by axis
};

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

    void Enter(const FourBoxes& boxes, float reach, float* distances) const
    {
        float enter[4] = {}, leave[4] = {reach, reach, reach, reach};
        const auto cut = [&](const float* low, const float* high, float wide, float from, float inverted) {
            for (int i = 0; i < 4; ++i) // without branches, so that the compiler makes vectors of it
            {
                const float a = (low[i] - wide - from) * inverted, b = (high[i] + wide - from) * inverted;
                enter[i] = Larger(enter[i], Smaller(a, b));
                leave[i] = Smaller(leave[i], Larger(a, b));
            }
        };
        cut(boxes.low[0], boxes.high[0], girth.x, origin.x, inverse.x);
        cut(boxes.low[1], boxes.high[1], girth.y, origin.y, inverse.y);
        cut(boxes.low[2], boxes.high[2], girth.z, origin.z, inverse.z);
        for (int i = 0; i < 4; ++i)
            distances[i] = enter[i] <= leave[i] ? enter[i] : infinity;
    }

private:
    /// Never infinite: a ray along a side must meet what lies on either side of it.
    static float Invert(float a) { return a * a < 1e-36f ? 1e18f : 1 / a; }
    static float Larger(float a, float b) { return a > b ? a : b; }
    static float Smaller(float a, float b) { return a < b ? a : b; }

    Vector3 origin, girth, inverse;
};
