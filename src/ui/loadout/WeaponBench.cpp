/*
 * Joins the widgets of a small weapon form so that one reacts to another. Awake hooks the toggle
 * up to the picture's fade and the title to the save button; Save then takes the title over into
 * the sight list, and ShowRounds turns a number into the summary.
 */
#include "ui/loadout/WeaponBench.h"

#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

#include <algorithm>

void WeaponBench::Describe(Class<WeaponBench>& type)
{
    type.Field("title", &WeaponBench::title);
    type.Field("sight", &WeaponBench::sight);
    type.Field("rounds", &WeaponBench::rounds);
    type.Field("silenced", &WeaponBench::silenced);
    type.Field("summary", &WeaponBench::summary);
    type.Field("picture", &WeaponBench::picture);
    type.Field("save", &WeaponBench::save);
    type.Method("ShowRounds", &WeaponBench::ShowRounds);
    type.Method("Save", &WeaponBench::Save);
}

void WeaponBench::Awake()
{
    silenced->onValueChanged.AddListener(
        *this, [this](bool isOn) { picture->CrossFadeAlpha(isOn ? 0.5f : 1, 0.2f, true); });
    title->onValueChanged.AddListener(
        *this, [this](const std::string& text) { save->interactable = !text.empty(); });
}

void WeaponBench::ShowRounds(float count)
{
    summary->text = std::to_string(static_cast<int>(count)) + " 发";
}

void WeaponBench::Save()
{
    sight->options.push_back(title->GetText());
    // The option just added is the last one: after three others its index is 4 - 1 = 3.
    sight->SetValue(static_cast<int>(sight->options.size()) - 1);
}
