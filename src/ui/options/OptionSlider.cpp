#include "ui/options/OptionSlider.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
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
}

void OptionSlider::Start()
{
    uiElement = GetGameObject().FindInChildren<Slider>(true);
    Load();
    uiElement->onValueChanged.AddListener(*this, [this](float newValue) { OnValueChange(newValue); });
}

void OptionSlider::OnValueChange(float newValue)
{
    value = newValue;
    valueChanged = true;
    if (id == SfxVolume || id == MusicVolume)
        Options::instance->RealtimeApply();
}

void OptionSlider::Load()
{
    value = Preferences::GetFloat(GetOptionKey(KEY_PREFIX, id), defaultValue);
    if (uiElement)
        uiElement->SetValueWithoutNotify(value);
}

void OptionSlider::Save()
{
    Preferences::SetFloat(GetOptionKey(KEY_PREFIX, id), value);
    valueChanged = false;
}
