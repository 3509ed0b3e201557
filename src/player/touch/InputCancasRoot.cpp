/*
 * Runs the touch screen's controls as a whole and carries them from scene to scene. Each loaded
 * scene resets time and automatic fire; Update then decides whether the canvas is seen and which
 * buttons suit the soldier's situation. FollowKeys lets the keyboard write the same flags as the
 * buttons, so the rest of the game can read one state for both. Automatic fire, the sensitivity
 * sliders and the seat buttons are handled here too, each change followed by a matching picture or
 * text.
 */
#include "player/touch/InputCancasRoot.h"

#include "battle/ActorManager.h"
#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "player/PlayerMovement.h"
#include "player/cameras/PhotoMode.h"
#include "player/keys/TamberInput.h"
#include "player/seats/PlayerReach.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/map/MinimapUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr const char* FINGER_SENSITIVITY = "FingerSensitivity";
}

void InputCancasRoot::Describe(Class<InputCancasRoot>& type)
{
    type.Field("switchSeatButton", &InputCancasRoot::switchSeatButton);
    type.Field("tpsButton", &InputCancasRoot::tpsButton);
    type.Field("useButton", &InputCancasRoot::useButton);
    type.Field("carout", &InputCancasRoot::carout);
    type.Field("carswitch", &InputCancasRoot::carswitch);
    type.Field("close_slider", &InputCancasRoot::close_slider);
    type.Field("open_slider", &InputCancasRoot::open_slider);
    type.Field("slider", &InputCancasRoot::slider);
    type.Field("neterr", &InputCancasRoot::neterr);
    type.Field("autoShotSuport", &InputCancasRoot::autoShotSuport);
    type.Field("autoShotImage", &InputCancasRoot::autoShotImage);
    type.Field("autoShotOffImage", &InputCancasRoot::autoShotOffImage);
    type.Field("onFoot", &InputCancasRoot::onFoot);
    type.Field("hoverButton", &InputCancasRoot::hoverButton);
    type.Field("flaresButton", &InputCancasRoot::flaresButton);
    type.Field("autoShotTxt", &InputCancasRoot::autoShotTxt);
    type.Field("useText", &InputCancasRoot::useText);
    type.Field("sliddd", &InputCancasRoot::sliddd);
    type.Field("fingerSlider", &InputCancasRoot::fingerSlider);
    type.Method("OpenSettings", &InputCancasRoot::OpenSettings);
    type.Method("ChangeSeat", &InputCancasRoot::ChangeSeat);
    type.Method("ChangeSensitivity", &InputCancasRoot::ChangeSensitivity);
    type.Method("OpenSliderModifierShower", &InputCancasRoot::OpenSliderModifierShower);
    type.Method("CloseSliderModifierShower", &InputCancasRoot::CloseSliderModifierShower);
    type.Method("ToggleAutoShot", &InputCancasRoot::ToggleAutoShot);
    type.Method("OnClickNeterror", &InputCancasRoot::OnClickNeterror);
}

void InputCancasRoot::Awake()
{
    // Because the first copy is kept across scenes, one that arrives later has to give way.
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
    canvas = GetComponent<Canvas>();
    // Stays dark until Update finds a player in a running game.
    canvas->SetEnabled(false);
    CloseSliderModifierShower();
}

void InputCancasRoot::Start()
{
    Scene::Keep(GetGameObject());
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) { OnSceneLoaded(); });
    IsNotSeat();
    OpenSliderModifierShower();
    SyncAutoShotStatus();
    autoShotSuport->SetActive(false);
    neterr->SetActive(false);
    // Loading must not look like a change by the player, which would store the values again. With
    // nothing stored yet, the slider keeps its own value.
    fingerSlider->SetValueWithoutNotify(Preferences::GetFloat(FINGER_SENSITIVITY, fingerSlider->GetValue()));
}

