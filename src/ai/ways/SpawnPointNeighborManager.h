#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/scene/Behaviour.h"

#include <unordered_map>
#include <vector>

class SpawnPoint;

/// Two spawn points between which soldiers may travel.
struct SpawnPointNeighbor
{
    static void Describe(Class<SpawnPointNeighbor>& type);

    Ref<SpawnPoint> a, b;
    bool landConnection = true, waterConnection = true, oneWay = false; // from a to b
};

/// Spawn points that stand on the same part of a navigation graph.
struct SpawnPointConnectionGraph
{
    bool Contains(const SpawnPoint& point) const;

    std::vector<Ref<SpawnPoint>> spawns;
    std::uint32_t areaId = 0;
};

/// Knows which spawn points are linked, and which can be reached from each other by land or by water.
class SpawnPointNeighborManager : public Behaviour
{
public:
    using Points = std::vector<Ref<SpawnPoint>>;

    static void Describe(Class<SpawnPointNeighborManager>& type);

    void Awake() override { instance = *this; }

    void StartGame(); // tells the points; without any link they are all neighbours

    /// Yes for points that don't take part.
    static bool HasLandConnection(const Ref<SpawnPoint>& a, const Ref<SpawnPoint>& b);
    static bool HasWaterConnection(const Ref<SpawnPoint>& a, const Ref<SpawnPoint>& b);

    static const SpawnPointNeighbor* GetNeighborInfo(const SpawnPoint& from, const SpawnPoint& to); // or null
    static Points GetNeighborsIncludeDisabled(const SpawnPoint& point);
    static bool ValidateSpawnPointNeighbor(const SpawnPointNeighbor& link);

    static std::uint32_t GetClosestNavmeshArea(const SpawnPoint& point, PathfindingBoxType type);
    static bool IsConnectedByNavmesh(const SpawnPoint& a, const SpawnPoint& b, PathfindingBoxType type);
    static SpawnPointConnectionGraph GetConnectionGraphByNavmesh(SpawnPoint& point, PathfindingBoxType type);
    static std::vector<SpawnPointConnectionGraph>
    GetSortedConnectionGraphsByNavmesh(PathfindingBoxType type); // the largest first

    static inline Ref<SpawnPointNeighborManager> instance;

    std::vector<SpawnPointNeighbor> neighbors;

private:
    using Groups = std::unordered_map<Ref<SpawnPoint>, int>; // those of one number reach each other

    void SetupNeighbors(SpawnPoint& point) const;
    Groups SetupConnections(bool SpawnPointNeighbor::*kind) const;
    bool CanTraverse(const SpawnPoint& a, const SpawnPoint& b, bool SpawnPointNeighbor::*kind) const;
    static bool AreConnected(const Groups& groups, const Ref<SpawnPoint>& a, const Ref<SpawnPoint>& b);

    Groups byLand, byWater;
};
