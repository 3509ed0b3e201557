#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class Slider;
template <class E>
class Enum;

// Files and stored settings keep these names.
// clang-format off
#define EACH_OPTION_SLIDER(OPTION) \
    OPTION(SfxVolume) OPTION(MusicVolume) OPTION(Fov) OPTION(MouseSensitivity) OPTION(SniperSensitivity) \
    OPTION(HelicopterSensitivity) OPTION(PlaneSensitivity) OPTION(VehicleFov) OPTION(MusicStingVolume) OPTION(JoystickDeadzone)
// clang-format on

/// A setting that is a number.
class OptionSlider : public Behaviour
{
public:
    enum Id
    {
#define LIST_OPTION(name) name,
        EACH_OPTION_SLIDER(LIST_OPTION)
#undef LIST_OPTION
    };
    static constexpr const char* KEY_PREFIX = "s_";

    static void Describe(Class<OptionSlider>& type);

    void Start() override;
    virtual void OnValueChange(float newValue);
    void Load();
    void Save();

    Id id{};
    float defaultValue = 0, value = 0;
    bool valueChanged = false; // since it was last saved
    Ref<Slider> uiElement;
    Ref<Button> MusicOn, MusicOff; // or none: one is seen while there is something to hear, and ends that

private:
    void ShowIcons() const;
};
void Describe(Enum<OptionSlider::Id>& type);
