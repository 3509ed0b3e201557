/*
 * Connects the windows for a level's name, water, atmosphere and time of day with the live objects
 * that hold these values. OnShow fills the widgets from the level, and Apply writes all widgets of
 * a window back, both on each change and when the window is hidden. The name is the exception,
 * written back only on hiding. Atmosphere and skybox go through data records, and then have the
 * editor reapply the time of day. The skybox window is driven by two tables, which its methods
 * walk to describe, set up, fill and read the widgets.
 */
#include "editor/level/LevelSettings.h"

#include "editor/MapEditor.h"
#include "editor/widgets/ColorPicker.h"
#include "editor/widgets/Inputs.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Dropdown.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "level/WaterLevel.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/properties/PropertyBinding.h"
#include "maps/records/Surroundings.h"

#include <algorithm>

void LevelInfoUI::Describe(Class<LevelInfoUI>& type)
{
    type.Field("mapNameText", &LevelInfoUI::mapNameText);
}

void LevelInfoUI::OnShow()
{
    mapNameText->SetText(MapEditor::instance->mapDisplayName);
}

// The name isn't followed while it is typed: until the window is hidden, mapDisplayName keeps its
// former value.
void LevelInfoUI::OnHide()
{
    MapEditor::instance->mapDisplayName = mapNameText->GetText();
}

void WorldUI::Describe(Class<WorldUI>& type)
{
    type.Field("waterLevel", &WorldUI::waterLevel);
}

namespace
{
// Looked up anew at each call, so no reference to the water is kept between calls.
Transform& GetWater()
{
    return MapEditor::instance->editorTerrain->biomeContainer->GetWaterLevel()->GetTransform();
}
} // namespace

void WorldUI::OnInitialize()
{
    constexpr float lowest = -100, highest = 100, highestWritten = 1000;
    waterLevel->SetRange(lowest, highestWritten, highest);
    waterLevel->onValueChanged.AddListener(*this, [this](float) { Apply(); });
}

void WorldUI::OnShow()
{
    waterLevel->SetValue(GetWater().GetPosition().y);
}

void WorldUI::Apply() const
{
    // Only the height comes from the slider. The water's x and z are set to 0 each time, wherever
    // it was before.
    GetWater().SetPosition({0, waterLevel->GetValue(), 0});
}

void AtmosphereUI::SkyUIInputs::Describe(Class<SkyUIInputs>& type)
{
    type.Field("skyTint", &SkyUIInputs::skyTint);
    type.Field("groundColor", &SkyUIInputs::groundColor);
    type.Field("exposure", &SkyUIInputs::exposure);
    type.Field("thickness", &SkyUIInputs::thickness);
    type.Field("sunSize", &SkyUIInputs::sunSize);
}

void AtmosphereUI::SkyUIInputs::Show(const SkyParametersDataV1& sky) const
{
    skyTint->SetColor(sky.tint.ToColor());
    groundColor->SetColor(sky.ground.ToColor());
    exposure->SetValue(sky.exposure);
    thickness->SetValue(sky.thickness);
    sunSize->SetValue(sky.sunSize);
}

SkyParametersDataV1 AtmosphereUI::SkyUIInputs::Read() const
{
    // The values are matched by position, so their order has to follow the fields of
    // SkyParametersDataV1: the three numbers first, then the two colours.
    return {exposure->GetValue(), thickness->GetValue(), sunSize->GetValue(), skyTint->GetColor(),
            groundColor->GetColor()};
}

void AtmosphereUI::Describe(Class<AtmosphereUI>& type)
{
    type.Field("gradingPresets", &AtmosphereUI::gradingPresets);
    type.Field("dayInputs", &AtmosphereUI::dayInputs);
    type.Field("nightInputs", &AtmosphereUI::nightInputs);
}

void AtmosphereUI::OnInitialize()
{
    for (const auto& [name, preset] : NamesOf<ColorGradingPreset>())
        if (preset >= 0)
            gradingPresets->options.push_back(PropertyBinding::TitleCase(name));
    gradingPresets->onValueChanged.AddListener(*this, [this](int) { Apply(); });
    constexpr float brightest = 8, thickest = 5;
    // Day and night have the same widgets and limits. A change to any of them makes Apply read
    // both sets again.
    for (const SkyUIInputs* inputs : {&dayInputs, &nightInputs})
    {
        inputs->exposure->SetRange(0, brightest);
        inputs->thickness->SetRange(0, thickest);
        inputs->sunSize->SetRange(0, 1);
        for (const Ref<SliderWithInput>& slider : {inputs->exposure, inputs->thickness, inputs->sunSize})
            slider->onValueChanged.AddListener(*this, [this](float) { Apply(); });
        for (const Ref<ColorPicker>& picker : {inputs->skyTint, inputs->groundColor})
            picker->onColorChanged.AddListener(*this, [this](const Color&) { Apply(); });
    }
}

void AtmosphereUI::OnShow()
{
    const auto level = AtmosphereDataV1::From(*LevelColorGrading::instance, *TimeOfDay::instance);
    // Set without notifying, so that this line doesn't run Apply while the sky inputs below still
    // hold their former values.
    gradingPresets->SetValueWithoutNotify(std::max(level.colorGradingPreset, 0)); // own colours have no entry
    dayInputs.Show(level.day);
    nightInputs.Show(level.night);
}

