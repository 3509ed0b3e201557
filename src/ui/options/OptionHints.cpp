/*
 * Small hints that follow the settings. SliderLabel and VisibleOnDropdownValue ask their control
 * at every update, DropdownExplanation listens for changes, and the last two texts are filled in
 * once.
 */
#include "ui/options/OptionHints.h"

#include "engine/files/Folders.h"
#include "engine/scene/Class.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

#include <fmt/format.h>

#include <cmath>

void SliderLabel::Describe(Class<SliderLabel>& type)
{
    type.Field("slider", &SliderLabel::slider);
    type.Field("text", &SliderLabel::text);
    type.Field("prefix", &SliderLabel::prefix);
    type.Field("decimalMultiplier", &SliderLabel::decimalMultiplier);
}

void SliderLabel::Update()
{
    text->text = GetLabel(slider->GetValue());
}

std::string SliderLabel::GetLabel(float value) const
{
    // The multiplier sets the precision: with 10, a value of 3.14 becomes 31 / 10 = 3.1, and with
    // 1 it is whole. It must not be zero.
    const float places = static_cast<float>(decimalMultiplier);
    return fmt::format("{}{:g}", prefix, std::nearbyint(value * places) / places);
}

void DropdownExplanation::Describe(Class<DropdownExplanation>& type)
{
    type.Field("item", &DropdownExplanation::item);
}

void DropdownExplanation::Awake()
{
    dropdown = GetGameObject().FindInParents<Dropdown>();
    const auto show = [this](int chosen) { GetGameObject().SetActive(chosen == item); };
    dropdown->onValueChanged.AddListener(*this, show);
    // The listener only hears of changes, so the present choice is applied by hand.
    show(dropdown->GetValue());
}

void VisibleOnDropdownValue::Describe(Class<VisibleOnDropdownValue>& type)
{
    type.Field("dropdown", &VisibleOnDropdownValue::dropdown);
    type.Field("value", &VisibleOnDropdownValue::value);
}

void VisibleOnDropdownValue::Awake()
{
    graphic = FindComponent<Graphic>();
}

void VisibleOnDropdownValue::Update()
{
    // Only the graphic is switched, not its object, so Update keeps running and can show it again.
    graphic->SetEnabled(dropdown->GetValue() == value);
}

void RefreshRateText::Awake()
{
    GetComponent<Text>().text = std::to_string(Screen::desktop.rate) + " Hz";
}

void BotNamesText::Awake()
{
    GetComponent<Text>().text = Folders::GetData() + "/botnames.txt";
}
