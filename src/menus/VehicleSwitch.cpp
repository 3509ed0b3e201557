/*
 * Keeps one dropdown list per vehicle and turret type in step with the game's team info. OnEnable
 * rebuilds the presets and lists and fills them from the teams. Changes then come back from the
 * lists through VehicleDropdownChanged, and SaveTeamInfo writes the result to the same teams when
 * the page closes. While the code itself sets the lists, ignoreDropdownEvents keeps those changes
 * from counting as the player's own.
 */
#include "menus/VehicleSwitch.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "menus/GamePreview.h"
#include "menus/LivePicture.h"
#include "menus/StillModel.h"
#include "menus/VehicleSwitchDropdown.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr const char *ALL_ORIGINAL = "全部原装载具", *NO_VEHICLES = "没有载具", *OWN_CHOICE = "自选载具";
}

void VehicleSwitch::Describe(Class<VehicleSwitch>& type)
{
    type.Field("presetDropdown", &VehicleSwitch::presetDropdown);
    type.Field("teamDropdown", &VehicleSwitch::teamDropdown);
    type.Field("presetText", &VehicleSwitch::presetText);
    type.Field("stand", &VehicleSwitch::stand);
    type.Field("picture", &VehicleSwitch::picture);
    type.Field("vehicleName", &VehicleSwitch::vehicleName);
    type.Field("vehicleSource", &VehicleSwitch::vehicleSource);
    type.Method("ToggleAll", &VehicleSwitch::ToggleAll);
}

void VehicleSwitch::Awake()
{
    instance = *this;
    presetDropdown->onValueChanged.AddListener(*this, [this](int index) { ApplyPreset(index); });
    teamDropdown->onValueChanged.AddListener(*this, [this](int index) { SetTeam(index); });
}

void VehicleSwitch::OnEnable()
{
    // The flag stays up while the lists are rebuilt, so that nothing they report is taken for a
    // choice by the player. RecogniseSetup and ShowOnStand read the lists and so have to come
    // last.
    ignoreDropdownEvents = true;
    teamDropdown->SetValueWithoutNotify(0);
    isSharedSelected = true;
    SetupPresets();
    SetupLists();
    ignoreDropdownEvents = false;
    RecogniseSetup();
    ShowOnStand(lists.at(static_cast<int>(VehicleSpawnType::Tank))->GetPrefab(0), 0);
}

/// A saved setup may have been loaded since the page was open.
void VehicleSwitch::RecogniseSetup()
{
    // Only the vehicles are compared; turrets don't matter here. A type without an original has an
    // empty prefab in both fixed slots and so fits either value.
    const auto isEverywhere = [this](int value) {
        return std::all_of(lists.begin(), lists.begin() + vehicleSpawnTypes, [value](const auto& list) {
            return list->GetPrefab(0) == list->prefabs[value] && list->GetPrefab(1) == list->prefabs[value];
        });
    };
    // If neither test fits, SingleMod keeps its state and its text, because the lists alone don't
    // tell it from a mixed choice.
    if (isEverywhere(VehicleSwitchDropdown::ORIGINAL))
        SetSetup(CurrentSetupType::Original, ALL_ORIGINAL);
    else if (isEverywhere(VehicleSwitchDropdown::NONE))
        SetSetup(CurrentSetupType::None, NO_VEHICLES);
    else if (currentSetup != CurrentSetupType::SingleMod)
        SetSetup(CurrentSetupType::Mixed, OWN_CHOICE);
}

/// Mods that bring vehicles along, to take all of them at once.
void VehicleSwitch::SetupPresets()
{
    presetMods.clear();
    // Option 0 is only a heading, so the mod at presetMods[i] stands at option i + 1.
    presetDropdown->options = {"载入模组"};
    const ModManager& mods = *ModManager::instance;
    const auto add = [&](const std::vector<Ref<GameObject>>& prefabs) {
        // A mod with several prefabs is entered once, and a prefab without a source mod adds
        // nothing.
        for (const Ref<GameObject>& prefab : prefabs)
            if (const Ref<ModInformation> mod = ModManager::GetVehiclePrefabSourceMod(prefab);
                mod && std::ranges::find(presetMods, mod) == presetMods.end())
            {
                presetMods.push_back(mod);
                presetDropdown->options.push_back(mod->title);
            }
    };
    std::ranges::for_each(mods.vehiclePrefabs, add);
    std::ranges::for_each(mods.turretPrefabs, add);
    presetDropdown->SetValueWithoutNotify(0);
    presetDropdown->interactable = !presetMods.empty();
}

void VehicleSwitch::SetupLists()
{
    const ModManager& mods = *ModManager::instance;
    const ActorManager& usual = *ActorManager::instance;
    const auto& teams = GameManager::instance->teamInfo.team;
    // Vehicles take the slots from 0, turrets those from vehicleSpawnTypes on. Each type needs its
    // dropdown below this object, because the loops over the lists dereference every slot.
    lists.assign(vehicleSpawnTypes + turretSpawnTypes, {});
    for (const Ref<VehicleSwitchVehicleDropdown>& list :
         GetGameObject().FindAllInChildren<VehicleSwitchVehicleDropdown>(true))
    {
        const int type = static_cast<int>(list->type);
        lists.at(type) = list;
        // Setup has to come before SetPrefab, which looks for the prefab among the options and
        // sets the team lists that Setup creates.
        list->Setup(usual.defaultVehiclePrefabs[type], mods.vehiclePrefabs[type]);
        for (int team = 0; team < 2; ++team)
            list->SetPrefab(team, teams[team].vehiclePrefab[type]);
    }
    for (const Ref<VehicleSwitchTurretDropdown>& list :
         GetGameObject().FindAllInChildren<VehicleSwitchTurretDropdown>(true))
    {
        const int type = static_cast<int>(list->type);
        lists.at(vehicleSpawnTypes + type) = list;
        list->Setup(usual.defaultTurretPrefabs[type], mods.turretPrefabs[type]);
        for (int team = 0; team < 2; ++team)
            list->SetPrefab(team, teams[team].turretPrefab[type]);
    }
}

