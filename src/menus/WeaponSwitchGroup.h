#pragma once

#include "engine/scene/Behaviour.h"

#include <utility>

class RectTransform;
class Text;
class Toggle;
class WeaponEntry;

/// All weapons of one kind, each with a switch, and one for all of them.
class WeaponSwitchGroup : public Behaviour
{
public:
    static constexpr float WIDTH_PER_ITEM = 250, HEIGHT_PER_ITEM = 30; // units; columns are at least so wide

    static void Describe(Class<WeaponSwitchGroup>& type);

    void Awake() override;

    void SetTitle(const std::string& text) const;
    std::vector<std::pair<Ref<WeaponEntry>, Ref<Toggle>>>
    SetEntries(const std::vector<Ref<WeaponEntry>>& entries);
    void OnToggleGroup(bool isOn) const;
    void SetAllToggles(bool isOn) const;

    Ref<RectTransform> container;
    Ref<Toggle> entryPrefab, toggle;
    Ref<Text> title;
    std::vector<Ref<Toggle>> weaponToggles;
    float height = 0; // of all rows
};
