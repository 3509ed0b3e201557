/*
 * Keeps the menu's setting widgets in maps by id and answers for their values through static
 * getters. Awake must come first: it sets instance and collects and loads the widgets, on which
 * the getters rely. Start then brings the stored values into the game. Save writes each widget,
 * then the preferences, and only then applies what changed.
 */
#include "ui/options/Options.h"

#include "battle/CurrentBattle.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "player/keys/TamberInput.h"
#include "ui/options/OptionResolution.h"

#include <stdexcept>

namespace
{
/// Finds the widget of each setting; there is exactly one.
template <class Option>
std::unordered_map<int, Ref<Option>> Collect(const GameObject& menu)
{
    std::unordered_map<int, Ref<Option>> found;
    for (const Ref<Option>& option : menu.FindAllInChildren<Option>(true))
    {
        // A second widget with the same id would be silently left out of the map, so it stops the
        // game here instead. A missing one shows later, when at() throws.
        if (!found.emplace(option->id, option).second)
            throw std::logic_error("two widgets for one setting: " + option->GetGameObject().GetPath());
        // Loaded here because values are asked for before the widgets' own Start may have run.
        option->Load();
    }
    return found;
}
} // namespace

void Options::Describe(Class<Options>& type)
{
    type.Field("audioMixer", &Options::audioMixer);
    type.Field("musicAudioMixer", &Options::musicAudioMixer);
    type.Field("tabCanvases", &Options::tabCanvases);
    type.Field("tabButtons", &Options::tabButtons);
    type.Field("background", &Options::background);
    type.Field("menuButton", &Options::menuButton);
    type.Field("applyFeedbackText", &Options::applyFeedbackText);
    type.Field("resolutionOption", &Options::resolutionOption);
    type.Field("inputPresetDropdown", &Options::inputPresetDropdown);
    type.Field("inputPresets", &Options::inputPresets);
    type.Field("disableIngameSelectables", &Options::disableIngameSelectables);
    type.Method("Save", &Options::Save);
    type.Method("Close", &Options::Close);
    type.Method("Menu", &Options::Menu);
}

/// The newest one counts.
void Options::Awake()
{
    if (instance)
        Destroy(instance->GetGameObject());
    // Set before the lines below, since ApplyToSoldiers and Hide reach the menu through it.
    instance = *this;
    canvas = FindComponent<Canvas>();
    toggleOptions = Collect<OptionToggle>(GetGameObject());
    dropdownOptions = Collect<OptionDropdown>(GetGameObject());
    sliderOptions = Collect<OptionSlider>(GetGameObject());
    // Quality has its own static copy, which GetDropdown returns in place of the widget's value.
    // ChooseQuality keeps it up to date.
    qualityIndex = dropdownOptions.at(OptionDropdown::Quality)->value;
    ApplyToSoldiers();
    inputPresetDropdown->onValueChanged.AddListener(*this, [this](int index) { LoadInputPreset(index); });
    ReadKeys();
    dropdownOptions.at(OptionDropdown::Quality)
        ->GetGameObject()
        .FindInChildren<Dropdown>(true)
        ->onValueChanged.AddListener(*this, [this](int quality) { ChooseQuality(quality, true); });
    // MAX_TABS is the last index, not the count: 2 means three buttons, and at() throws if there
    // are fewer. The lambda copies tab, as the loop goes on changing it.
    for (int tab = 0; tab <= MAX_TABS; ++tab)
        tabButtons.at(tab)->onClick.AddListener(*this, [this, tab] { OpenTab(tab); });
    Hide();
}

void Options::ReadKeys() const
{
    // The keys outlive this menu: a newer Options finds them set up and leaves them alone.
    if (TamberInput::IsInitialized())
        return;
    TamberInput::Setup(Content::Get<GameObject>("player/keys").GetComponent<TamberInputPreset>());
    TamberInput::SetupStick(Content::Get<GameObject>("player/stick").GetComponent<TamberInputPreset>());
}

/// As it was saved the last time.
void Options::Start()
{
    OptionResolution::ApplyStored();
    ApplyQuality();
    RealtimeApply();
}

void Options::Update()
{
    // The text shows from the start of applyFeedbackAction in Save until it is done.
    if (IsOpen())
        applyFeedbackText->SetEnabled(!applyFeedbackAction.TrueDone());
}

bool Options::GetToggle(OptionToggle::Id id)
{
    return instance->toggleOptions.at(id)->value;
}

int Options::GetDropdown(OptionDropdown::Id id)
{
    return id == OptionDropdown::Quality ? qualityIndex : instance->dropdownOptions.at(id)->value;
}

float Options::GetSlider(OptionSlider::Id id)
{
    return instance->sliderOptions.at(id)->value;
}

void Options::SetSlider(OptionSlider::Id id, float value)
{
    instance->sliderOptions.at(id)->value = value;
}

void Options::StoreSlider(OptionSlider::Id id, float value)
{
    SetSlider(id, value);
    instance->sliderOptions.at(id)->Save();
    // Loading again moves the handle to the new value and keeps that value within the slider's
    // bounds.
    instance->sliderOptions.at(id)->Load();
    Preferences::Save();
}

/// The size of the window changes only outside a level.
void Options::Save()
{
    TamberInput::SaveConfiguration();
    const bool isIngame = CurrentBattle::IsIngame();
    // Both questions must be asked before the loops below, because saving a widget clears its
    // valueChanged.
    const bool resizes = !isIngame && (toggleOptions.at(OptionToggle::FullScreen)->valueChanged ||
                                       resolutionOption->valueChanged);
    const bool improves = !isIngame && dropdownOptions.at(OptionDropdown::Quality)->valueChanged;
    for (const auto& [id, option] : dropdownOptions)
        option->Save();
    for (const auto& [id, option] : toggleOptions)
        option->Save();
    for (const auto& [id, option] : sliderOptions)
        option->Save();
    resolutionOption->Save();
    Preferences::Save();
    if (resizes)
        resolutionOption->Apply();
    if (improves)
        ApplyQuality();
    // False leaves out the search for weather objects and the coarser terrain, which belong to the
    // start of a level. The rest is applied again on every save, changed or not.
    Apply(false);
    // In a level saving ends the visit to the menu; outside it the menu stays open and shows the
    // feedback text.
    if (isIngame)
        Hide();
    else
        applyFeedbackAction.Start();
}

void Options::SaveAndClose()
{
    instance->Save();
    Hide();
}
