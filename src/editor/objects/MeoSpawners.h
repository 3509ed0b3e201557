/*
 * Declares the two kinds of spawner; the one for vehicles also has respawn settings and a height
 * above the ground. The public fields hold the choice, and a change to them shows only after
 * OnPropertyChanged, which Start calls too.
 */
#pragma once

#include "editor/objects/MapEditorObject.h"
#include "maps/records/Objects.h"

/// Where a vehicle will stand. It shows that vehicle.
class MeoVehicleSpawner : public MapEditorObject
{
public:
    static void Describe(Class<MeoVehicleSpawner>& type);
    static MeoVehicleSpawner& Create(Transform& parent);

    void Start() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;
    std::string GetCategoryName() const override { return "Vehicle Spawner"; }
    MapEditorObject& Clone() const override { return CopyTo(Create(*GetTransform().GetParent())); }

    const GameObject& GetVehiclePrefab(VehicleSpawnType type) const;
    // Zero until OnPropertyChanged has first measured it, and rounded to a thousandth.
    float GetSpawnHeight() const { return spawnHeight; } // metres from the ground to the vehicle's origin

    void Load(const VehicleSpawnerDataV1& record);
    VehicleSpawnerDataV1 Save() const;

    VehicleSpawnType vehicle = VehicleSpawnType::Jeep;
    VehicleRespawnType respawn = VehicleRespawnType::AfterDestroyed;
    float spawnTime = 16; // seconds

private:
    void PlaceRenderingOnGround(GameObject& rendering, GameObject& colliders);

    // Indexed by the value of VehicleSpawnType; a short list or a null entry is allowed and leads
    // to the game's default.
    std::vector<Ref<GameObject>> vehiclePrefabs;
    float spawnHeight = 0;
};

/// The same for guns.
class MeoTurretSpawner : public MapEditorObject
{
public:
    static void Describe(Class<MeoTurretSpawner>& type);
    static MeoTurretSpawner& Create(Transform& parent);

    void Start() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;
    std::string GetCategoryName() const override { return "Turret Spawner"; }
    MapEditorObject& Clone() const override { return CopyTo(Create(*GetTransform().GetParent())); }

    const GameObject& GetTurretPrefab(TurretSpawnType type) const;

    void Load(const TurretSpawnerDataV1& record);
    TurretSpawnerDataV1 Save() const;

    TurretSpawnType turret = TurretSpawnType::MachineGun;

private:
    // Copied from the template in Create, and indexed by the value of TurretSpawnType.
    std::vector<Ref<GameObject>> turretPrefabs;
};
