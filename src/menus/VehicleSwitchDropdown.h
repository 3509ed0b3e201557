#pragma once

#include "engine/scene/Behaviour.h"
#include "vehicles/SpawnTypes.h"

#include <array>

class Dropdown;

/// Chooses what comes for one type of vehicle or gun nest: one list for both teams, and one for each.
class VehicleSwitchDropdown : public Behaviour
{
public:
    void Setup(const Ref<GameObject>& usual, const std::vector<Ref<GameObject>>& fromMods);
    void ShowShared();
    void ShowTeam(int team);
    void ApplyPresetValue(int value); // to whichever list is shown
    void SetPrefab(int team, const Ref<GameObject>& prefab);
    Ref<GameObject> GetPrefab(int team) const;

    static constexpr int ORIGINAL = 0, NONE = 1, FIRST_OF_MODS = 2;

    Ref<Dropdown> dropdownShared;
    std::array<Ref<Dropdown>, 2> dropdownTeam; // blue and red
    std::vector<Ref<GameObject>> prefabs;      // behind the options
    std::vector<std::string> shortNames;

private:
    void AddOption(const Ref<GameObject>& prefab, const std::string& name, const std::string& shortName);
    void CloneDropdowns();
    void OnSharedDropdownChanged(int value);
    void OnTeamDropdownChanged(int team);
    void UpdateShared();
    std::string GetMixedLabel() const;
};

class VehicleSwitchVehicleDropdown : public VehicleSwitchDropdown
{
public:
    static void Describe(Class<VehicleSwitchVehicleDropdown>& type);
    VehicleSpawnType type{};
};

class VehicleSwitchTurretDropdown : public VehicleSwitchDropdown
{
public:
    static void Describe(Class<VehicleSwitchTurretDropdown>& type);
    TurretSpawnType type{};
};
