#pragma once

#include "ai/PathfindingBoxType.h"
#include "engine/scene/Behaviour.h"

#include <string>

/// Keeps the ways through the running level. Graphs belong to soldiers, cars or boats by the first letter of
/// their names.
class PathfindingManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    /// What came with the level. Graphs that another program has made are as good as none.
    void LoadGraphs(const std::string& bytes);
    void LoadCustomCoverPoints(const std::string& list) { coverPoints = list; }
    const std::string& GetCoverPointList() const { return coverPoints; } // in the same form

    /// Uses what came with the level; else it is scanned.
    void SetupCustomLevelPathfinding();
    void ScanCustomLevel();
    void SetupGraphMasks();
    void ApplyAvoidanceBoxes() {}
    void FindClosestNavmeshesToSpawnPoints();
    void GenerateLandingZones() {}

    void GenerateNavmeshCache(const std::string& file, bool editorSettings);
    void GenerateCoverPointList(const std::string& /*file*/) {}
    void DisplayNavmeshes() {}

    static std::uint32_t GetGraphMask(PathfindingBoxType type) // 0: the level has no ways for them
    {
        return instance ? graphMasks[static_cast<int>(type)] : 0;
    }
    static bool IsReachable(const Vector3& from, std::uint32_t area); // on foot

    static inline Ref<PathfindingManager> instance;

private:
    static inline std::uint32_t graphMasks[3] = {};

    std::string coverPoints;
    bool hasGraphs = false; // that came with the level
};
