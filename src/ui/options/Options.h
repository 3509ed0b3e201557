#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionSlider.h"
#include "ui/options/OptionToggle.h"

#include <unordered_map>

class AudioMixer;
class Button;
class Canvas;
class Dropdown;
class Image;
class OptionResolution;
class Selectable;
class Sprite;
class TamberInputPreset;
class Text;

/// The player's settings, and the menu in which he changes them. What he touches counts at once; it is stored
/// and takes full effect when he saves. Each .cpp named here holds one side of it.
class Options : public Behaviour
{
public:
    static constexpr float DRAW_DISTANCE_REDUCED = 2000, DRAW_DISTANCE_FULL = 4000; // metres
    static constexpr int TAB_GAME = 0, TAB_INPUT = 1, TAB_VIDEO = 2, MAX_TABS = 2;
    static constexpr int VEGETATION_DENSITY_MAX_QUALITY = 3, VEGETATION_DISTANCE_MAX_QUALITY = 2;

    static void Describe(Class<Options>& type);

    // Options.cpp: the settings
    void Awake() override;
    void Start() override;
    void Update() override;

    static bool IsInitialized() { return static_cast<bool>(instance); }
    static bool GetToggle(OptionToggle::Id id);
    static int GetDropdown(OptionDropdown::Id id);
    static float GetSlider(OptionSlider::Id id);
    static float GetScaledMouseSensitivity(OptionSlider::Id id) { return GetSlider(id) * GetSlider(id); }
    static void SetSlider(OptionSlider::Id id, float value);
    static void StoreSlider(OptionSlider::Id id, float value); // as if he had moved it in the menu, and saved
    void Save();
    static void SaveAndClose();

    // OptionsEffect.cpp: what they change in the running game
    void ApplyAtEndOfFrame();
    void Apply(bool startup); // startup: once for each level
    void RealtimeApply();
    static float VolumeDB(float volume);

    // OptionsMenu.cpp
    static void Show();
    static void Hide();
    static bool IsOpen();
    void Close() { Hide(); }
    void OpenTab(int tabIndex);
    void Menu();
    void ChooseQuality(int quality, bool isSwitch);
    void LoadInputPreset(int index); // 0: none

    static inline Ref<Options> instance;
    static inline float maxDrawDistance = DRAW_DISTANCE_FULL;
    static inline int qualityIndex = 0;

    Ref<AudioMixer> audioMixer, musicAudioMixer;
    std::vector<Ref<Canvas>> tabCanvases; // game, input, video
    std::vector<Ref<Button>> tabButtons;
    Ref<Image> background;      // in a level
    Ref<GameObject> menuButton; // the same, but nobody runs away from the campaign with it
    Ref<Text> applyFeedbackText;
    Ref<OptionResolution> resolutionOption;
    Ref<Dropdown> inputPresetDropdown;
    std::vector<Ref<TamberInputPreset>> inputPresets;
    std::vector<Ref<Selectable>> disableIngameSelectables; // take effect only outside a level
    std::vector<Ref<GameObject>> weatherObjects;

private:
    Routine ApplyLater();
    void ApplyToTerrain() const;
    static void ApplyQuality();
    static void ApplyFov();
    static void ApplyToSoldiers();
    void ReadKeys() const;

    Ref<Canvas> canvas;
    std::unordered_map<int, Ref<OptionToggle>> toggleOptions;
    std::unordered_map<int, Ref<OptionDropdown>> dropdownOptions;
    std::unordered_map<int, Ref<OptionSlider>> sliderOptions;
    TimedAction applyFeedbackAction{3};
};
