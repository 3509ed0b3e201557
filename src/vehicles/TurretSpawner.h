#pragma once

#include "engine/scene/Behaviour.h"
#include "vehicles/SpawnTypes.h"

#include <array>

class Vehicle;

/// Holds a turret for each team, and shows that of the team that owns the place.
class TurretSpawner : public Behaviour
{
public:
    static void Describe(Class<TurretSpawner>& type);

    void Awake() override;

    void SpawnTurrets();
    void ActivateTurret(int team);
    Ref<Vehicle> GetActiveTurret() const;
    Ref<GameObject> GetPrefab(int team) const;

    TurretSpawnType typeToSpawn = TurretSpawnType::MachineGun;
    Ref<GameObject> prefab; // if there is one, the type doesn't matter
    int priority = 0;

    std::array<Ref<Vehicle>, 2> spawnedTurret; // by team
    bool hasSpawnedTurrets = false, hasAssignedSpawn = false;
};
