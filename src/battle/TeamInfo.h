#pragma once

#include "engine/scene/Ref.h"
#include "vehicles/SpawnTypes.h"

#include <array>
#include <vector>

class ActorSkin;
class GameObject;
class ModInformation;
class WeaponEntry;

/// What a team may take to a battle.
class TeamInfo
{
public:
    static TeamInfo Default();

    void AddWeaponEntry(const Ref<WeaponEntry>& entry);
    void RemoveWeaponEntry(const Ref<WeaponEntry>& entry);
    bool IsWeaponEntryAvailable(const Ref<WeaponEntry>& entry) const;

    Ref<GameObject> GetVehicle(VehicleSpawnType type) const
    {
        return vehiclePrefab.at(static_cast<int>(type));
    }
    Ref<GameObject> GetTurret(TurretSpawnType type) const { return turretPrefab.at(static_cast<int>(type)); }
    void SetVehicle(VehicleSpawnType type, const Ref<GameObject>& prefab);
    void SetTurret(TurretSpawnType type, const Ref<GameObject>& prefab);
    std::vector<Ref<GameObject>> AvailableVehiclePrefabs() const;
    std::vector<Ref<GameObject>> AvailableTurretPrefabs() const;

    void UseDefaultVehicles();
    void UseDefaultTurrets();
    void LoadOfficial();
    void AddDefaultWeaponsOfMod(const Ref<ModInformation>& sourceMod); // none: the game's own

    // mods/TeamsOfMods.cpp
    void ApplyVehiclesOfMod(const ModInformation& sourceMod);
    void AdditiveLoadSingleMod(ModInformation& mod, int team);

    std::vector<Ref<WeaponEntry>> availableWeapons; // each once, in the order in which they were added
    std::array<Ref<GameObject>, vehicleSpawnTypes> vehiclePrefab; // templates by spawn type, or none
    std::array<Ref<GameObject>, turretSpawnTypes> turretPrefab;
    Ref<ActorSkin> skin; // none: the usual one
};
