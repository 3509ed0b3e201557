#pragma once

#include "engine/math/Bounds.h"
#include "engine/physics/BoxRay.h"

#include <vector>

/// Triangles that keep their places, found along a ray or within a box.
class TriangleTree
{
public:
    struct Triangle
    {
        Vector3 a, b, c; // clockwise from outside
        int part = 0;    // of the mesh to which it belongs
    };

    explicit TriangleTree(std::vector<Triangle> triangles);

    const std::vector<Triangle>& GetTriangles() const { return triangles; }
    Bounds GetBounds() const { return Bounds::Between(boxes[1].low, boxes[1].high); }

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    void EachAlong(const BoxRay& ray, const float& reach, const Visit& visit) const
    {
        Walk(reach, visit, [&](const Box& box) { return ray.Enter(box.low, box.high, reach); });
    }

    template <class Visit>
    void EachWithin(const Bounds& bounds, const Visit& visit) const
    {
        const Vector3 low = bounds.GetMin(), high = bounds.GetMax();
        Walk(0, visit, [&](const Box& box) { return box.Touches(low, high) ? 0 : infinity; });
    }

private:
    static constexpr int leafSize = 4;

    struct Box
    {
        Vector3 low, high;
        bool Touches(const Vector3& from, const Vector3& to) const
        {
            return low.x <= to.x && low.y <= to.y && low.z <= to.z && high.x >= from.x && high.y >= from.y &&
                   high.z >= from.z;
        }
    };
    struct Branch
    {
        int number, first, last;
        float distance;
    };

    void Sort(const Branch& branch);

    template <class Visit, class Measure>
    void Walk(const float& reach, const Visit& visit, const Measure& measure) const
    {
        Branch waiting[32];
        waiting[0] = {1, 0, static_cast<int>(triangles.size()), measure(boxes[1])};
        for (int count = 1; count > 0;)
        {
            const auto [number, first, last, distance] = waiting[--count];
            if (distance > reach)
                continue;
            if (last - first <= leafSize)
            {
                for (int i = first; i < last; ++i)
                    visit(i);
                continue;
            }
            const int low = number * 2, high = low + 1, half = first + (last - first) / 2;
            const Branch lower{low, first, half, measure(boxes[low])},
                upper{high, half, last, measure(boxes[high])};
            const bool lowerFirst = lower.distance <= upper.distance;
            waiting[count++] = lowerFirst ? upper : lower;
            waiting[count++] = lowerFirst ? lower : upper;
        }
    }

    std::vector<Triangle> triangles;
    std::vector<Box> boxes; // branch b divides into 2b and 2b + 1, each with half the triangles
};
