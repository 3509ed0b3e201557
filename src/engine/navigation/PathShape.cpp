/*
 * Cuts the way into stretches of ordinary nodes and single link ends, and joins their points in
 * order. For nodes A, B, L, C with L a link's end, A and B are stretched together, L adds its
 * position, and C is stretched alone.
 */
#include "engine/navigation/PathShape.h"

#include "engine/navigation/Stretch.h"

std::vector<Vector3> ShapePath(const NavWorld& world, std::span<const NodeId> nodes, const Vector3& from,
                               const Vector3& to, const Traveller& traveller)
{
    const NavMesh& mesh = world.GetMesh();
    std::vector<Vector3> points;
    for (std::size_t first = 0, last; first < nodes.size(); first = last)
    {
        last = first + 1;
        if (world.IsLink(nodes[first]))
        {
            points.push_back(mesh.corners[nodes[first]][0]);
            continue;
        }
        while (last < nodes.size() && !world.IsLink(nodes[last]))
            ++last;
        // A later stretch always follows a link's end, which has just added a point, so `points`
        // is not empty here.
        const Vector3 start = first == 0 ? from : ClosestPoint(mesh.corners[nodes[first]], points.back());
        const Vector3 end = last == nodes.size()
                                ? to
                                : ClosestPoint(mesh.corners[nodes[last - 1]], mesh.corners[nodes[last]][0]);
        Stretch(mesh, nodes.subspan(first, last - first), start, end, traveller.radius)
            .AddPoints(points, traveller.spacing);
    }
    return points;
}
