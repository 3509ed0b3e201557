#pragma once

#include "engine/physics/BoxRay.h"

#include <array>
#include <vector>

/// Upright boxes that keep their places, found along a ray or within another box. Whoever made it knows what
/// is in them.
class BoxTree
{
public:
    struct Box
    {
        Vector3 low, high;
    };

    BoxTree() = default;
    BoxTree(const std::vector<Box>& things, int leafSize); // up to so many share a box

    /// The numbers of the things, as those that lie together follow each other. Visitors get places in it.
    const std::vector<int>& GetOrder() const { return order; }
    const Box& GetWhole() const { return whole; }

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    void EachAlong(const BoxRay& ray, const float& reach, const Visit& visit) const
    {
        Walk(reach, visit,
             [&](const FourBoxes& boxes, float* distances) { ray.Enter(boxes, reach, distances); });
    }

    template <class Visit>
    void EachWithin(const Box& wanted, const Visit& visit) const
    {
        Walk(0, visit, [&](const FourBoxes& boxes, float* distances) {
            const auto& [low, high] = boxes;
            for (int i = 0; i < 4; ++i)
                distances[i] = (low[0][i] <= wanted.high.x) & (low[1][i] <= wanted.high.y) &
                                       (low[2][i] <= wanted.high.z) & (high[0][i] >= wanted.low.x) &
                                       (high[1][i] >= wanted.low.y) & (high[2][i] >= wanted.low.z)
                                   ? 0
                                   : infinity;
        });
    }

private:
    struct Branch
    {
        int number, first, last;
        float distance;
    };

    /// Where each of its four parts begins, and the last one ends. Some may be empty.
    std::array<int, 5> Divide(const Branch& branch) const
    {
        const auto halve = [&](int first, int last) {
            return last - first <= leafSize ? last : first + (last - first) / 2;
        };
        const int half = halve(branch.first, branch.last);
        return {branch.first, halve(branch.first, half), half, halve(half, branch.last), branch.last};
    }

    void Part(const std::vector<Box>& things, int first, int half, int last);
    void Sort(const std::vector<Box>& things, const Branch& branch);

    template <class Visit, class Measure>
    void Walk(const float& reach, const Visit& visit, const Measure& measure) const
    {
        Branch waiting[64];
        waiting[0] = {0, 0, static_cast<int>(order.size()), 0};
        for (int count = 1; count > 0;)
        {
            const Branch branch = waiting[--count];
            if (branch.distance > reach)
                continue;
            if (branch.last - branch.first <= leafSize)
            {
                for (int i = branch.first; i < branch.last; ++i)
                    visit(i);
                continue;
            }
            float distances[4];
            measure(boxes[branch.number], distances);
            const std::array<int, 5> borders = Divide(branch);
            for (int i = 3, bottom = count; i >= 0; --i)
                if (distances[i] <= reach && borders[i] < borders[i + 1])
                {
                    int place = count++;
                    for (; place > bottom && waiting[place - 1].distance < distances[i]; --place)
                        waiting[place] = waiting[place - 1];
                    waiting[place] = {branch.number * 4 + 1 + i, borders[i], borders[i + 1], distances[i]};
                }
        }
    }

    int leafSize = 1;
    std::vector<int> order;
    Box whole;
    std::vector<FourBoxes> boxes; // around the parts of branch b, which are the branches from 4b + 1 on
};
