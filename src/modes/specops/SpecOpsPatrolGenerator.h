#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <array>
#include <memory>
#include <vector>

class SpecOpsMode;
struct Path;
struct SpawnPointConnectionGraph;

/// Finds a round for each kind of patrol: along the ways between the places of the level, near those where
/// something is to be guarded.
class SpecOpsPatrolGenerator : public std::enable_shared_from_this<SpecOpsPatrolGenerator>
{
public:
    using Route = std::vector<Vector3>;

    explicit SpecOpsPatrolGenerator(SpecOpsMode& specOps);
    void Start(); // the searches keep it alive until the last one has ended

    static void DecimateWaypoints(Route& waypoints, bool biasAwayFromCenter);
    static Route ConstructWaypointPath(const Route& waypoints); // a loop through all of them

private:
    void PreprocessNavmesh() const;
    void PopulateWaypointsOfType(PathfindingBoxType type);
    void PopulateWaypointsOfGraph(const SpawnPointConnectionGraph& graph, PathfindingBoxType type);
    void OnWaypointPathCompleted(const Path& path, PathfindingBoxType type);
    void ClusterWaypoints();
    void RemoveFarawayWaypoints(Route& waypoints) const;

    Ref<SpecOpsMode> specOps;
    std::array<Route, 3> waypoints; // by the kind of ways, as all that follows
    int queriesLeft = 0;
};
