#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "ai/ways/PathfindingRelevantPoint.h"
#include "engine/math/Vector3.h"
#include "engine/navigation/BoxSettings.h"
#include "engine/navigation/NavNode.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Sequence.h"

#include <string>
#include <string_view>

class CustomGraphCache;
struct NearestNode;
class Ladder;
class NavmeshView;
class PathfindingBox;
class SpawnPoint;
class Terrain;

/// Keeps the ways through the running level. Graphs belong to soldiers, cars or boats by the first letter of
/// their names.
class PathfindingManager : public Behaviour
{
public:
    /// What nodes are marked as. Ladders have the last one.
    static constexpr int DEFAULT_TAG = 0, STEEP_TAG = 1, SHALLOW_WATER_TAG = 2, UNDERWATER_TAG = 3,
                         ALTERNATIVE_PATH_PENALTY_TEAM0_TAG = 4, ALTERNATIVE_PATH_PENALTY_TEAM1_TAG = 5,
                         ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG = 6, LADDER_TAG = 31;

    struct Progress
    {
        std::string status;
        float share = 0;
    };

    void Awake() override { instance = *this; }

    /// What came with the level. Graphs that another program has made are as good as none.
    void LoadGraphs(std::string_view bytes);
    void LoadCustomCoverPoints(std::string_view list); // they stand below this object

    /// Uses what came with the level; else it is scanned.
    void SetupCustomLevelPathfinding();
    bool NeedsScan() const { return !hasGraphs && !FindCache(); }
    void EncloseGround(const Terrain& ground); // with the boxes below this object
    void ScanCustomLevel();
    Sequence<Progress> ScanCustomLevelAsync(); // with places to take cover
    Sequence<Progress> FindAndScanAsync();

    // Before a battle, in this order.
    void SetupGraphMasks();
    void ApplyAvoidanceBoxes();
    void FindClosestNavmeshesToSpawnPoints();
    void GenerateLandingZones(); // for helicopters, where the level has none
    void GenerateSpawnPointLandingZones(SpawnPoint& spawn);

    void GenerateNavmeshCache(const std::string& file); // what fails is told by DisplayNavmeshes
    bool GenerateCoverPointList(const std::string& file);
    std::string GetCoverPointList() const;
    void DisplayNavmeshes();
    void HideNavmeshes();
    bool IsShown() const { return static_cast<bool>(view); }

    static PathfindingBoxType GetTypeFromGraphName(const std::string& name);
    static NearestNode FindKeptNode(const PathfindingRelevantPoint& point,
                                    int graph);                // none: out of its reach
    static std::uint32_t GetGraphMask(PathfindingBoxType type) // 0: the level has no ways for them
    {
        return instance ? graphMasks[static_cast<int>(type)] : 0;
    }
    static bool HasAnyBoatGraphs() { return GetGraphMask(PathfindingBoxType::Boat) != 0; }
    static NavNode FindClosestNode(const Vector3& position, PathfindingBoxType type,
                                   std::uint32_t tags = ~0u);
    /// Others of the team will rather go elsewhere, until enough newer nodes are marked.
    static void PushAlternatePathNode(const NavNode& node, PathfindingBoxType type, int team);
    static bool FindLadderNodes(Ladder& ladder);
    static bool ShouldEjectFromAircraftAtPosition(const Vector3& position); // there is ground right below

    static inline Ref<PathfindingManager> instance;

private:
    /// Nodes of one kind that paths have used lately. The oldest gets its tag back when there are too many.
    struct AlternativePathNodeSet
    {
        struct Marked
        {
            int previousTag = 0;
            NavNode node;
        };

        explicit AlternativePathNodeSet(std::size_t most) : nodes(most) {}
        void Push(const NavNode& node, int tag);

        std::vector<Marked> nodes;
        std::size_t nextIndex = 0;
    };

    static Ref<CustomGraphCache> FindCache();
    void LoadCustomGraphCache(const CustomGraphCache& files);
    std::vector<Ref<PathfindingBox>> FindBoxes();
    void SetupImplicitRelevantPathfindingPoints();
    void AddRelevantPathfindingPoint(const Vector3& position, PathfindingRelevantPointType type);
    void PruneGraphNodes();

    static inline std::uint32_t graphMasks[3] = {};

    bool hasGraphs = false; // that came with the level
    std::string navMeshLog; // how the last cache came out
    bool navMeshError = false;
    Ref<NavmeshView> view;
    AlternativePathNodeSet alternativePathSets[3]{AlternativePathNodeSet(1024), AlternativePathNodeSet(512),
                                                  AlternativePathNodeSet(512)};
};
