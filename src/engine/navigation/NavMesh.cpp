/*
 * Geometry and bookkeeping of triangle meshes. Append and GetPart undo each other: one shifts node
 * numbers and connection offsets up behind the existing ones, the other shifts a range back to
 * start at 0.
 */
#include "engine/navigation/NavMesh.h"

#include "engine/math/Maths.h"

#include <cmath>

Vector3 Connection::GetCrossing(const Vector3& from, const Vector3& to) const
{
    // Both places stand off the edge's line by some distance; in these shares the way divides the stretch
    // between them along the line. Which side of the line they are on doesn't matter: a way to a goal on this
    // side touches the edge as light touches a mirror.
    const Vector3 edge = right - left;
    // This is the squared length, and along() is scaled by the length too, so dividing them gives
    // a share of the edge.
    const float length = edge.x * edge.x + edge.z * edge.z;
    const auto along = [&](const Vector3& place) {
        return (place.x - left.x) * edge.x + (place.z - left.z) * edge.z;
    };
    const float fromOff = std::fabs(GetTurn(left, right, from)), toOff = std::fabs(GetTurn(left, right, to));
    const float off = fromOff + toOff;
    // For an edge from x 0 to 4 at z 0, a way from (1, -1) to (3, 3) has the distances 4 and 12
    // and the places 4 and 12. That makes 96 / 16 = 6, a share of 6 / 16, and a crossing at x 1.5.
    // If both places lie on the line, the nearest one to the start is taken.
    const float place = off > 0 ? (along(from) * toOff + along(to) * fromOff) / off : along(from);
    return left + edge * (length > 0 ? Clamp01(place / length) : 0);
}

void NavMesh::Append(const NavMesh& other)
{
    const NodeId nodes = GetSize();
    const auto ways = static_cast<std::uint32_t>(connections.size());
    corners.insert(corners.end(), other.corners.begin(), other.corners.end());
    states.insert(states.end(), other.states.begin(), other.states.end());
    // Entry 0 is skipped, since the last entry here already marks that start. With 5 connections
    // present, offsets 0, 2, 3 add 7 and 8.
    for (std::size_t i = 1; i < other.firstConnection.size(); ++i)
        firstConnection.push_back(other.firstConnection[i] + ways);
    connections.insert(connections.end(), other.connections.begin(), other.connections.end());
    for (Connection& way : std::span(connections).subspan(ways))
        way.target += nodes;
}

NavMesh NavMesh::GetPart(NodeId first, NodeId last) const
{
    NavMesh part;
    part.corners.assign(corners.begin() + first, corners.begin() + last);
    part.states.assign(states.begin() + first, states.begin() + last);
    for (NodeId node = first; node < last; ++node)
        part.firstConnection.push_back(firstConnection[node + 1] - firstConnection[first]);
    part.connections.assign(connections.begin() + firstConnection[first],
                            connections.begin() + firstConnection[last]);
    // The range must hold whole graphs: a target before it would wrap around.
    for (Connection& way : part.connections)
        way.target -= first;
    return part;
}

// Tries the corners, then the edges, then the inside, and returns at the first region that the
// point belongs to. The dot products d1 to d6 tell how far it lies along ab and ac, seen from each
// corner.
Vector3 ClosestPoint(const Corners& triangle, const Vector3& point)
{
    const auto& [a, b, c] = triangle;
    const Vector3 ab = b - a, ac = c - a, ap = point - a;
    const float d1 = Dot(ab, ap), d2 = Dot(ac, ap);
    if (d1 <= 0 && d2 <= 0)
        return a;
    const Vector3 bp = point - b;
    const float d3 = Dot(ab, bp), d4 = Dot(ac, bp);
    if (d3 >= 0 && d4 <= d3)
        return b;
    const Vector3 cp = point - c;
    const float d5 = Dot(ab, cp), d6 = Dot(ac, cp);
    if (d6 >= 0 && d5 <= d6)
        return c;
    // Weights of the corners c, b and a; one that isn't positive puts the point on or beyond the
    // opposite edge.
    const float vc = d1 * d4 - d3 * d2, vb = d5 * d2 - d1 * d6, va = d3 * d6 - d5 * d4;
    if (vc <= 0 && d1 >= 0 && d3 <= 0)
        return a + ab * (d1 / (d1 - d3));
    if (vb <= 0 && d2 >= 0 && d6 <= 0)
        return a + ac * (d2 / (d2 - d6));
    if (va <= 0 && d4 >= d3 && d5 >= d6)
        return b + (c - b) * ((d4 - d3) / (d4 - d3 + d5 - d6));
    // For corners (0, 0, 0), (4, 0, 0), (0, 0, 4) and the point (1, 5, 1), va is 128 and the
    // others are 64, which gives (1, 0, 1).
    return a + (ab * vb + ac * vc) / (va + vb + vc);
}
