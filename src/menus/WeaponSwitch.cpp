/*
 * Builds blocks of weapon toggles, one block per tag, whenever the page opens, and writes each
 * change straight into the teams' weapons. A weapon with several tags has a line in several
 * blocks, so togglesOfEntry ties an entry to all its lines. OnEntryToggled changes the teams, and
 * ShowEntry then sets those lines from the teams. On closing, the weapons that are switched on go
 * to the WeaponManager for the bots.
 */
#include "menus/WeaponSwitch.h"

#include "core/ColorScheme.h"
#include "core/TeamPaint.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"
#include "menus/GamePreview.h"
#include "menus/WeaponSwitchGroup.h"
#include "ui/loadout/WeaponTagTitle.h"
#include "weapons/WeaponManager.h"

void WeaponSwitch::Describe(Class<WeaponSwitch>& type)
{
    type.Field("weaponGroupPrefab", &WeaponSwitch::weaponGroupPrefab);
    type.Field("panel", &WeaponSwitch::panel);
    type.Field("teamDropdown", &WeaponSwitch::teamDropdown);
    type.Method("ToggleAll", &WeaponSwitch::ToggleAll);
}

void WeaponSwitch::Awake()
{
    instance = *this;
    teamDropdown->onValueChanged.AddListener(*this, [this](int index) { SetTeam(index); });
}

void WeaponSwitch::OnEnable()
{
    const std::vector<std::string> officialTags{"ASSAULT",  "MARKSMAN",   "CLOSE QUARTERS",
                                                "STEALTH",  "HANDGUNS",   "PDW",
                                                "GRENADES", "ANTI ARMOR", "EQUIPMENT"};
    std::vector<std::string> sortedTags;
    const auto groups =
        WeaponManager::GetWeaponTagDictionary(WeaponSlot::Primary, officialTags, sortedTags, true);
    togglesOfEntry.clear();
    // Runs downwards and so is negative: blocks 60 and 90 high leave it at -(60 + 80) - (90 + 80)
    // = -310, and the panel gets 310.
    yPosition = 0;
    for (const std::string& tag : sortedTags)
    {
        std::vector<Ref<WeaponEntry>> entries = groups.at(tag);
        std::erase_if(entries, [](const Ref<WeaponEntry>& entry) { return entry->hidden; });
        AddWeaponSwitchGroup(tag, entries);
    }
    panel->SetSize(1, -yPosition);
    // Set without notice, so SetTeam has to be called to give the new toggles their first state.
    teamDropdown->SetValueWithoutNotify(0);
    SetTeam(0);
}

void WeaponSwitch::OnDisable()
{
    // Apply reads the toggles and so must come before the blocks are destroyed.
    if (WeaponManager::instance) // the game may be closing
        Apply();
    for (const Ref<WeaponSwitchGroup>& group : weaponGroup)
        Destroy(group->GetGameObject());
    weaponGroup.clear();
}

void WeaponSwitch::AddWeaponSwitchGroup(const std::string& tag, const std::vector<Ref<WeaponEntry>>& entries)
{
    constexpr float head = 80; // units, with the gap below
    WeaponSwitchGroup& group = Instantiate(*weaponGroupPrefab, {.parent = &*panel});
    group.GetGameObject().SetActive(true);
    weaponGroup.emplace_back(group);
    group.SetTitle(GetWeaponTagTitle(tag));
    RectOf(group).SetAnchoredPosition({0, yPosition});
    // SetEntries also works out group.height, which decides where the next block starts.
    for (const auto& [entry, line] : group.SetEntries(entries))
        togglesOfEntry[entry].push_back(line);
    yPosition -= group.height + head;
}

void WeaponSwitch::SetTeam(int dropdownIndex)
{
    // Index 0 becomes -1 for both teams, 1 becomes 0 and 2 becomes 1.
    team = dropdownIndex - 1;
    for (const auto& [entry, toggles] : togglesOfEntry)
        ShowEntry(entry);
}

/// Weapons that only one of both teams has get its colour.
void WeaponSwitch::ShowEntry(const Ref<WeaponEntry>& entry) const
{
    const auto& teams = GameManager::instance->teamInfo.team;
    // With one team selected the other counts as not having the weapon, so a line that is on gets
    // the colour of the team on show. With both selected, white means that both have it or neither
    // does.
    const bool has[]{team != 1 && teams[0].IsWeaponEntryAvailable(entry),
                     team != 0 && teams[1].IsWeaponEntryAvailable(entry)};
    constexpr Color white{1, 1, 1, 1};
    const Color color = has[0] == has[1] ? white : PaintTeam(ColorScheme::TeamColorBrighter(has[0] ? 0 : 1));
    for (const Ref<Toggle>& line : togglesOfEntry.at(entry))
    {
        // Notifying here would lead back into OnEntryToggled and change the teams merely by
        // showing them.
        line->SetOnWithoutNotify(has[0] || has[1]);
        line->GetTransform().FindChild("Box/Check")->GetComponent<Image>().color = color;
    }
}

void WeaponSwitch::OnEntryToggled(const Ref<WeaponEntry>& entry, bool isOn)
{
    auto& teams = GameManager::instance->teamInfo.team;
    // With both selected, a weapon that only one team has is shown as on. Switching it off takes
    // it from both, and switching it on again gives it to both.
    for (int i = 0; i < 2; ++i)
        if (team == -1 || team == i)
            isOn ? teams[i].AddWeaponEntry(entry) : teams[i].RemoveWeaponEntry(entry);
    ShowEntry(entry);
}

void WeaponSwitch::ToggleAll()
{
    // The state comes from the flag, not from what the lines show: the first call asks for off,
    // the next for on.
    for (const Ref<WeaponSwitchGroup>& group : weaponGroup)
        group->SetAllToggles(toggle);
    toggle = !toggle;
}

/// Bots draw from whatever either team may use.
void WeaponSwitch::Apply() const
{
    std::vector<Ref<WeaponEntry>> chosen;
    // ShowEntry keeps all lines of an entry alike, so the first one speaks for them. Entries
    // without a line, such as hidden ones, are left out.
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (const auto toggles = togglesOfEntry.find(entry);
            toggles != togglesOfEntry.end() && toggles->second.at(0)->IsOn())
            chosen.push_back(entry);
    WeaponManager::instance->SetupAiWeaponEntries(chosen);
    GamePreview::UpdatePreview();
}
