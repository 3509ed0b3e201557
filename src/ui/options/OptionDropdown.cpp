/*
 * Ties a dropdown to one stored whole number. Start loads it, a choice by the player only changes
 * value and sets valueChanged, and nothing is stored until Save is called.
 */
#include "ui/options/OptionDropdown.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Dropdown.h"
#include "ui/options/OptionKey.h"

void Describe(Enum<OptionDropdown::Id>& type)
{
#define LIST_OPTION(name) type.Value(#name, OptionDropdown::name);
    EACH_OPTION_DROPDOWN(LIST_OPTION)
#undef LIST_OPTION
}

void OptionDropdown::Describe(Class<OptionDropdown>& type)
{
    type.Field("id", &OptionDropdown::id);
    type.Field("defaultValue", &OptionDropdown::defaultValue);
}

void OptionDropdown::Start()
{
    // Has to come first, because it finds the dropdown that the listener is added to.
    Load();
    uiElement->onValueChanged.AddListener(*this, [this](int newValue) { OnValueChange(newValue); });
}

void OptionDropdown::OnValueChange(int newValue)
{
    value = newValue;
    valueChanged = true;
}

void OptionDropdown::Load()
{
    uiElement = GetGameObject().FindInChildren<Dropdown>(true);
    // Set without notice, so that loading again later isn't taken for a change by the player.
    uiElement->SetValueWithoutNotify(Preferences::GetInt(GetOptionKey(KEY_PREFIX, id), defaultValue));
    value = uiElement->GetValue(); // one that is in the list
}

void OptionDropdown::Save()
{
    Preferences::SetInt(GetOptionKey(KEY_PREFIX, id), value);
    valueChanged = false;
}
