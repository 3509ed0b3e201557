/*
 * Gives the settings their numbers and the static calls to read them. The enum values count from 0
 * and serve as indexes into the tables of Options.cpp, so a new one needs a row at the same place
 * there. The getters work without an Options object.
 */
#pragma once

#include "engine/scene/Behaviour.h"

enum class OptionToggle
{
    Hitmarkers,
    AutoReload,
    ToggleAim,
    ToggleCrouch,
    BoxMen,
    FullScreen,
    WeatherEffects,
    HDR,
    ColorCorrection,
    AllowJoystickBinds,
    ClothPhysics,
    AutoLoadLastVehicleMod,
    KillIndicator,
    LimitFramerate,
    NeverendingBattles
};

enum class OptionDropdown
{
    Quality,
    TerrainQuality,
    VegetationDensity,
    VegetationDrawDistance,
    Difficulty,
    BotNames,
    DrawDistance,
    Bloom,
    AmbientOcclusion,
    AntiAliasing,
    MuzzleFlashLight
};

enum class OptionSlider
{
    SfxVolume,
    MusicVolume,
    Fov,
    MouseSensitivity,
    SniperSensitivity,
    HelicopterSensitivity,
    PlaneSensitivity,
    VehicleFov,
    MusicStingVolume,
    JoystickDeadzone
};

/// The player's settings, as they are stored.
class Options : public Behaviour
{
public:
    void Awake() override;

    static bool GetToggle(OptionToggle id);
    static int GetDropdown(OptionDropdown id);
    static float GetSlider(OptionSlider id);
    // Squared, so low settings get finer steps: 0.5 gives 0.25, while 0 and 1 stay as they are.
    static float GetScaledMouseSensitivity(OptionSlider id) { return GetSlider(id) * GetSlider(id); }
    void ApplyAtEndOfFrame() {}

    static inline Ref<Options> instance;
    static inline float maxDrawDistance = 4000; // metres
};
