/*
 * A level names one of the presets or, with Custom, carries its own values for day and night.
 * TimeOfDay::StartGame asks the instance for the grading of the hour, and takes GetDefaultPreset
 * where a level has none.
 */
#pragma once

#include "engine/render/RenderSettings.h"
#include "engine/scene/types/EnumType.h"

#include <array>

enum class ColorGradingPreset
{
    // Below zero, so that the presets after it count from 0 to 9, as many as PRESETS holds.
    Custom = -1,
    Default,
    Bright,
    Muted,
    Dark,
    HotSand,
    ScorchingFire,
    CoolIce,
    FrozenSolid,
    Moody,
    Trippy
};
void Describe(Enum<ColorGradingPreset>& type);

struct GradingData
{
    static void Describe(Class<GradingData>& type);
    operator ColorGrading() const;

    float temperature = 0, tint = 0, hueShift = 0, saturation = 0, brightness = 0, contrast = 0;
    float bloomIntensity = 1, bloomThreshold = 0.9f;
    float nightSaturationReductionMultiplier = 1;
};

/// The mood of a level's colours.
class LevelColorGrading : public Component
{
public:
    static void Describe(Class<LevelColorGrading>& type);

    void Awake() override { instance = *this; }

    GradingData GetPresetData(bool isNight) const;
    static GradingData GetDefaultPreset(bool isNight);
    static GradingData GetNightVersionOfPreset(const GradingData& grading);

    static const std::array<GradingData, 10> PRESETS;
    static inline Ref<LevelColorGrading> instance;

    ColorGradingPreset preset = ColorGradingPreset::Default;
    GradingData day, night; // of Custom
};
