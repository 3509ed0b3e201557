#pragma once

#include "engine/math/Bounds.h"
#include "engine/physics/BoxTree.h"

/// Triangles that keep their places, found along a ray or within a box.
class TriangleTree
{
public:
    struct Triangle
    {
        Vector3 a, b, c; // clockwise from outside
        int part = 0;    // of the mesh to which it belongs
    };

    explicit TriangleTree(const std::vector<Triangle>& triangles);

    const std::vector<Triangle>& GetTriangles() const { return triangles; }
    Bounds GetBounds() const { return Bounds::Between(tree.GetWhole().low, tree.GetWhole().high); }

    /// Nearer ones come first, roughly. The visitor may shorten the reach.
    template <class Visit>
    void EachAlong(const BoxRay& ray, const float& reach, const Visit& visit) const
    {
        tree.EachAlong(ray, reach, visit);
    }

    template <class Visit>
    void EachWithin(const Bounds& bounds, const Visit& visit) const
    {
        tree.EachWithin({bounds.GetMin(), bounds.GetMax()}, visit);
    }

private:
    BoxTree tree;
    std::vector<Triangle> triangles; // in its order
};
