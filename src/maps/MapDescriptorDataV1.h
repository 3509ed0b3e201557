#pragma once

#include "maps/records/Objects.h"
#include "maps/records/Surroundings.h"
#include "maps/records/TerrainDataV1.h"

class LevelColorGrading;
class TimeOfDay;

struct MapDescriptorDataHeader
{
    static constexpr int newestVersion = 3;

    static void Describe(Class<MapDescriptorDataHeader>& type);

    int version = 0; // 1: objects keep their templates' turn and size; above 2: the map has light of its own
    std::string name;
    bool isAutosave = false;
};

/// All that a map file says, in the order in which it says it.
struct MapDescriptorDataV1 : MapDescriptorDataHeader
{
    static void Describe(Class<MapDescriptorDataV1>& type);

    std::vector<NeighbourDataV1> GetNeighbours() const; // those whose capture points exist
    void CopyLightTo(TimeOfDay& timeOfDay, LevelColorGrading& grading) const; // if the map has its own

    std::vector<CapturePointDataV1> capturePoints;
    std::vector<NeighbourDataV1> neighbours;
    MinimapCameraDataV1 minimapCamera;
    SceneryCameraDataV1 sceneryCamera;
    WorldDataV1 worldData;
    TimeOfDayDataV1 timeOfDay;
    std::vector<PrefabObjectDataV1> prefabs;
    std::vector<MaterialDataV1> materials;
    std::vector<VehicleSpawnerDataV1> vehicleSpawners;
    std::vector<TurretSpawnerDataV1> turretSpawners;
    std::vector<AvoidanceBoxDataV1> avoidanceBoxes;
    TerrainDataV1 terrain;
    AstarDataV1 astarPath;
    CoverPointsDataV1 coverPoints;
    AtmosphereDataV1 atmosphereData;
};