void InputCancasRoot::OnSceneLoaded()
{
    constexpr int firstMenu = 2; // what comes before belongs to the publisher
    StopRoutines();
    // Automatic fire doesn't carry over into another scene; the picture is brought in line at the
    // end.
    IsAutoShot = false;
    neterr->SetActive(false);
    // Slow motion or a pause left from the last scene would otherwise go on in this one.
    ResetEnv();
    const int scene = Scene::GetActive().GetBuildIndex();
    // Scenes 0 and 1 are not the game; 2 and above are, and so is a scene with a negative index.
    const bool isGame = scene >= firstMenu || scene < 0;
    SetVisible(isGame);
    lastBattleTime = isGame ? Time::now : 0;
    SyncAutoShotStatus();
}

void InputCancasRoot::ResetEnv()
{
    Time::SetScale(1);
}

void InputCancasRoot::Update()
{
    // Set without notice, because this runs every frame and an ordinary change would be stored
    // each time.
    sliddd->SetValueWithoutNotify(
        Options::GetSlider(OptionSlider::MouseSensitivity)); // the menu has one, too
    const Ref<FpsActorController>& player = FpsActorController::instance;
    const GameManager& game = *GameManager::instance;
    canvas->SetEnabled(TamberInput::UsesFingers() && player && game.ingame && game.hudEnabled);
    // LayOutButtons uses the actor without asking, so it must not run before there is one. It runs
    // even while the canvas is hidden.
    if (player && player->actor)
        LayOutButtons();
}

void InputCancasRoot::LayOutButtons()
{
    const FpsActorController& player = *FpsActorController::instance;
    const bool isSeated = player.actor->IsSeated();
    onFoot->SetActive(!isSeated && !player.actor->dead && !player.actor->IsOnLadder());
    // The seat is looked at only once he is known to sit. A vehicle with a single seat offers
    // nothing to switch to.
    switchSeatButton->SetActive(isSeated && player.actor->seat->vehicle->seats.size() > 1);
    tpsButton->SetActive(isSeated);
    const bool isDriver = player.actor->IsDriver();
    hoverButton->SetActive(isDriver && player.actor->seat->vehicle->targetType == TargetType::Air);
    flaresButton->SetActive(isDriver && player.actor->seat->vehicle->hasCountermeasures);
    // The same button serves for getting out, for leaving a ladder and for whatever is within
    // reach, so one of the three is enough.
    useButton->SetActive(isSeated || player.actor->IsOnLadder() || player.reach->HasOffer());
    // The range is given as true, so carout stays on even when he is on foot; only carswitch and
    // the text follow the seat.
    IsInCarRange(true, isSeated);
    InputSlowmotion::ins->GetGameObject().SetActive(!GameManager::IsPlayingCampaign());
}

/// Keys can't end what fingers have switched on, nor the other way round.
void InputCancasRoot::ChangeHands()
{
    InputRun::EndRun();
    InputFireStare::isPressed = false;
    const Ref<FpsActorController>& player = FpsActorController::instance;
    // Hands his present stance to the movement, so that changing between fingers and keys doesn't
    // make him stand up or lie down.
    if (player && player->actor)
        player->movement->KeepStance(player->actor->stance);
}

void InputCancasRoot::FollowKeys()
{
    // The exchange returns the old value while storing the new one, so ChangeHands runs once per
    // change and not in every frame.
    if (std::exchange(wereFingersUsed, TamberInput::UsesFingers()) != TamberInput::UsesFingers())
        ChangeHands();
    const bool keepsAiming = Options::GetToggle(OptionToggle::ToggleAim);
    // Written only when the key changes; writing it every frame would let an untouched key cancel
    // a finger that fires. Reading the button itself gives the right end state even if it went
    // down and up within one frame.
    if (TamberInput::GetButtonDown(KeyBinds::Fire) || TamberInput::GetButtonUp(KeyBinds::Fire))
        InputFire::IsPressed = TamberInput::GetButton(KeyBinds::Fire);
    // When aiming is held, a press switches it on and the release below switches it off. When it
    // is toggled, a press flips it and the release does nothing; flipping it on needs a living
    // player, flipping it off does not.
    if (TamberInput::GetButtonDown(KeyBinds::Aim)) // the dead don't switch it on for their next life
        InputFireStare::isPressed =
            !keepsAiming || (!InputFireStare::isPressed && ActorManager::PlayerIsAlive());
    else if (TamberInput::GetButtonUp(KeyBinds::Aim) && !keepsAiming)
        InputFireStare::isPressed = false;
    if (TamberInput::GetButtonDown(KeyBinds::ThirdPersonToggle))
        InputTps::Press();
    if (TamberInput::GetButtonDown(KeyBinds::Slowmotion))
        InputSlowmotion::Press();
    // While the cursor is free the map key is ignored.
    if (TamberInput::GetButtonDown(KeyBinds::Map) && MinimapUi::instance &&
        !FpsActorController::IsCursorFree())
        MinimapUi::instance->ChangeMiniMap();
}

