#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;
class Slider;
class Text;
class Weapon;

/// The touch screen's controls, from one battle to the next. They appear as soon as a finger is used, and go
/// when keys are.
class InputCancasRoot : public Behaviour
{
public:
    static void Describe(Class<InputCancasRoot>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    /// Bound keys work the buttons that the player's controller asks for.
    static void FollowKeys();
    static void OnWeaponChanged(const Weapon& weapon);

    void SetVisible(bool isVisible) { GetGameObject().SetActive(isVisible); }
    void OpenSettings();
    void ChangeSeat();
    void ChangeSensitivity();
    void OpenSliderModifierShower() { ShowSlider(true); }
    void CloseSliderModifierShower() { ShowSlider(false); }
    void ToggleAutoShot();
    void SyncAutoShotStatus();
    void IsSeat();
    void IsNotSeat();
    void IsInCarRange(bool inRange, bool seated);
    void ShowNeterr() { neterr->SetActive(true); }
    void OnClickNeterror();
    void ResetEnv();

    static inline Ref<InputCancasRoot> ins;

    Ref<GameObject> switchSeatButton, tpsButton, useButton;
    Ref<GameObject> carout, carswitch; // what the last one shows: getting out, or in
    Ref<GameObject> close_slider, open_slider, slider, neterr;
    Ref<GameObject> autoShotSuport, autoShotImage, autoShotOffImage; // the button of auto fire, and its signs
    Ref<GameObject> onFoot;                                          // what nobody needs in a seat
    Ref<GameObject> hoverButton, flaresButton; // for whoever steers what hovers, or has decoys
    Ref<Text> autoShotTxt, useText;
    Ref<Slider> sliddd, fingerSlider; // how far the mouse and a finger turn the view, and a finger alone
    bool IsAutoShot = false;
    double lastBattleTime = 0; // when the level was entered; 0: there is none

private:
    static void ChangeHands();
    void OnSceneLoaded();
    void ShowSlider(bool isOpen);
    void LayOutButtons();

    static inline bool wereFingersUsed = false;
    Ref<Canvas> canvas;
};
