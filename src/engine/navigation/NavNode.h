#pragma once

#include "engine/math/Vector3.h"

#include <array>
#include <cstdint>
#include <vector>

class NavWorld;
class NodeState;

/// A triangle of a graph, or the end of a link. It reads as none once the graphs have been scanned anew, and
/// using it then throws.
class NavNode
{
public:
    NavNode() = default;
    NavNode(NavWorld& world, std::uint32_t id);

    explicit operator bool() const;
    bool operator==(const NavNode&) const = default;
    std::uint32_t GetId() const; // its place among the nodes of this scan

    Vector3 GetPosition() const;                      // its middle
    const std::array<Vector3, 3>& GetCorners() const; // clockwise seen from above; all equal for a link's end
    Vector3 GetNormal() const;                        // upwards
    float GetSurfaceArea() const;                     // square millimetres
    Vector3 GetRandomPoint() const;                   // anywhere on it
    bool Contains(const Vector3& point) const;        // seen from above

    int GetTag() const; // 0 to 31
    std::uint32_t GetPenalty() const;
    bool IsWalkable() const;
    void SetTag(int tag) const;
    void SetPenalty(std::uint32_t penalty) const; // 1000 per metre of detour
    void AddPenalty(std::uint32_t more) const;    // never beyond the highest there is
    void SetWalkable(bool walkable) const;

    std::uint32_t GetArea() const; // those of one area can be reached from each other
    bool IsLink() const;
    std::vector<NavNode> GetConnections() const; // where a path can go from here

private:
    NavWorld& GetWorld() const;
    NodeState& GetState() const;

    NavWorld* world = nullptr;
    std::uint32_t id = ~0u;
    int version = 0;
};
