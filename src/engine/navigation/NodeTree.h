#pragma once

#include "engine/math/Maths.h"
#include "engine/navigation/NavMesh.h"

/// Finds the triangle nearest to a point. The triangles stand in the tree's own order, so that neighbours in
/// space are neighbours in memory.
class NodeTree
{
public:
    struct Hit
    {
        NodeId node = noNode;
        Vector3 point;
        float square = infinity; // of the distance
    };

    /// The order in which the triangles have to stand.
    static std::vector<NodeId> Sort(std::span<const Corners> triangles);

    explicit NodeTree(std::span<const Corners> triangles);

    /// Makes `best` the nearest accepted triangle if it is nearer than what stands there.
    template <class Accept>
    void FindNearest(std::span<const Corners> triangles, const Vector3& point, Hit& best,
                     const Accept& accept) const
    {
        Search(triangles, 1, 0, static_cast<NodeId>(triangles.size()), point, best, accept);
    }

private:
    static constexpr NodeId leafSize = 4;

    struct Box
    {
        Vector3 low{infinity, infinity, infinity}, high{-infinity, -infinity, -infinity};

        float GetSquare(const Vector3& point) const
        {
            const Vector3 outside = Max(Max(low - point, point - high), {});
            return Dot(outside, outside);
        }
    };

    const Box& Bound(std::span<const Corners> triangles, std::size_t branch, NodeId first, NodeId last);

    template <class Accept>
    void Search(std::span<const Corners> triangles, std::size_t branch, NodeId first, NodeId last,
                const Vector3& point, Hit& best, const Accept& accept) const
    {
        if (last - first <= leafSize)
        {
            for (NodeId node = first; node < last; ++node)
                if (accept(node))
                {
                    const Vector3 closest = ClosestPoint(triangles[node], point), way = closest - point;
                    if (const float square = Dot(way, way); square < best.square)
                        best = {node, closest, square};
                }
            return;
        }
        const NodeId half = first + (last - first) / 2;
        const float low = boxes[branch * 2].GetSquare(point), high = boxes[branch * 2 + 1].GetSquare(point);
        const bool lowFirst = low <= high;
        for (const bool lower : {lowFirst, !lowFirst})
            if ((lower ? low : high) < best.square)
                Search(triangles, branch * 2 + !lower, lower ? first : half, lower ? half : last, point, best,
                       accept);
    }

    std::vector<Box> boxes; // branch b divides into 2b and 2b + 1, each with half the triangles
};
