/*
 * Builds a tree in which each branch has up to four parts, by reordering the numbers of the things
 * until each part is a continuous range. Ranges are not stored: Sort here and Walk in the header
 * both get them from Divide, so the two must divide alike.
 */
#include "engine/physics/BoxTree.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace
{
BoxTree::Box Surround(const std::vector<BoxTree::Box>& things, std::span<const int> numbers)
{
    // Needs at least one number, so callers leave out empty ranges.
    BoxTree::Box box = things[numbers[0]];
    for (const int number : numbers)
        box = {Min(box.low, things[number].low), Max(box.high, things[number].high)};
    return box;
}
} // namespace

// The leaf size must be at least 1; with 0 a single thing would be divided for ever.
BoxTree::BoxTree(const std::vector<Box>& things, int leafSize) : leafSize(leafSize), order(things.size())
{
    std::iota(order.begin(), order.end(), 0);
    if (things.empty())
        return;
    whole = Surround(things, order);
    Sort(things, {0, 0, static_cast<int>(things.size()), 0});
}

/// Puts those that lie before the others along the longest side into the first part.
void BoxTree::Part(const std::vector<Box>& things, int first, int half, int last)
{
    if (first == half || half == last)
        return;
    const Box box = Surround(things, {order.data() + first, order.data() + last});
    const Vector3 size = box.high - box.low;
    const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
    std::nth_element(order.begin() + first, order.begin() + half, order.begin() + last, [&](int a, int b) {
        // The sum of both sides is twice the centre, which is enough for comparing.
        return things[a].low[axis] + things[a].high[axis] < things[b].low[axis] + things[b].high[axis];
    });
}

void BoxTree::Sort(const std::vector<Box>& things, const Branch& branch)
{
    if (branch.last - branch.first <= leafSize)
        return;
    const std::array<int, 5> borders = Divide(branch);
    // The halves come first, then the quarters within them; the other way round, the halves would
    // mix the quarters again. Ten things with leaf size 2 get the borders 0, 2, 5, 7, 10.
    Part(things, borders[0], borders[2], borders[4]);
    Part(things, borders[0], borders[1], borders[2]);
    Part(things, borders[2], borders[3], borders[4]);
    const std::size_t number = branch.number;
    boxes.resize(std::max(boxes.size(), number + 1));
    for (int i = 0; i < 4; ++i)
    {
        if (borders[i] == borders[i + 1])
            continue;
        const Box box = Surround(things, {order.data() + borders[i], order.data() + borders[i + 1]});
        for (int axis = 0; axis < 3; ++axis)
        {
            // Looked up by number each time, since sorting a part may enlarge the list and move
            // it.
            boxes[number].low[axis][i] = box.low[axis];
            boxes[number].high[axis][i] = box.high[axis];
        }
        Sort(things, {branch.number * 4 + 1 + i, borders[i], borders[i + 1], 0});
    }
}
