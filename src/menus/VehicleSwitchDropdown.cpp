/*
 * Runs three dropdowns over one row of prefabs: a shared list and a copy of it for each team. The
 * team lists hold the real choice; the shared one hands its value to them and otherwise mirrors
 * them, with an extra last option for when they differ. Setup must run first, because it fills the
 * prefabs and makes the copies. Changes are reported to VehicleSwitch::VehicleDropdownChanged.
 */
#include "menus/VehicleSwitchDropdown.h"

#include "core/ColorScheme.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Dropdown.h"
#include "localisation/Texts.h"
#include "menus/VehicleSwitch.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void VehicleSwitchVehicleDropdown::Describe(Class<VehicleSwitchVehicleDropdown>& type)
{
    type.Field("type", &VehicleSwitchVehicleDropdown::type);
}

void VehicleSwitchTurretDropdown::Describe(Class<VehicleSwitchTurretDropdown>& type)
{
    type.Field("type", &VehicleSwitchTurretDropdown::type);
}

void VehicleSwitchDropdown::Setup(const Ref<GameObject>& usual, const std::vector<Ref<GameObject>>& fromMods)
{
    // Setup runs again whenever the page opens, so the listener is added only the first time;
    // otherwise one change would be handled several times.
    if (!dropdownShared)
    {
        dropdownShared = GetGameObject().FindInChildren<Dropdown>(true);
        dropdownShared->onValueChanged.AddListener(*this,
                                                   [this](int value) { OnSharedDropdownChanged(value); });
    }
    prefabs.clear();
    shortNames.clear();
    dropdownShared->options.clear();
    // This order yields the indices ORIGINAL, NONE and FIRST_OF_MODS. The prefabs, short names and
    // options share one index, so they must grow together.
    AddOption(usual, "原装", "原装");
    AddOption({}, "<color=#ffffff80>无</color>", "无");
    for (const Ref<GameObject>& prefab : fromMods)
    {
        const std::string name = prefab->GetComponent<Vehicle>().name;
        AddOption(prefab, name + " - " + ModManager::GetVehiclePrefabSourceMod(prefab)->title, name);
    }
    // With neither an original nor a mod's prefab, both options would mean no vehicle, and there
    // is nothing to choose.
    dropdownShared->interactable = usual || !fromMods.empty();
    // The team lists get their options only by being copied, so the options must be complete by
    // now.
    CloneDropdowns();
}

void VehicleSwitchDropdown::AddOption(const Ref<GameObject>& prefab, const std::string& name,
                                      const std::string& shortName)
{
    prefabs.push_back(prefab);
    shortNames.push_back(shortName);
    dropdownShared->options.push_back(name);
}

/// The list for both teams has one option more, for when they differ.
void VehicleSwitchDropdown::CloneDropdowns()
{
    for (int team = 0; team < 2; ++team)
    {
        // The copies from an earlier Setup still carry the old options and have to be replaced.
        if (dropdownTeam[team])
            DestroyNow(dropdownTeam[team]->GetGameObject());
        dropdownTeam[team] =
            Instantiate(*dropdownShared, {.parent = dropdownShared->GetTransform().GetParent()});
        dropdownTeam[team]->onValueChanged.AddListener(*this,
                                                       [this, team](int) { OnTeamDropdownChanged(team); });
    }
    // Added after the copying, so that the values of the team lists always index prefabs. With
    // four prefabs this is option 4; UpdateShared replaces its label.
    dropdownShared->options.emplace_back("/");
    ShowShared();
}

void VehicleSwitchDropdown::ShowShared()
{
    dropdownShared->GetGameObject().SetActive(true);
    for (const Ref<Dropdown>& list : dropdownTeam)
        list->GetGameObject().SetActive(false);
}

void VehicleSwitchDropdown::ShowTeam(int team)
{
    dropdownShared->GetGameObject().SetActive(false);
    for (int i = 0; i < 2; ++i)
        dropdownTeam[i]->GetGameObject().SetActive(i == team);
}

void VehicleSwitchDropdown::ApplyPresetValue(int value)
{
    // ShowShared and ShowTeam leave one list active. SetValue notifies, which is needed here: the
    // handler of the shared list carries the value to both teams.
    for (const Ref<Dropdown>& list : {dropdownShared, dropdownTeam[0], dropdownTeam[1]})
        if (list->GetGameObject().IsActiveSelf())
            return list->SetValue(value);
}

void VehicleSwitchDropdown::SetPrefab(int team, const Ref<GameObject>& prefab)
{
    // The search skips the two fixed slots. With original, empty, A and B as prefabs, B gives 3,
    // an empty prefab 1, and one that isn't listed 0.
    const auto found = std::find(prefabs.begin() + FIRST_OF_MODS, prefabs.end(), prefab);
    const int value = !prefab                  ? NONE
                      : found == prefabs.end() ? ORIGINAL
                                               : static_cast<int>(found - prefabs.begin());
    dropdownTeam.at(team)->SetValueWithoutNotify(value);
    UpdateShared();
}

Ref<GameObject> VehicleSwitchDropdown::GetPrefab(int team) const
{
    return prefabs.at(dropdownTeam.at(team)->GetValue());
}

void VehicleSwitchDropdown::OnSharedDropdownChanged(int value)
{
    if (value < static_cast<int>(prefabs.size())) // else the teams stay different
        for (const Ref<Dropdown>& list : dropdownTeam)
            list->SetValueWithoutNotify(value);
    // If the mixed option is picked while both teams agree, this puts the shared list back to
    // their common value.
    UpdateShared();
    VehicleSwitch::instance->VehicleDropdownChanged(GetPrefab(0), 0);
}

void VehicleSwitchDropdown::OnTeamDropdownChanged(int team)
{
    UpdateShared();
    VehicleSwitch::instance->VehicleDropdownChanged(GetPrefab(team), team);
}

void VehicleSwitchDropdown::UpdateShared()
{
    const int blue = dropdownTeam[0]->GetValue(), red = dropdownTeam[1]->GetValue();
    // The last option must be the mixed one, so CloneDropdowns has to have run. Team values 2 and
    // 2 give 2; 0 and 3 among four prefabs give 4.
    dropdownShared->options.back() = GetMixedLabel();
    dropdownShared->SetValueWithoutNotify(blue == red ? blue : static_cast<int>(prefabs.size()));
}

std::string VehicleSwitchDropdown::GetMixedLabel() const
{
    const auto name = [&](int team) {
        return ColorScheme::RichTextColorTagOfTeam(team, {1, 1, 1, 1}, 0.5f) +
               Texts::GetValue(shortNames.at(dropdownTeam[team]->GetValue())) + "</color>";
    };
    return name(0) + " / " + name(1);
}
