#pragma once

#include "engine/scene/Behaviour.h"

class Dropdown;
template <class E>
class Enum;

// Files and stored settings keep these names.
// clang-format off
#define EACH_OPTION_DROPDOWN(OPTION) \
    OPTION(Quality) OPTION(TerrainQuality) OPTION(VegetationDensity) OPTION(VegetationDrawDistance) OPTION(Difficulty) \
    OPTION(BotNames) OPTION(DrawDistance) OPTION(Bloom) OPTION(AmbientOcclusion) OPTION(AntiAliasing) OPTION(MuzzleFlashLight)
// clang-format on

/// A setting that is one of several.
class OptionDropdown : public Behaviour
{
public:
    enum Id
    {
#define LIST_OPTION(name) name,
        EACH_OPTION_DROPDOWN(LIST_OPTION)
#undef LIST_OPTION
    };
    static constexpr const char* KEY_PREFIX = "d_";

    static void Describe(Class<OptionDropdown>& type);

    void Start() override;
    virtual void OnValueChange(int newValue);
    void Load();
    void Save();

    Id id{};
    int defaultValue = 0, value = 0;
    bool valueChanged = false; // since it was last saved
    Ref<Dropdown> uiElement;
};
void Describe(Enum<OptionDropdown::Id>& type);
