/*
 * Lays out one block of weapon toggles as a grid and passes their changes on. SetEntries makes the
 * lines and returns them with their entries; the toggle for the whole block sets the lines one by
 * one, so that each reports to WeaponSwitch for itself.
 */
#include "menus/WeaponSwitchGroup.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "menus/WeaponSwitch.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

void WeaponSwitchGroup::Describe(Class<WeaponSwitchGroup>& type)
{
    type.Field("container", &WeaponSwitchGroup::container);
    type.Field("entryPrefab", &WeaponSwitchGroup::entryPrefab);
    type.Field("toggle", &WeaponSwitchGroup::toggle);
    type.Field("title", &WeaponSwitchGroup::title);
}

void WeaponSwitchGroup::Awake()
{
    toggle->onValueChanged.AddListener(*this, [this](bool isOn) { OnToggleGroup(isOn); });
}

void WeaponSwitchGroup::SetTitle(const std::string& text) const
{
    title->text = text;
}

std::vector<std::pair<Ref<WeaponEntry>, Ref<Toggle>>>
WeaponSwitchGroup::SetEntries(const std::vector<Ref<WeaponEntry>>& entries)
{
    // Turns the screen width into canvas units. The group must already hang below a canvas.
    const float width = Screen::size.x / GetGameObject().FindInParents<Canvas>()->GetScale();
    // A width of 1920 gives 7 columns. The minimum of one keeps the divisions below valid on a
    // very narrow screen.
    const int columns = std::max(1, static_cast<int>(width / WIDTH_PER_ITEM));
    std::vector<std::pair<Ref<WeaponEntry>, Ref<Toggle>>> lines;
    for (const Ref<WeaponEntry>& entry : entries)
    {
        const int i = static_cast<int>(lines.size()), column = i % columns, row = i / columns;
        Toggle& line = Instantiate(*entryPrefab, {.parent = &*container});
        line.GetGameObject().SetActive(true);
        RectTransform& place = RectOf(line);
        // Anchors spread the columns over the full width. Of 7 columns, entry 8 gets column 1 in
        // row 1, from 1/7 to 2/7 of the width and 35 units down.
        place.SetAnchors({static_cast<float>(column) / static_cast<float>(columns), 1},
                         {static_cast<float>(column + 1) / static_cast<float>(columns), 1});
        place.SetAnchoredPosition({5, -HEIGHT_PER_ITEM * static_cast<float>(row) - 5});
        Text& label = *line.GetGameObject().FindInChildren<Text>();
        label.text = entry->name;
        FindColor(entry->usableByAi ? "white" : "paper 60%", label.color);
        // The lambda keeps its own copy of the entry, since it runs long after the loop has ended.
        line.onValueChanged.AddListener(
            *this, [entry](bool isOn) { WeaponSwitch::instance->OnEntryToggled(entry, isOn); });
        lines.emplace_back(entry, line);
        weaponToggles.emplace_back(line);
    }
    // Rounds up: 10 entries in 7 columns need (10 + 6) / 7 = 2 rows and a height of 60; no entries
    // need 0.
    const int rows = (static_cast<int>(entries.size()) + columns - 1) / columns;
    height = HEIGHT_PER_ITEM * static_cast<float>(rows);
    container->SetSize(1, height);
    return lines;
}

void WeaponSwitchGroup::OnToggleGroup(bool isOn) const
{
    for (const Ref<Toggle>& line : weaponToggles)
        line->SetOn(isOn);
}

void WeaponSwitchGroup::SetAllToggles(bool isOn) const
{
    toggle->SetOn(isOn);
}
