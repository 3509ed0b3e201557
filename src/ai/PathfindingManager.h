#pragma once

#include "engine/scene/Behaviour.h"

#include <string>

/// Keeps the ways through the running level.
class PathfindingManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    /// What came with the level. Graphs that another program has made are as good as none.
    void LoadGraphs(const std::string& bytes) { graphs = bytes; }
    void LoadCustomCoverPoints(const std::string& list) { coverPoints = list; }

    void SetupCustomLevelPathfinding() {}
    void SetupGraphMasks() {}
    void ApplyAvoidanceBoxes() {}
    void FindClosestNavmeshesToSpawnPoints() {}
    void GenerateLandingZones() {}

    void ScanCustomLevel() {}
    void GenerateNavmeshCache(const std::string& /*file*/, bool /*editorSettings*/) {}
    void GenerateCoverPointList(const std::string& /*file*/) {}
    void DisplayNavmeshes() {}

    static inline Ref<PathfindingManager> instance;

    std::string graphs, coverPoints;
};
