/*
 * A small handle that looks its node up in the world at each use. It holds the world, a node
 * number and the version of the scan it came from; the accessors go through GetWorld, which throws
 * once these no longer fit. Setters are const because they change the world's node and not the
 * handle.
 */
#include "engine/navigation/NavNode.h"

#include "engine/math/Random.h"
#include "engine/navigation/NavWorld.h"
#include "engine/scene/MissingReference.h"

NavNode::NavNode(NavWorld& world, NodeId id) : world(&world), id(id), version(world.GetVersion()) {}

NavNode::operator bool() const
{
    // A new scan raises the world's version, so old handles fail here even when their number
    // exists again.
    return world && version == world->GetVersion() && id < world->GetMesh().GetSize();
}

NavWorld& NavNode::GetWorld() const
{
    if (!*this)
        throw MissingReference("used a missing navigation node");
    return *world;
}

NodeId NavNode::GetId() const
{
    // Called for its check alone, so that a stale number never gets out.
    GetWorld();
    return id;
}

NodeState& NavNode::GetState() const
{
    return GetWorld().GetState(id);
}

Vector3 NavNode::GetPosition() const
{
    return GetWorld().GetMesh().GetCentre(id);
}

const Corners& NavNode::GetCorners() const
{
    return GetWorld().GetMesh().corners[id];
}

Vector3 NavNode::GetNormal() const
{
    const auto& [a, b, c] = GetCorners();
    // Points up because the corners run clockwise seen from above.
    return Normalize(Cross(b - a, c - a));
}

float NavNode::GetSurfaceArea() const
{
    const auto& [a, b, c] = GetCorners();
    // Half the parallelogram in square metres, times 1000 twice: sides of 3 and 4 at a right angle
    // give 6, hence 6,000,000.
    return Length(Cross(b - a, c - a)) / 2 * costPerMetre * costPerMetre;
}

Vector3 NavNode::GetRandomPoint() const
{
    const auto& [a, b, c] = GetCorners();
    float u = Random::Value(), v = Random::Value();
    // Folding back keeps the spread even: 0.8 and 0.6 become 0.2 and 0.4.
    if (u + v > 1) // in the other half of the parallelogram
    {
        u = 1 - u;
        v = 1 - v;
    }
    return a + u * (b - a) + v * (c - a);
}

bool NavNode::Contains(const Vector3& point) const
{
    const auto& [a, b, c] = GetCorners();
    // Inside means to the right of all three edges or on them; height plays no part.
    return GetTurn(a, b, point) >= 0 && GetTurn(b, c, point) >= 0 && GetTurn(c, a, point) >= 0;
}

int NavNode::GetTag() const
{
    return GetState().GetTag();
}

std::uint32_t NavNode::GetPenalty() const
{
    return GetState().GetPenalty();
}

bool NavNode::IsWalkable() const
{
    return GetState().IsWalkable();
}

void NavNode::SetTag(int tag) const
{
    GetState().SetTag(tag);
}

void NavNode::SetPenalty(std::uint32_t penalty) const
{
    GetState().SetPenalty(penalty);
}

void NavNode::AddPenalty(std::uint32_t more) const
{
    const std::uint32_t now = GetPenalty();
    // The room left is compared, because the sum itself could wrap around to a small penalty.
    SetPenalty(now > ~0u - more ? ~0u : now + more);
}

void NavNode::SetWalkable(bool walkable) const
{
    GetState().SetWalkable(walkable);
}

std::uint32_t NavNode::GetArea() const
{
    return GetWorld().GetArea(id);
}

bool NavNode::IsLink() const
{
    return GetWorld().IsLink(id);
}

std::vector<NavNode> NavNode::GetConnections() const
{
    std::vector<NavNode> nodes;
    for (const Connection& way : GetWorld().GetMesh().GetConnections(id))
        nodes.emplace_back(*world, way.target);
    // The world can be used directly, since GetWorld has checked it above.
    for (const Link& link : world->GetLinks(id))
        nodes.emplace_back(*world, link.target);
    return nodes;
}
