#pragma once

#include "engine/navigation/NavMesh.h"

/// The part of a path that runs through triangles, pulled taut like a string.
class Stretch
{
public:
    Stretch(const NavMesh& mesh, std::span<const NodeId> nodes, const Vector3& start, const Vector3& end,
            float radius);

    void AddPoints(std::vector<Vector3>& points, float spacing) const; // which keep to the ground

private:
    /// A point where the string turns, and the portal it lies on.
    struct Corner
    {
        Vector3 point;
        int portal;
    };

    void Pull();
    void KeepAway(float radius);

    Corner start;
    std::vector<Connection> portals; // between the nodes; the last is the end point
    std::vector<Corner> corners;
};
