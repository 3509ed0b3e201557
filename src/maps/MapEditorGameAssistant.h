#pragma once

#include "engine/scene/Component.h"

class BiomeContainer;
class LevelColorGrading;
class MinimapCamera;
class PathfindingManager;
class SceneryCamera;
class SpawnPointNeighborManager;
class TimeOfDay;

/// The fixed pieces of the scene in which a map becomes a level.
class MapEditorGameAssistant : public Component
{
public:
    static void Describe(Class<MapEditorGameAssistant>& type);

    Ref<GameObject> lateAwake; // holds all that is built; it wakes when everything stands
    Ref<BiomeContainer> biomeContainer;
    Ref<SpawnPointNeighborManager> neighbourManager;
    Ref<PathfindingManager> pathfindingManager;
    Ref<MinimapCamera> minimapCamera;
    Ref<SceneryCamera> sceneryCamera;
    Ref<TimeOfDay> timeOfDay;
    Ref<LevelColorGrading> colorGrading;
    Ref<GameObject> capturePointPrefab, vehicleSpawnerPrefab, turretSpawnerPrefab;
};
