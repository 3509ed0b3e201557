#pragma once

#include "engine/physics/BoxRay.h"

#include <vector>

/// Upright boxes that keep their places, found along a ray or within another box. Whoever made it knows what
/// is in them.
class BoxTree
{
public:
    struct Box
    {
        Vector3 low, high;
        bool Touches(const Box& other) const
        {
            return low.x <= other.high.x && low.y <= other.high.y && low.z <= other.high.z &&
                   high.x >= other.low.x && high.y >= other.low.y && high.z >= other.low.z;
        }
    };

    BoxTree() = default;
    BoxTree(const std::vector<Box>& things, int leafSize); // up to so many share a box

    /// The numbers of the things, as those that lie together follow each other. Visitors get places in it.
    const std::vector<int>& GetOrder() const { return order; }
    const Box& GetWhole() const { return boxes[1]; }

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    void EachAlong(const BoxRay& ray, const float& reach, const Visit& visit) const
    {
        Walk(reach, visit, [&](const Box& box) { return ray.Enter(box.low, box.high, reach); });
    }

    template <class Visit>
    void EachWithin(const Box& wanted, const Visit& visit) const
    {
        Walk(0, visit, [&](const Box& box) { return box.Touches(wanted) ? 0 : infinity; });
    }

private:
    struct Branch
    {
        int number, first, last;
        float distance;
    };

    void Sort(const std::vector<Box>& things, const Branch& branch);

    template <class Visit, class Measure>
    void Walk(const float& reach, const Visit& visit, const Measure& measure) const
    {
        if (order.empty())
            return;
        Branch waiting[32];
        waiting[0] = {1, 0, static_cast<int>(order.size()), measure(boxes[1])};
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
            if (const Branch& farther = lowerFirst ? upper : lower; farther.distance <= reach)
                waiting[count++] = farther;
            if (const Branch& nearer = lowerFirst ? lower : upper; nearer.distance <= reach)
                waiting[count++] = nearer;
        }
    }

    int leafSize = 1;
    std::vector<int> order;
    std::vector<Box> boxes; // branch b divides into 2b and 2b + 1, each with half the things
};
