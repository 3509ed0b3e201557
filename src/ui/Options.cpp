/*
 * Looks up player settings by enum value and sets up the key bindings. Each getter takes the
 * enum's number as an index into its table, which gives the stored name and the value to fall back
 * on, and asks Preferences for the prefixed name. No value is cached here, so each call reads
 * Preferences again. Awake is the step that changes something: it fills TamberInput once, from the
 * user's bindings or from the preset.
 */
#include "ui/Options.h"

#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/scene/GameObject.h"
#include "player/TamberInput.h"

#include <array>

namespace
{
template <class V>
struct Setting
{
    const char* name;
    V usual;
};

// The order must be that of OptionToggle, since only the position links the two: ToggleAim is 2
// there and the third row here. A row too few still compiles but leaves a null name at the end,
// which the getter would add to a std::string.
constexpr std::array<Setting<bool>, 15> toggles{{{"Hitmarkers", true},
                                                 {"AutoReload", true},
                                                 {"ToggleAim", false},
                                                 {"ToggleCrouch", true},
                                                 {"BoxMen", false},
                                                 {"FullScreen", true},
                                                 {"WeatherEffects", true},
                                                 {"HDR", true},
                                                 {"ColorCorrection", true},
                                                 {"AllowJoystickBinds", false},
                                                 {"ClothPhysics", true},
                                                 {"AutoLoadLastVehicleMod", false},
                                                 {"KillIndicator", true},
                                                 {"LimitFramerate", false},
                                                 {"NeverendingBattles", false}}};
// Ordered like OptionDropdown, for the same reason.
constexpr std::array<Setting<int>, 11> dropdowns{{{"Quality", 2},
                                                  {"TerrainQuality", 2},
                                                  {"VegetationDensity", 3},
                                                  {"VegetationDrawDistance", 2},
                                                  {"Difficulty", 1},
                                                  {"BotNames", 0},
                                                  {"DrawDistance", 1},
                                                  {"Bloom", 1},
                                                  {"AmbientOcclusion", 1},
                                                  {"AntiAliasing", 1},
                                                  {"MuzzleFlashLight", 2}}};
// Ordered like OptionSlider.
constexpr std::array<Setting<float>, 10> sliders{{{"SfxVolume", 1},
                                                  {"MusicVolume", 0.7f},
                                                  {"Fov", 75},
                                                  {"MouseSensitivity", 0.5f},
                                                  {"SniperSensitivity", 0.5f},
                                                  {"HelicopterSensitivity", 0.5f},
                                                  {"PlaneSensitivity", 0.5f},
                                                  {"VehicleFov", 75},
                                                  {"MusicStingVolume", 0.7f},
                                                  {"JoystickDeadzone", 0.1f}}};
} // namespace

void Options::Awake()
{
    // Set before the early return, so a later Options object becomes the instance even when the
    // input is ready.
    instance = *this;
    if (TamberInput::IsInitialized())
        return;
    TamberInput::Initialize();
    const auto& usual = Content::Get<GameObject>("player/keys").GetComponent<TamberInputPreset>();
    // Stored bindings win, and the preset only fills the gaps. When none could be loaded, the
    // preset is taken whole and saved.
    if (TamberInput::LoadUserKeybinds())
        return TamberInput::ReplaceMissingBindsWithPreset(usual);
    TamberInput::LoadPreset(usual);
    TamberInput::SaveConfiguration();
}

bool Options::GetToggle(OptionToggle id)
{
    // at throws std::out_of_range for a number beyond the table. ToggleCrouch is 3, so the name
    // becomes t_ToggleCrouch, with true passed as 1 for the fallback.
    const Setting<bool>& toggle = toggles.at(static_cast<std::size_t>(id));
    return Preferences::GetInt(std::string("t_") + toggle.name, toggle.usual) != 0;
}

int Options::GetDropdown(OptionDropdown id)
{
    const Setting<int>& dropdown = dropdowns.at(static_cast<std::size_t>(id));
    return Preferences::GetInt(std::string("d_") + dropdown.name, dropdown.usual);
}

float Options::GetSlider(OptionSlider id)
{
    const Setting<float>& slider = sliders.at(static_cast<std::size_t>(id));
    return Preferences::GetFloat(std::string("s_") + slider.name, slider.usual);
}