void AtmosphereUI::Apply() const
{
    const AtmosphereDataV1 level{gradingPresets->GetValue(), 1, dayInputs.Read(), nightInputs.Read()};
    level.CopyTo(*LevelColorGrading::instance, *TimeOfDay::instance);
    // Has to follow CopyTo, since it works from what the level's objects hold by then.
    MapEditor::instance->ReapplyTimeOfDay();
}

namespace
{
// One row ties a described field name to its widget and to the value in the record. A new colour
// needs a row here, and is then described, listened to, shown and saved without further code.
struct ColorSetting
{
    const char* name;
    Ref<ColorPicker> SkyboxUI::*widget;
    ColorDataV1 TimeOfDayDataV1::*value;
};
constexpr ColorSetting colors[] = {
    {"sunlightColor", &SkyboxUI::sunlightColor, &TimeOfDayDataV1::sunlight},
    {"moonlightColor", &SkyboxUI::moonlightColor, &TimeOfDayDataV1::moonlight},
    {"daySkyColor", &SkyboxUI::daySkyColor, &TimeOfDayDataV1::daySkyLight},
    {"dayEquatorColor", &SkyboxUI::dayEquatorColor, &TimeOfDayDataV1::dayEquatorLight},
    {"dayGroundColor", &SkyboxUI::dayGroundColor, &TimeOfDayDataV1::dayGroundLight},
    {"dayFogColor", &SkyboxUI::dayFogColor, &TimeOfDayDataV1::dayFogLight},
    {"nightSkyColor", &SkyboxUI::nightSkyColor, &TimeOfDayDataV1::nightSkyLight},
    {"nightEquatorColor", &SkyboxUI::nightEquatorColor, &TimeOfDayDataV1::nightEquatorLight},
    {"nightGroundColor", &SkyboxUI::nightGroundColor, &TimeOfDayDataV1::nightGroundLight},
    {"nightFogColor", &SkyboxUI::nightFogColor, &TimeOfDayDataV1::nightFogLight}};

// Like ColorSetting, for sliders that start at 0. The limit counts in the slider's own scale, and
// unit is what one step of 1 on it means in the record, so it must not be 0: OnShow divides by it.
struct NumberSetting
{
    const char* name;
    Ref<SliderWithInput> SkyboxUI::*widget;
    float TimeOfDayDataV1::*value;
    float highest, unit;
};
// Fog sliders run from 0 to 1 while the record holds far smaller densities: 0.5 on the slider is
// stored as 0.5 * 0.05 = 0.025, and 0.025 is shown as 0.5 again.
constexpr float fog = SkyboxUI::FOG_DENSITY_MULTIPLIER;
constexpr NumberSetting numbers[] = {
    {"sunDirection", &SkyboxUI::sunDirection, &TimeOfDayDataV1::sunlightDirection, 360, 1},
    {"sunPitch", &SkyboxUI::sunPitch, &TimeOfDayDataV1::sunlightPitch, 90, 1},
    {"moonDirection", &SkyboxUI::moonDirection, &TimeOfDayDataV1::moonlightDirection, 360, 1},
    {"moonPitch", &SkyboxUI::moonPitch, &TimeOfDayDataV1::moonlightPitch, 90, 1},
    {"dayFogDensity", &SkyboxUI::dayFogDensity, &TimeOfDayDataV1::dayFogDensity, 1, fog},
    {"nightFogDensity", &SkyboxUI::nightFogDensity, &TimeOfDayDataV1::nightFogDensity, 1, fog}};
} // namespace

void SkyboxUI::Describe(Class<SkyboxUI>& type)
{
    for (const ColorSetting& color : colors)
        type.Field(color.name, color.widget);
    for (const NumberSetting& number : numbers)
        type.Field(number.name, number.widget);
}

void SkyboxUI::OnInitialize()
{
    for (const ColorSetting& color : colors)
        (this->*color.widget)->onColorChanged.AddListener(*this, [this](const Color&) { Apply(); });
    for (const NumberSetting& number : numbers)
    {
        SliderWithInput& slider = *(this->*number.widget);
        slider.SetRange(0, number.highest);
        // Angles, with limits of 90 and 360, are shown as whole numbers. The fog sliders end at 1
        // and need the decimals, or they would show little but 0 and 1.
        slider.valueFormat = number.highest > 1 ? "0" : "0.00";
        slider.onValueChanged.AddListener(*this, [this](float) { Apply(); });
    }
}

void SkyboxUI::OnShow()
{
    const TimeOfDayDataV1 level = TimeOfDayDataV1::From(*TimeOfDay::instance);
    for (const ColorSetting& color : colors)
        (this->*color.widget)->SetColor((level.*color.value).ToColor());
    // The reverse of the multiplication in Apply. Both have to use the same unit, or a value would
    // drift each time the window is opened and left.
    for (const NumberSetting& number : numbers)
        (this->*number.widget)->SetValue(level.*number.value / number.unit);
}

void SkyboxUI::Apply() const
{
    // Starts from a fresh record and not from the level, so a field that has no row in the tables
    // gets the record's default when it is copied.
    TimeOfDayDataV1 level;
    level.serializedVersion = 1;
    for (const ColorSetting& color : colors)
        level.*color.value = (this->*color.widget)->GetColor();
    for (const NumberSetting& number : numbers)
        level.*number.value = (this->*number.widget)->GetValue() * number.unit;
    level.CopyTo(*TimeOfDay::instance);
    MapEditor::instance->ReapplyTimeOfDay();
}
