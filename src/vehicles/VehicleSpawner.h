#pragma once

#include "engine/scene/Behaviour.h"
#include "vehicles/SpawnTypes.h"

class SpawnPoint;
class Vehicle;

enum class VehicleRespawnType
{
    AfterDestroyed,
    AfterMoved,
    Never
};
void Describe(Enum<VehicleRespawnType>& type);

/// Keeps its place in the level supplied with a vehicle.
class VehicleSpawner : public Behaviour
{
public:
    static void Describe(Class<VehicleSpawner>& type);

    void Awake() override;
    void OnDestroy() override;

    void SpawnVehicleWhenClear(); // at once, or as soon as there is room
    Ref<Vehicle> SpawnVehicle();
    void StartSpawnCountdown();
    void FirstDriverEntered(Vehicle& vehicle);
    void VehicleDied(Vehicle& vehicle);

    int GetOwner() const;
    Ref<GameObject> GetPrefab() const;
    static Ref<GameObject> GetPrefab(int team, VehicleSpawnType type);
    /// One that nobody replaces.
    static Vehicle& SpawnVehicleAt(const Vector3& position, const Quaternion& rotation, int team,
                                   VehicleSpawnType type);
    bool SpawnIsBlocked(const Vehicle& vehicle) const;
    bool HasAvailableVehicle() const;
    bool HasAvailableRoamingVehicle() const;
    bool VehiclePrefabIsAircraft() const;
    bool VehiclePrefabIsWatercraft() const;

    float spawnTime = 16; // seconds
    VehicleRespawnType respawnType = VehicleRespawnType::AfterDestroyed;
    VehicleSpawnType typeToSpawn = VehicleSpawnType::Jeep;
    Ref<GameObject> prefab; // if there is one, the type doesn't matter
    int priority = 0;
    bool isRelevantPathfindingPointForBoats = true;

    Ref<Vehicle> lastSpawnedVehicle;
    bool lastSpawnedVehicleHasBeenUsed = false;
    Ref<SpawnPoint> spawnPoint;
};
