#pragma once

#include "editor/windows/WindowBase.h"

class ColorPicker;
class Dropdown;
class InputWithText;
class SliderWithInput;
struct SkyParametersDataV1;

// What a level has besides the things that stand on it. All of it is seen at once, and kept when a window is
// left.

class LevelInfoUI : public WindowBase
{
public:
    static void Describe(Class<LevelInfoUI>& type);

    Ref<InputWithText> mapNameText;

protected:
    void OnShow() override;
    void OnHide() override;
};

class WorldUI : public WindowBase
{
public:
    static void Describe(Class<WorldUI>& type);

    Ref<SliderWithInput> waterLevel; // metres

protected:
    void OnInitialize() override;
    void OnShow() override;
    void OnHide() override { Apply(); }

private:
    void Apply() const;
};

/// The mood of the colours, and the sky.
class AtmosphereUI : public WindowBase
{
public:
    struct SkyUIInputs
    {
        static void Describe(Class<SkyUIInputs>& type);
        void Show(const SkyParametersDataV1& sky) const;
        SkyParametersDataV1 Read() const;

        Ref<ColorPicker> skyTint, groundColor;
        Ref<SliderWithInput> exposure, thickness, sunSize;
    };
    static void Describe(Class<AtmosphereUI>& type);

    Ref<Dropdown> gradingPresets;
    SkyUIInputs dayInputs, nightInputs;

protected:
    void OnInitialize() override;
    void OnShow() override;
    void OnHide() override { Apply(); }

private:
    void Apply() const;
};

/// Sun and moon, and the light and the haze in the air.
class SkyboxUI : public WindowBase
{
public:
    static constexpr float FOG_DENSITY_MULTIPLIER = 0.05f; // the thickest fog

    static void Describe(Class<SkyboxUI>& type);

    Ref<ColorPicker> sunlightColor, moonlightColor, daySkyColor, dayEquatorColor, dayGroundColor, dayFogColor,
        nightSkyColor, nightEquatorColor, nightGroundColor, nightFogColor;
    Ref<SliderWithInput> sunDirection, sunPitch, moonDirection, moonPitch, dayFogDensity, nightFogDensity;

protected:
    void OnInitialize() override;
    void OnShow() override;
    void OnHide() override { Apply(); }

private:
    void Apply() const;
};
