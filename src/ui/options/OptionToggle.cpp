/*
 * Ties a toggle widget to one stored yes or no, kept as 1 or 0 under the prefix and the name of
 * its id. A click changes value and is applied through Options at once, but stays unsaved until
 * Save.
 */
#include "ui/options/OptionToggle.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Toggle.h"
#include "ui/options/OptionKey.h"
#include "ui/options/Options.h"

void Describe(Enum<OptionToggle::Id>& type)
{
#define LIST_OPTION(name) type.Value(#name, OptionToggle::name);
    EACH_OPTION_TOGGLE(LIST_OPTION)
#undef LIST_OPTION
}

void OptionToggle::Describe(Class<OptionToggle>& type)
{
    type.Field("id", &OptionToggle::id);
    type.Field("defaultValue", &OptionToggle::defaultValue);
}

void OptionToggle::Start()
{
    uiElement = GetGameObject().FindInChildren<Toggle>(true);
    Load();
    uiElement->onValueChanged.AddListener(*this, [this](bool newValue) { OnValueChange(newValue); });
}

void OptionToggle::OnValueChange(bool newValue)
{
    value = newValue;
    valueChanged = true;
    Options::instance->RealtimeApply();
}

void OptionToggle::Load()
{
    // Only 1 means on; another stored number reads as off.
    value = Preferences::GetInt(GetOptionKey(KEY_PREFIX, id), defaultValue) == 1;
    if (uiElement)
        uiElement->SetOnWithoutNotify(value);
}

void OptionToggle::Save()
{
    Preferences::SetInt(GetOptionKey(KEY_PREFIX, id), value);
    valueChanged = false;
}
