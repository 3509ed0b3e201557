/*
 * Builds a tree from one box around each triangle, then stores the triangles in the order the tree
 * chose.
 */
#include "engine/physics/TriangleTree.h"

#include <stdexcept>

namespace
{
BoxTree MakeTree(const std::vector<TriangleTree::Triangle>& triangles)
{
    if (triangles.empty())
        throw std::invalid_argument("a surface needs at least one triangle");
    std::vector<BoxTree::Box> boxes;
    boxes.reserve(triangles.size());
    for (const auto& [a, b, c, part] : triangles)
        boxes.push_back({Min(Min(a, b), c), Max(Max(a, b), c)});
    return {boxes, 4};
}
} // namespace

TriangleTree::TriangleTree(const std::vector<Triangle>& given) : tree(MakeTree(given))
{
    // An order of 2, 0, 1 puts given[2] first, so numbers from the tree's visits index this list
    // directly.
    triangles.reserve(given.size());
    for (const int number : tree.GetOrder())
        triangles.push_back(given[number]);
}
