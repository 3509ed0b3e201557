#pragma once

#include "engine/scene/Behaviour.h"

#include <unordered_map>

class Dropdown;
class RectTransform;
class Toggle;
class WeaponEntry;
class WeaponSwitchGroup;

/// The page on which the player says which weapons each team may use. Weapons of several kinds are listed in
/// several blocks.
class WeaponSwitch : public Behaviour
{
public:
    static void Describe(Class<WeaponSwitch>& type);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    void SetTeam(int dropdownIndex); // both, blue, red
    void ToggleAll();
    void OnEntryToggled(const Ref<WeaponEntry>& entry, bool isOn);

    static inline Ref<WeaponSwitch> instance;

    Ref<WeaponSwitchGroup> weaponGroupPrefab;
    Ref<RectTransform> panel;
    Ref<Dropdown> teamDropdown;
    std::vector<Ref<WeaponSwitchGroup>> weaponGroup;

private:
    void AddWeaponSwitchGroup(const std::string& tag, const std::vector<Ref<WeaponEntry>>& entries);
    void ShowEntry(const Ref<WeaponEntry>& entry) const;
    void Apply() const;

    std::unordered_map<Ref<WeaponEntry>, std::vector<Ref<Toggle>>> togglesOfEntry;
    float yPosition = 0;
    bool toggle = false; // what the button for all does next
    int team = -1;       // both
};
