/*
 * Shows one setting of a mutator with the control that suits its type: slider, toggle, dropdown,
 * heading or text input. SetField picks the control by dynamic_cast and connects it, so that
 * changes go straight into the setting. ShowValue makes the same choice to bring the stored value
 * back to the control, without notifying, so the two directions don't set each other off.
 */
#include "menus/MutatorConfigField.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "mods/MutatorConfiguration.h"

#include <cmath>

void MutatorConfigField::Describe(Class<MutatorConfigField>& type)
{
    type.Field("fieldLabel", &MutatorConfigField::fieldLabel);
    type.Field("sliderLabel", &MutatorConfigField::sliderLabel);
    type.Field("inputField", &MutatorConfigField::inputField);
    type.Field("slider", &MutatorConfigField::slider);
    type.Field("sliderParent", &MutatorConfigField::sliderParent);
    type.Field("toggle", &MutatorConfigField::toggle);
    type.Field("dropdown", &MutatorConfigField::dropdown);
}

// Keeps a plain pointer, so the setting must outlive this object. Controls are only switched on
// and listeners only added here, so one object serves one setting.
void MutatorConfigField::SetField(MutatorConfigurationSortableField& shown)
{
    field = &shown;
    fieldLabel->text = shown.displayName;
    if (auto* const range = dynamic_cast<RangeConfigurationField*>(field))
    {
        sliderParent->SetActive(true);
        // The limits are in place before ShowValue at the end puts the value on the slider.
        slider->lowest = range->min;
        slider->highest = range->max;
        slider->wholeNumbers = range->wholeNumbers;
        slider->onValueChanged.AddListener(*this, [this](float value) { SubmitRange(value); });
    }
    else if (auto* const isOn = dynamic_cast<BoolConfigurationField*>(field))
    {
        toggle->GetGameObject().SetActive(true);
        toggle->onValueChanged.AddListener(*this, [isOn](bool value) { isOn->value = value; });
    }
    else if (auto* const choice = dynamic_cast<DropdownConfigurationField*>(field))
    {
        dropdown->GetGameObject().SetActive(true);
        dropdown->options = choice->labels;
        dropdown->onValueChanged.AddListener(*this, [choice](int index) { choice->index = index; });
    }
    else if (dynamic_cast<MutatorConfigurationLabel*>(field))
        ShowAsHeading();
    else
    {
        inputField->GetGameObject().SetActive(true);
        inputField->onEndEdit.AddListener(*this, [this](const std::string& text) {
            // The typed text is parsed by the setting and then read back, so the player sees what
            // was actually stored.
            field->DeserializeValue(text);
            ShowValue();
        });
    }
    ShowValue();
}

void MutatorConfigField::ShowAsHeading() const
{
    RectTransform& place = RectOf(*fieldLabel);
    // Anchors at opposite corners with no size difference stretch the label over its whole parent.
    place.SetAnchors({0, 0}, {1, 1});
    place.SetAnchoredPosition({0, 0});
    place.SetSizeDelta({0, 0});
    fieldLabel->align = {{0.5f, 0.5f}};
}

/// Two decimals are enough for everybody.
void MutatorConfigField::SubmitRange(float value) const
{
    // A value of 0.126 becomes 12.6, is rounded to 13 and stored as 0.13; ShowValue then moves the
    // slider there too. The cast to a reference would throw for another type, but only a range
    // connects this method.
    dynamic_cast<RangeConfigurationField&>(*field).value = std::nearbyint(value * 100) / 100;
    ShowValue();
}

void MutatorConfigField::ShowValue() const
{
    // Nothing to show before SetField.
    if (!field)
        return;
    if (const auto* const range = dynamic_cast<RangeConfigurationField*>(field))
    {
        slider->SetValueWithoutNotify(range->value);
        sliderLabel->text = range->SerializeValue();
    }
    else if (const auto* const isOn = dynamic_cast<BoolConfigurationField*>(field))
        toggle->SetOnWithoutNotify(isOn->value);
    else if (const auto* const choice = dynamic_cast<DropdownConfigurationField*>(field))
        dropdown->SetValueWithoutNotify(choice->index);
    else
        inputField->SetTextWithoutNotify(field->SerializeValue());
}
