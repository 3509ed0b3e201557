/*
 * Ties a slider widget to one stored number. Start finds the widget, loads the value and then
 * listens, so loading doesn't count as a change. Each move sets value and valueChanged and has
 * Options apply it at once; only Save writes it to the preferences.
 */
#include "ui/options/OptionSlider.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "ui/options/OptionKey.h"
#include "ui/options/Options.h"

void Describe(Enum<OptionSlider::Id>& type)
{
#define LIST_OPTION(name) type.Value(#name, OptionSlider::name);
    EACH_OPTION_SLIDER(LIST_OPTION)
#undef LIST_OPTION
}

void OptionSlider::Describe(Class<OptionSlider>& type)
{
    type.Field("id", &OptionSlider::id);
    type.Field("defaultValue", &OptionSlider::defaultValue);
    type.Field("MusicOn", &OptionSlider::MusicOn);
    type.Field("MusicOff", &OptionSlider::MusicOff);
}

void OptionSlider::Start()
{
    uiElement = GetGameObject().FindInChildren<Slider>(true);
    Load();
    uiElement->onValueChanged.AddListener(*this, [this](float newValue) { OnValueChange(newValue); });
    ShowIcons();
    if (MusicOn)
        MusicOn->onClick.AddListener(*this, [this] { uiElement->SetValue(0); });
    // Goes to 1, not back to where the slider stood before it was muted.
    if (MusicOff)
        MusicOff->onClick.AddListener(*this, [this] { uiElement->SetValue(1); });
}

void OptionSlider::ShowIcons() const
{
    if (!MusicOn || !MusicOff)
        return;
    MusicOn->GetGameObject().SetActive(value != 0);
    MusicOff->GetGameObject().SetActive(value == 0);
}

void OptionSlider::OnValueChange(float newValue)
{
    value = newValue;
    valueChanged = true;
    ShowIcons();
    Options::instance->RealtimeApply();
}

void OptionSlider::Load()
{
    value = Preferences::GetFloat(GetOptionKey(KEY_PREFIX, id), defaultValue);
    // Options::Awake loads too, perhaps before Start has found the widget. The stored number then
    // stands as it is until the next Load.
    if (!uiElement)
        return;
    uiElement->SetValueWithoutNotify(value);
    value = uiElement->GetValue(); // within its bounds
}

void OptionSlider::Save()
{
    Preferences::SetFloat(GetOptionKey(KEY_PREFIX, id), value);
    valueChanged = false;
}
