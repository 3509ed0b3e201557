#pragma once

#include "engine/math/Vector3.h"
#include "engine/navigation/NodeState.h"

#include <array>
#include <span>
#include <vector>

using NodeId = std::uint32_t;
inline constexpr NodeId noNode = ~0u;
inline constexpr float costPerMetre = 1000;

using Corners = std::array<Vector3, 3>; // clockwise seen from above; all equal for the end of a link

/// A way from a triangle into its neighbour.
struct Connection
{
    NodeId target;
    Vector3 left, right; // ends of the part of an edge that both share

    /// Where the shortest way between two places passes through, seen from above.
    Vector3 GetCrossing(const Vector3& from, const Vector3& to) const;
};

/// Triangles and the ways between them.
struct NavMesh
{
    std::vector<Corners> corners;
    std::vector<NodeState> states;
    std::vector<std::uint32_t> firstConnection{0}; // those of node n stand from entry n up to entry n + 1
    std::vector<Connection> connections;

    NodeId GetSize() const { return static_cast<NodeId>(corners.size()); }
    Vector3 GetCentre(NodeId node) const
    {
        return (corners[node][0] + corners[node][1] + corners[node][2]) / 3;
    }
    std::span<const Connection> GetConnections(NodeId node) const
    {
        return {connections.data() + firstConnection[node], connections.data() + firstConnection[node + 1]};
    }

    void Append(const NavMesh& other);
    NavMesh GetPart(NodeId first, NodeId last) const; // which has no connections to the rest
};

/// Above 0 when b lies to the right of a, seen from above.
inline float GetTurn(const Vector3& from, const Vector3& a, const Vector3& b)
{
    return (a.z - from.z) * (b.x - from.x) - (a.x - from.x) * (b.z - from.z);
}

Vector3 ClosestPoint(const Corners& triangle, const Vector3& point);
