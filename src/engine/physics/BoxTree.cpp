#include "engine/physics/BoxTree.h"

#include <algorithm>
#include <bit>
#include <numeric>

BoxTree::BoxTree(const std::vector<Box>& things, int leafSize) : leafSize(leafSize), order(things.size())
{
    std::iota(order.begin(), order.end(), 0);
    boxes.resize(std::bit_ceil(things.size()) * 2);
    if (!things.empty())
        Sort(things, {1, 0, static_cast<int>(things.size()), 0});
}

void BoxTree::Sort(const std::vector<Box>& things, const Branch& branch)
{
    const auto [number, first, last, distance] = branch;
    Box& box = boxes[number] = things[order[first]];
    for (int i = first; i < last; ++i)
        box = {Min(box.low, things[order[i]].low), Max(box.high, things[order[i]].high)};
    if (last - first <= leafSize)
        return;

    const Vector3 size = box.high - box.low;
    const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
    const int half = first + (last - first) / 2;
    std::nth_element(order.begin() + first, order.begin() + half, order.begin() + last, [&](int a, int b) {
        return things[a].low[axis] + things[a].high[axis] < things[b].low[axis] + things[b].high[axis];
    });
    Sort(things, {number * 2, first, half, 0});
    Sort(things, {number * 2 + 1, half, last, 0});
}
