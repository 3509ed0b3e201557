/*
 * Tests and grows upright boxes one axis at a time, working from the centre and half sizes.
 */
#include "engine/math/Bounds.h"

#include <algorithm>
#include <cmath>

bool Bounds::Overlaps(const Bounds& other) const
{
    // Boxes that only touch have a gap of 0 and count as overlapping.
    const Vector3 gap = Abs(center - other.center) - extents - other.extents;
    return gap.x <= 0 && gap.y <= 0 && gap.z <= 0;
}

void Bounds::Encapsulate(const Bounds& other)
{
    Encapsulate(other.GetMin());
    Encapsulate(other.GetMax());
}

bool Bounds::Raycast(const Ray& ray, float& distance) const
{
    float enter = 0, leave = INFINITY;
    for (int axis = 0; axis < 3; ++axis)
    {
        const float way = center[axis] - ray.origin[axis], speed = ray.direction[axis];
        if (speed == 0 && std::fabs(way) > extents[axis])
            return false;
        if (speed == 0)
            continue;
        // Half the time spent between the two faces. With the centre 5 ahead, an extent of 1 and a
        // speed of 1, the ray enters at 4 and leaves at 6; the absolute value keeps that order for
        // negative directions.
        const float half = std::fabs(extents[axis] / speed);
        enter = std::max(enter, way / speed - half);
        leave = std::min(leave, way / speed + half);
    }
    distance = enter;
    return enter <= leave;
}

Bounds operator*(const Matrix& place, const Bounds& local)
{
    // Absolute axes add up the farthest reach of any corner, whatever the rotation.
    const Vector3& size = local.extents;
    return {place * local.center, Abs(place.x) * size.x + Abs(place.y) * size.y + Abs(place.z) * size.z};
}
