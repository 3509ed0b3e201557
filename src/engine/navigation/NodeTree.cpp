/*
 * Arranges triangles by repeated halving and wraps each range in a box, so that a search can pass
 * over distant halves. Sort answers the order, the triangles are put into it, and the constructor
 * then bounds them. No child ranges are stored: SortRange, Bound and Search must all halve a range
 * at the same place.
 */
#include "engine/navigation/NodeTree.h"

#include <algorithm>
#include <bit>
#include <numeric>

namespace
{
void SortRange(std::span<NodeId> order, const std::vector<Vector3>& centres)
{
    if (order.size() < 2)
        return;
    Vector3 low = centres[order[0]], high = low;
    for (const NodeId node : order)
    {
        low = Min(low, centres[node]);
        high = Max(high, centres[node]);
    }
    const Vector3 size = high - low;
    float Vector3::*const axis = size.x > size.z ? (size.x > size.y ? &Vector3::x : &Vector3::y)
                                                 : (size.z > size.y ? &Vector3::z : &Vector3::y);
    const std::size_t half = order.size() / 2;
    // Only splits the range at the middle along its longest side; the recursion then orders each
    // half.
    std::nth_element(order.begin(), order.begin() + half, order.end(),
                     [&](NodeId a, NodeId b) { return centres[a].*axis < centres[b].*axis; });
    SortRange(order.first(half), centres);
    SortRange(order.subspan(half), centres);
}
} // namespace

std::vector<NodeId> NodeTree::Sort(std::span<const Corners> triangles)
{
    std::vector<Vector3> centres;
    for (const auto& [a, b, c] : triangles)
        centres.push_back((a + b + c) / 3);
    // Place i will hold the old index of the triangle that has to stand there.
    std::vector<NodeId> order(triangles.size());
    std::iota(order.begin(), order.end(), 0);
    SortRange(order, centres);
    return order;
}

// Nine triangles give 9 / 4 + 1 = 3, rounded up to 4, so 8 boxes: the ranges of 9, 4, 5, 2 and 3
// use branches 1, 2, 3, 6 and 7. Box 0 stays unused.
NodeTree::NodeTree(std::span<const Corners> triangles)
    : boxes(2 * std::bit_ceil(triangles.size() / leafSize + 1))
{
    Bound(triangles, 1, 0, static_cast<NodeId>(triangles.size()));
}

const NodeTree::Box& NodeTree::Bound(std::span<const Corners> triangles, std::size_t branch, NodeId first,
                                     NodeId last)
{
    Box& box = boxes.at(branch);
    const auto add = [&](const Vector3& low, const Vector3& high) {
        box.low = Min(box.low, low);
        box.high = Max(box.high, high);
    };
    if (last - first <= leafSize)
    {
        for (NodeId node = first; node < last; ++node)
            for (const Vector3& corner : triangles[node])
                add(corner, corner);
        return box;
    }
    const NodeId half = first + (last - first) / 2;
    for (const Box* part :
         {&Bound(triangles, branch * 2, first, half), &Bound(triangles, branch * 2 + 1, half, last)})
        add(part->low, part->high);
    return box;
}