void VehicleSwitch::ApplyPreset(int presetIndex)
{
    // Option 2 picks presetMods[1], while the heading at 0 changes nothing.
    if (presetIndex > 0)
        ApplyPresetMod(presetMods.at(presetIndex - 1));
}

/// Of several vehicles of one type the last one counts; types that the mod hasn't got stay the game's own.
void VehicleSwitch::ApplyPresetMod(const Ref<ModInformation>& mod)
{
    // ApplyPresetValue notifies. Without the flag each list would report back, change the stand
    // and mark the setup as Mixed.
    ignoreDropdownEvents = true;
    for (const Ref<VehicleSwitchDropdown>& list : lists)
    {
        int value = VehicleSwitchDropdown::ORIGINAL;
        for (std::size_t i = VehicleSwitchDropdown::FIRST_OF_MODS; i < list->prefabs.size(); ++i)
            if (ModManager::GetVehiclePrefabSourceMod(list->prefabs[i]) == mod)
                value = static_cast<int>(i);
        // The value goes to the list on show, so with one team selected only that team gets the
        // mod's vehicles.
        list->ApplyPresetValue(value);
    }
    ignoreDropdownEvents = false;
    SetSetup(CurrentSetupType::SingleMod, "MOD: " + mod->title);
    SaveTeamInfo();
}

void VehicleSwitch::ToggleAll()
{
    // Any state but None leads to None, so a mixed choice is cleared by the first call and becomes
    // all original with the second. Turrets keep what they have, and the teams are not written
    // until SaveTeamInfo runs.
    const bool wantsAll = currentSetup == CurrentSetupType::None;
    SetAll(wantsAll ? VehicleSwitchDropdown::ORIGINAL : VehicleSwitchDropdown::NONE);
    wantsAll ? SetSetup(CurrentSetupType::Original, ALL_ORIGINAL)
             : SetSetup(CurrentSetupType::None, NO_VEHICLES);
}

void VehicleSwitch::SetAll(int value)
{
    ignoreDropdownEvents = true;
    for (int type = 0; type < vehicleSpawnTypes; ++type)
        lists.at(type)->ApplyPresetValue(value);
    ignoreDropdownEvents = false;
}

void VehicleSwitch::SetSetup(CurrentSetupType setup, const std::string& text)
{
    currentSetup = setup;
    presetDropdown->SetValueWithoutNotify(0);
    // The text speaks for both teams, so it stays as it was while a single team is on show.
    if (isSharedSelected)
        presetText->text = text;
}

void VehicleSwitch::SetTeam(int index)
{
    // Index 0 is both teams, 1 is team 0 and 2 is team 1.
    isSharedSelected = index == 0;
    for (const Ref<VehicleSwitchDropdown>& list : lists)
        isSharedSelected ? list->ShowShared() : list->ShowTeam(index - 1);
}

void VehicleSwitch::VehicleDropdownChanged(const Ref<GameObject>& prefab, int team)
{
    if (ignoreDropdownEvents)
        return;
    ShowOnStand(prefab, team);
    // A single change by hand makes the setup mixed, even if the lists now match a uniform one;
    // RecogniseSetup notices that when the page is next opened.
    currentSetup = CurrentSetupType::Mixed;
    presetText->text = OWN_CHOICE;
    presetDropdown->SetValueWithoutNotify(0);
}

void VehicleSwitch::ShowOnStand(const Ref<GameObject>& prefab, int team) const
{
    constexpr float longest = 6; // metres on the stand
    const Ref<ModInformation> mod =
        prefab ? ModManager::GetVehiclePrefabSourceMod(prefab) : Ref<ModInformation>();
    // An empty prefab leaves both texts blank. A prefab without a source mod is labelled as the
    // game's own.
    vehicleName->text = prefab ? prefab->GetComponent<Vehicle>().name : "";
    vehicleSource->text = mod ? mod->title : prefab ? "原装" : "";
    // The old model goes first so that two never stand there together, and the picture is
    // refreshed once the new one is in place.
    StillModel::Clear(*stand);
    if (GameObject* const model =
            StillModel::AddVehicle(prefab, *stand, team, stand->GetGameObject().GetLayer()))
        StillModel::Fit(*model, longest);
    picture->Refresh();
}

void VehicleSwitch::SaveTeamInfo() const
{
    if (!GameManager::instance)
        return; // the game is closing
    auto& teams = GameManager::instance->teamInfo.team;
    for (int team = 0; team < 2; ++team)
    {
        // GetPrefab reads the team lists, so the result is the same whichever list is on show. The
        // slots are those given out in SetupLists.
        for (int type = 0; type < vehicleSpawnTypes; ++type)
            teams[team].vehiclePrefab[type] = lists.at(type)->GetPrefab(team);
        for (int type = 0; type < turretSpawnTypes; ++type)
            teams[team].turretPrefab[type] = lists.at(vehicleSpawnTypes + type)->GetPrefab(team);
    }
    GamePreview::UpdatePreview();
}
