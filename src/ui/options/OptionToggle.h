#pragma once

#include "engine/scene/Behaviour.h"

class Toggle;
template <class E>
class Enum;

// Files and stored settings keep these names.
// clang-format off
#define EACH_OPTION_TOGGLE(OPTION) \
    OPTION(Hitmarkers) OPTION(AutoReload) OPTION(ToggleAim) OPTION(ToggleCrouch) OPTION(BoxMen) OPTION(FullScreen) \
    OPTION(WeatherEffects) OPTION(HDR) OPTION(ColorCorrection) OPTION(AllowJoystickBinds) OPTION(ClothPhysics) \
    OPTION(AutoLoadLastVehicleMod) OPTION(KillIndicator) OPTION(LimitFramerate) OPTION(NeverendingBattles)
// clang-format on

/// A setting that is on or off.
class OptionToggle : public Behaviour
{
public:
    enum Id
    {
#define LIST_OPTION(name) name,
        EACH_OPTION_TOGGLE(LIST_OPTION)
#undef LIST_OPTION
    };
    static constexpr const char* KEY_PREFIX = "t_";

    static void Describe(Class<OptionToggle>& type);

    void Start() override;
    virtual void OnValueChange(bool newValue);
    void Load();
    void Save();

    Id id{};
    bool defaultValue = false, value = false;
    bool valueChanged = false; // since it was last saved
    Ref<Toggle> uiElement;
};
void Describe(Enum<OptionToggle::Id>& type);
