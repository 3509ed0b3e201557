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

    static inline Ref<PathfindingManager> instance;

    std::string graphs, coverPoints;
};
