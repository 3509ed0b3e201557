#pragma once

#include "engine/navigation/NavMesh.h"

class NavWorld;

/// A triangle of a graph, or the end of a link. It reads as none once the graphs have been scanned anew, and
/// using it then throws.
class NavNode
{
public:
    NavNode() = default;
    NavNode(NavWorld& world, NodeId id);

    explicit operator bool() const;
    bool operator==(const NavNode&) const = default;
    NodeId GetId() const;

    Vector3 GetPosition() const; // its middle
    const Corners& GetCorners() const;
    Vector3 GetNormal() const;      // upwards
    float GetSurfaceArea() const;   // square millimetres
    Vector3 GetRandomPoint() const; // anywhere on it
    Vector3 GetClosestPoint(const Vector3& to) const;
    bool Contains(const Vector3& point) const; // seen from above

    int GetTag() const { return GetState().GetTag(); } // 0 to 31
    std::uint32_t GetPenalty() const { return GetState().GetPenalty(); }
    bool IsWalkable() const { return GetState().IsWalkable(); }
    void SetTag(int tag) const { GetState().SetTag(tag); }
    void SetPenalty(std::uint32_t penalty) const
    {
        GetState().SetPenalty(penalty);
    } // 1000 per metre of detour
    void SetWalkable(bool walkable) const { GetState().SetWalkable(walkable); }

    std::uint32_t GetArea() const; // those of one area can be reached from each other
    bool IsLink() const;
    std::vector<NavNode> GetConnections() const; // where a path can go from here

private:
    NavWorld& GetWorld() const;
    NodeState& GetState() const;

    NavWorld* world = nullptr;
    NodeId id = noNode;
    int version = 0;
};
