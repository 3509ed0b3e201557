#include "engine/physics/TriangleTree.h"

#include <algorithm>
#include <bit>
#include <stdexcept>
#include <utility>

TriangleTree::TriangleTree(std::vector<Triangle> given) : triangles(std::move(given))
{
    if (triangles.empty())
        throw std::invalid_argument("a surface needs at least one triangle");
    boxes.resize(std::bit_ceil(triangles.size()) * 2);
    Sort({1, 0, static_cast<int>(triangles.size()), 0});
}

void TriangleTree::Sort(const Branch& branch)
{
    const auto [number, first, last, distance] = branch;
    Box& box = boxes[number] = {triangles[first].a, triangles[first].a};
    for (int i = first; i < last; ++i)
        for (const Vector3& corner : {triangles[i].a, triangles[i].b, triangles[i].c})
            box = {Min(box.low, corner), Max(box.high, corner)};
    if (last - first <= leafSize)
        return;

    const Vector3 size = box.high - box.low;
    const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
    const int half = first + (last - first) / 2;
    std::nth_element(triangles.begin() + first, triangles.begin() + half, triangles.begin() + last,
                     [&](const Triangle& a, const Triangle& b) {
                         return a.a[axis] + a.b[axis] + a.c[axis] < b.a[axis] + b.b[axis] + b.c[axis];
                     });
    Sort({number * 2, first, half, 0});
    Sort({number * 2 + 1, half, last, 0});
}
