/*
 * Turns a row of neighbouring triangles into evenly spaced points along a taut line through them.
 * The constructor collects the portals between the nodes and pulls the string; given a radius, it
 * shifts the portal ends at the corners and pulls once more. AddPoints then goes from corner to
 * corner and only reads what the constructor left.
 */
#include "engine/navigation/Stretch.h"

#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>

namespace
{
/// Seen from above. Two tiles give a corner on their border slightly different places, and so short a way has
/// no direction.
bool IsSame(const Vector3& a, const Vector3& b)
{
    return std::hypot(b.x - a.x, b.z - a.z) < 1e-3f;
}

/// Adds the way to `line.back()` in equal steps.
void AddSteps(std::vector<Vector3>& points, const std::vector<Vector3>& line, float spacing)
{
    float length = 0;
    for (std::size_t i = 1; i < line.size(); ++i)
        length += Distance(line[i - 1], line[i]);
    // Rounding the count up keeps a step within the spacing: a length of 10 with spacing 3 gives 4
    // steps of 2.5. The lower bound makes the count at least 1 when the length is zero.
    const float step = length / std::ceil(std::max(length, 0.01f) / spacing);
    float next = step, walked = 0;
    for (std::size_t i = 1; i < line.size(); ++i)
    {
        const float part = Distance(line[i - 1], line[i]);
        // The half step keeps rounding errors from adding a point just before the last one, which
        // is added separately.
        for (; next < walked + part && next < length - step / 2; next += step)
            points.push_back(Lerp(line[i - 1], line[i], (next - walked) / part));
        walked += part;
    }
    points.push_back(line.back());
}
} // namespace

Stretch::Stretch(const NavMesh& mesh, std::span<const NodeId> nodes, const Vector3& from, const Vector3& end,
                 float radius)
    : start{from, -1}
{
    // Each node needs a connection to the next, since the one found is dereferenced at once.
    for (std::size_t i = 1; i < nodes.size(); ++i)
        portals.push_back(
            *std::ranges::find(mesh.GetConnections(nodes[i - 1]), nodes[i], &Connection::target));
    portals.push_back({noNode, end, end});
    Pull();
    if (radius > 0)
    {
        KeepAway(radius);
        Pull();
    }
}

// Keeps a left and a right limit as seen from the last corner and narrows them portal by portal.
// Where one limit would pass the other, the string turns round that other one.
void Stretch::Pull()
{
    corners = {start};
    Corner left = start, right = start;
    for (int i = 0; i < static_cast<int>(portals.size()); ++i)
    {
        const Vector3 apex = corners.back().point;
        const auto narrow = [&](Corner& side, const Corner& other, const Vector3& point, float sign) {
            // A side that still lies on the apex has no direction yet, so it takes the next point
            // as it is.
            const bool isOpen = IsSame(side.point, apex);
            if (!isOpen && sign * GetTurn(apex, side.point, point) < 0)
                return false; // wider than before
            if (!isOpen && !IsSame(other.point, apex) && sign * GetTurn(apex, other.point, point) > 0)
                return true; // past the other side: the string turns there
            side = {point, i};
            return false;
        };
        const bool roundLeft = narrow(right, left, portals[i].right, -1);
        const bool roundRight = !roundLeft && narrow(left, right, portals[i].left, 1);
        if (!roundLeft && !roundRight)
            continue;
        corners.push_back(roundLeft ? left : right);
        left = right = corners.back();
        // Starts again right behind the new corner's portal, because the limits found after it
        // were measured from the old apex.
        i = corners.back().portal;
    }
    corners.push_back({portals.back().left, static_cast<int>(portals.size()) - 1});
}

/// Moves the ends of portals away from the corners that the string turns round.
void Stretch::KeepAway(float radius)
{
    for (std::size_t i = 1; i + 1 < corners.size(); ++i)
        for (Connection& portal : portals)
        {
            // At most half the width, so the two ends can meet but not change places: radius 0.5
            // and width 0.8 give 0.5, not 0.625. The end point has no width and stays.
            const float width = Distance(portal.left, portal.right),
                        share = width > 0 ? std::min(radius / width, 0.5f) : 0;
            const Vector3 inwards = (portal.right - portal.left) * share;
            if (IsSame(portal.left, corners[i].point))
                portal.left += inwards;
            else if (IsSame(portal.right, corners[i].point))
                portal.right -= inwards;
        }
}

void Stretch::AddPoints(std::vector<Vector3>& points, float spacing) const
{
    points.push_back(start.point);
    for (std::size_t i = 1; i < corners.size(); ++i)
    {
        const Corner &from = corners[i - 1], &to = corners[i];
        std::vector<Vector3> line{from.point};
        // Crossing points let the line follow the ground's height at each portal between two
        // corners.
        for (int portal = from.portal + 1; portal < to.portal; ++portal)
            line.push_back(portals[portal].GetCrossing(from.point, to.point));
        line.push_back(to.point);
        AddSteps(points, line, spacing);
    }
}
