/*
 * Supplies a level's colour grading for day or night. GetPresetData returns the level's own values
 * for Custom and a row of PRESETS otherwise; GetNightVersionOfPreset derives a darker variant of a
 * row, so presets need no night values of their own. The conversion operator turns the result into
 * a ColorGrading.
 */
#include "level/LevelColorGrading.h"

#include "engine/scene/Class.h"

#include <algorithm>

void Describe(Enum<ColorGradingPreset>& type)
{
    using enum ColorGradingPreset;
    type.Value("Custom", Custom).Value("Default", Default).Value("Bright", Bright).Value("Muted", Muted);
    type.Value("Dark", Dark).Value("HotSand", HotSand).Value("ScorchingFire", ScorchingFire);
    type.Value("CoolIce", CoolIce).Value("FrozenSolid", FrozenSolid).Value("Moody", Moody);
    type.Value("Trippy", Trippy);
}

// Rows are found by the number of the ColorGradingPreset, so their order must match the enum, with
// the default first. Values a row leaves out come from GradingData.
const std::array<GradingData, 10> LevelColorGrading::PRESETS{{
    // temperature, tint, hue, saturation, brightness, contrast, bloom, from, less saturation at night
    {0, 0, 0, 0, -3, 10},
    {0, 0, 0, 30, 1, 8, 1.1f, 0.8f},
    {-3, 0, 0, -20, -10, 10, 1.5f},
    {-5, 0, 0, -30, -40, 20, 2},
    {10, 0, 0, 10, -15, 25, 1.1f, 0.8f},
    {40, 15, 0, -15, -15, 40, 1.3f, 0.8f},
    {-10, 0, 0, -5, 0, 10},
    {-20, 6, 0, -15, -7, 30},
    {-15, 30, 10, 10, -10, 10, 1.3f, 0.8f, 0.1f},
    {0, 0, 80, 50, 0, 15, 2, 0.8f, 0.1f},
}};

void GradingData::Describe(Class<GradingData>& type)
{
    type.Field("temperature", &GradingData::temperature);
    type.Field("tint", &GradingData::tint);
    type.Field("hueShift", &GradingData::hueShift);
    type.Field("saturation", &GradingData::saturation);
    type.Field("brightness", &GradingData::brightness);
    type.Field("contrast", &GradingData::contrast);
    type.Field("bloomIntensity", &GradingData::bloomIntensity);
    type.Field("bloomThreshold", &GradingData::bloomThreshold);
    type.Field("nightSaturationReductionMultiplier", &GradingData::nightSaturationReductionMultiplier);
}

GradingData::operator ColorGrading() const
{
    // The night multiplier stays behind, as only GetNightVersionOfPreset uses it.
    return {temperature, tint, hueShift, saturation, brightness, contrast, bloomIntensity, bloomThreshold};
}

void LevelColorGrading::Describe(Class<LevelColorGrading>& type)
{
    type.Field("preset", &LevelColorGrading::preset);
    type.Field("day", &LevelColorGrading::day);
    type.Field("night", &LevelColorGrading::night);
}

GradingData LevelColorGrading::GetPresetData(bool isNight) const
{
    // Custom has no row, so it must be dealt with before the number is used.
    if (preset == ColorGradingPreset::Custom)
        return isNight ? night : day;
    const auto number = static_cast<std::size_t>(preset);
    // A negative number turns into a huge one in the cast and so also ends at row 0.
    const GradingData& data = PRESETS[number < PRESETS.size() ? number : 0]; // maps may say anything
    return isNight ? GetNightVersionOfPreset(data) : data;
}

GradingData LevelColorGrading::GetDefaultPreset(bool isNight)
{
    return isNight ? GetNightVersionOfPreset(PRESETS[0]) : PRESETS[0];
}

GradingData LevelColorGrading::GetNightVersionOfPreset(const GradingData& grading)
{
    GradingData night;
    night.temperature = grading.temperature - 5;
    // Moody's saturation of 10 with multiplier 0.1 falls by 3 to 7.
    night.saturation = grading.saturation - 30 * grading.nightSaturationReductionMultiplier;
    night.brightness = grading.brightness - 3;
    night.contrast = grading.contrast - 10;
    night.bloomThreshold = grading.bloomThreshold - 0.1f;
    // Glow grows fourfold up to 5: Bright's 1.1 becomes 4.4, while Moody's 1.3 would be 5.2 and is
    // held at 5.
    night.bloomIntensity = std::min(5.0f, 4 * grading.bloomIntensity);
    return night;
}
