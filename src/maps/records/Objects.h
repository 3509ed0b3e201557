#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "maps/AssetTable.h"
#include "maps/records/Places.h"
#include "maps/records/SpawnType.h"
#include "places/Team.h"
#include "vehicles/VehicleSpawner.h"

#include <vector>

// The things that stand on a map.

class AvoidanceBox;
class CapturePoint;
class GoPropertyProvider;
class MapEditorMaterial;
class MaterialList;
class TurretSpawner;

struct SpawnPointDataV1
{
    static void Describe(Class<SpawnPointDataV1>& type);
    SpawnType GetSpawnType() const;

    std::string name, type;
    PositionRotationDataV1 transform;
};

struct CapturePointDataV1
{
    static void Describe(Class<CapturePointDataV1>& type);
    Team GetOwner() const;
    void CopyTo(CapturePoint& point) const;

    PositionRotationDataV1 transform;
    std::string name, shortName, owner;
    float protectRange = 0, captureRange = 0, captureCeiling = 0, captureFloor = 0; // metres
    float captureRate = 0;
    std::vector<SpawnPointDataV1> spawnPoints = {};
};

/// A link between two capture points, which go by their places in the map's list.
struct NeighbourDataV1
{
    static void Describe(Class<NeighbourDataV1>& type);

    int capturePointA = 0, capturePointB = 0;
    bool landConnection = false, waterConnection = false, oneWay = false; // from A to B
};

struct PrefabObjectDataV1
{
    static void Describe(Class<PrefabObjectDataV1>& type);
    void CopyPropertiesTo(GoPropertyProvider& provider, const MaterialList& materials) const;

    std::string name;
    AssetIdDataV1 prefab;
    TransformDataV1 transform;
    std::vector<KeyValueDataV1> properties;
};

struct MaterialDataV1
{
    static void Describe(Class<MaterialDataV1>& type);
    static MaterialDataV1 From(const MapEditorMaterial& material);
    MapEditorMaterial& ToEditorMaterial(MaterialList& list) const; // not in the list yet

    std::string guid, name;
    AssetIdDataV1 albedoTexture, normalTexture;
};

struct VehicleSpawnerDataV1
{
    static void Describe(Class<VehicleSpawnerDataV1>& type);
    VehicleSpawnType GetVehicleType() const;
    VehicleRespawnType GetRespawnType() const;
    void CopyTo(VehicleSpawner& spawner) const;

    std::string name;
    PositionRotationDataV1 transform; // on the ground
    std::string vehicle, respawn;
    float spawnTime = 0;   // seconds
    float spawnHeight = 0; // metres above the ground
};

struct TurretSpawnerDataV1
{
    static void Describe(Class<TurretSpawnerDataV1>& type);
    TurretSpawnType GetTurretType() const;
    void CopyTo(TurretSpawner& spawner) const;

    std::string name;
    PositionRotationDataV1 transform;
    std::string turret;
};

class UtilsV1
{
public:
    /// The oldest maps place things on top of their template's own turn and size.
    static void ConvertV1Transform(const PrefabObjectDataV1& data, GameObject& placed,
                                   const PrefabAsset& asset, Transform& lateAwake);
};

/// The unit box in the space of its transform.
struct AvoidanceBoxDataV1
{
    static void Describe(Class<AvoidanceBoxDataV1>& type);
    PathfindingBoxType GetAvoidanceType() const;
    void CopyTo(AvoidanceBox& box) const;

    std::string name;
    TransformDataV1 transform;
    bool applyToAllTypes = false;
    std::string type;
    float penalty = 0;
    bool unwalkable = false;
};
