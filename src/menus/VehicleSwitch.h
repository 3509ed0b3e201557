#pragma once

#include "engine/scene/Behaviour.h"

class Dropdown;
class LivePicture;
class ModInformation;
class Text;
class VehicleSwitchDropdown;

/// The page on which the player says which vehicles and gun nests each team gets.
class VehicleSwitch : public Behaviour
{
public:
    enum class CurrentSetupType
    {
        Original,
        None,
        SingleMod,
        Mixed
    };

    static void Describe(Class<VehicleSwitch>& type);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { SaveTeamInfo(); }

    void ApplyPreset(int presetIndex); // 0: none
    void ApplyPresetMod(const Ref<ModInformation>& mod);
    void ToggleAll();
    void SetTeam(int index); // both, blue, red
    void VehicleDropdownChanged(const Ref<GameObject>& prefab, int team);
    void SaveTeamInfo() const;

    static inline Ref<VehicleSwitch> instance;

    Ref<Dropdown> presetDropdown, teamDropdown;
    Ref<Text> presetText; // what was chosen altogether
    Ref<Transform> stand; // for the vehicle that was chosen last
    Ref<LivePicture> picture;
    Ref<Text> vehicleName, vehicleSource;
    CurrentSetupType currentSetup = CurrentSetupType::Original;
    bool isSharedSelected = true;

private:
    void SetupPresets();
    void SetupLists();
    void RecogniseSetup();
    void SetAll(int value);
    void SetSetup(CurrentSetupType setup, const std::string& text);
    void ShowOnStand(const Ref<GameObject>& prefab, int team) const;

    std::vector<Ref<VehicleSwitchDropdown>> lists; // vehicles and then turrets, in the order of their types
    std::vector<Ref<ModInformation>> presetMods;
    bool ignoreDropdownEvents = false;
};