/// Some weapons are no better for it.
void InputCancasRoot::OnWeaponChanged(const Weapon& weapon)
{
    // A weapon may change before these controls exist.
    if (!ins)
        return;
    ins->autoShotSuport->SetActive(weapon.configuration.autoFireSuport);
    ins->SyncAutoShotStatus();
}

void InputCancasRoot::OpenSettings()
{
    Log("打开设置");
    FpsActorController::instance->photoMode->End();
    IngameMenuUi::Show();
    playerMoments.onSettingsOpened.Raise();
}

void InputCancasRoot::ChangeSeat()
{
    Actor& soldier = *FpsActorController::instance->actor;
    // Checked before the seat is used below, since on foot there is none.
    if (!soldier.IsSeated() || CurrentBattle::IsPaused())
        return;
    const auto& seats = soldier.seat->vehicle->seats;
    const auto own = std::ranges::find(seats, soldier.seat);
    // Goes on to the next seat and wraps round: of four seats, index 1 leads to 2 and index 3 to
    // (3 + 1) % 4 = 0. Whether someone sits there is not checked here.
    soldier.SwitchSeat(static_cast<int>(own - seats.begin() + 1) % static_cast<int>(seats.size()), true);
}

void InputCancasRoot::ChangeSensitivity()
{
    // Both values are stored whichever slider moved, the finger's in the preferences and the other
    // in the options that the menu shares.
    Preferences::SetFloat(FINGER_SENSITIVITY, fingerSlider->GetValue());
    Options::StoreSlider(OptionSlider::MouseSensitivity, sliddd->GetValue());
}

void InputCancasRoot::ShowSlider(bool isOpen)
{
    // All three belong together; if one is lacking, none is changed, so the panel can't be left
    // open without a way to close it.
    if (!slider || !open_slider || !close_slider)
        return;
    slider->SetActive(isOpen);
    close_slider->SetActive(isOpen);
    open_slider->SetActive(!isOpen);
}

void InputCancasRoot::ToggleAutoShot()
{
    IsAutoShot = !IsAutoShot;
    // Listeners hear of it after the flip but before the text and pictures follow.
    playerMoments.onAutoFireSwitched.Raise();
    SyncAutoShotStatus();
}

void InputCancasRoot::SyncAutoShotStatus()
{
    constexpr Color green{0, 1, 0, 1}, white{1, 1, 1, 1};
    // The Chinese words, for automatic and manual fire, are the keys by which the text is looked
    // up.
    autoShotTxt->text = Texts::GetValue(IsAutoShot ? "自动射击" : "手动射击");
    autoShotTxt->color = IsAutoShot ? green : white;
    autoShotImage->SetActive(IsAutoShot);
    autoShotOffImage->SetActive(!IsAutoShot);
}

void InputCancasRoot::IsSeat()
{
    IsInCarRange(true, true);
}

// Like IsSeat this answers no question: it sets the buttons, here by hiding both.
void InputCancasRoot::IsNotSeat()
{
    IsInCarRange(false, false);
}

void InputCancasRoot::IsInCarRange(bool inRange, bool seated)
{
    carswitch->SetActive(seated);
    // Sitting counts as being in range, so he can get out whatever the first argument says. The
    // text reads "get out" when seated and "get in" otherwise.
    carout->SetActive(inRange || seated);
    useText->text = Texts::GetValue(seated ? "下车" : "上车");
}

void InputCancasRoot::OnClickNeterror()
{
    neterr->SetActive(false);
    // If there is no such scene, the message is closed and he stays where he is.
    if (Scene::Exists("GameLogin"))
        Scene::Load("GameLogin");
}
