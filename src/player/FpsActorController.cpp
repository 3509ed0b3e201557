/*
 * Drives the player's soldier by calling his sides in a set order each frame. Awake finds the
 * mover and readies kick, view and movement; Start then sets the sound mix and, unless he only
 * watches the battle, his name and scoreboard entry. Update lets steering, automatic fire,
 * screens, squad, movement and view work first and reads the action keys after them. LateUpdate
 * settles eye height, pitch and cameras once Update is through, with the blackout last.
 */
#include "player/FpsActorController.h"

#include "ai/squads/Squad.h"
#include "battle/CurrentBattle.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioMixer.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "localisation/Texts.h"
#include "player/FirstPersonMover.h"
#include "player/MouseLook.h"
#include "player/Nickname.h"
#include "player/PlayerAutoFire.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerKick.h"
#include "player/PlayerMovement.h"
#include "player/PlayerScreens.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/PhotoMode.h"
#include "player/cameras/PlayerAim.h"
#include "player/cameras/PlayerView.h"
#include "player/cameras/VictoryCamera.h"
#include "player/orders/SquadCall.h"
#include "player/seats/PlayerReach.h"
#include "player/seats/PlayerSteering.h"
#include "player/seats/SeatView.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "ui/hud/ScoreboardUi.h"

// Each side receives the controller while it is still being built. The cameras, mover and flags
// are declared after the sides and don't exist yet, so a side's constructor may keep the reference
// but must not read those fields.
FpsActorController::FpsActorController()
    : movement(*this), kick(*this), autoFire(*this), screens(*this), view(*this), aim(*this),
      killerView(*this), victoryCamera(*this), attractMode(*this), photoMode(*this), reach(*this),
      seatView(*this), steering(*this), squadCall(*this)
{
}

// Stands here because the headers of all the sides are included here; the controller's own header
// only names their classes.
FpsActorController::~FpsActorController() = default;

void FpsActorController::Describe(Class<FpsActorController>& type)
{
    type.Field("fpCamera", &FpsActorController::fpCamera);
    type.Field("fpViewModelCamera", &FpsActorController::fpViewModelCamera);
    type.Field("tpCamera", &FpsActorController::tpCamera);
    type.Field("fpParent", &FpsActorController::fpParent);
    type.Field("weaponParent", &FpsActorController::weaponParent);
    type.Field("tpWeaponParent", &FpsActorController::tpWeaponParent);
    type.Field("bulletFlybySoundbank", &FpsActorController::bulletFlybySoundbank);
    type.Field("kickHitSoundbank", &FpsActorController::kickHitSoundbank);
    type.Field("kickAnimation", &FpsActorController::kickAnimation);
    type.Field("mixer", &FpsActorController::mixer);
    type.Field("defaultMix", &FpsActorController::defaultMix);
    type.Field("enclosedMix", &FpsActorController::enclosedMix);
    type.Field("deafMix", &FpsActorController::deafMix);
    type.Field("endMix", &FpsActorController::endMix);
    type.Field("zeroMix", &FpsActorController::zeroMix);
    type.Field("audioListenerAutoParent", &FpsActorController::audioListenerAutoParent);
    type.Field("fpLightIntensity", &FpsActorController::fpLightIntensity);
    type.Field("m_miniMapCam", &FpsActorController::m_miniMapCam);
    type.Method("Undeafen", &FpsActorController::Undeafen);
}

void FpsActorController::Awake()
{
    // Set before the sides wake, so that code they call can already find the player.
    instance = *this;
    mover = GetComponent<FirstPersonMover>();
    fpCamera->farClipPlane = tpCamera->farClipPlane = Options::maxDrawDistance;
    kick->Awake();
    view->CloseEyes();
    movement->Awake();
    DisableInput();
}

void FpsActorController::Start()
{
    actorLocalOrigin = actor->GetTransform().GetLocalPosition();
    view->Start();
    if (defaultMix)
        defaultMix->TransitionTo(0);
    // A spectator gets no kick set up, no name and no line on the scoreboard.
    if (CurrentBattle::IsSpectating())
        return;
    kick->Start();
    // GetNickname makes up a name and saves it when there is none. Asking Has first avoids that:
    // until a name is saved, he goes by the translated default.
    actor->name = Preferences::Has("nickName") ? GetNickname() : Texts::GetValue("玩家");
    ScoreboardUi::AddEntryForActor(*actor);
}

/// Menus need the pointer, and the next battle its usual pace.
void FpsActorController::OnDestroy()
{
    Cursor::isLocked = false;
    Cursor::isVisible = true;
    // The flag is static and outlives this controller. Left true, it would keep the next player's
    // head from turning.
    MouseLook::paused = false;
}

void FpsActorController::FixedUpdate()
{
    movement->LoseBalanceInFall();
}

void FpsActorController::Update()
{
    steering->Update();
    autoFire->Update();
    movement->PlayFootsteps();
    screens->Update();
    Cursor::isVisible = IsCursorFree();
    // A hidden pointer is also locked, except when fingers steer.
    Cursor::isLocked = !Cursor::isVisible && !TamberInput::UsesFingers();
    if (playerSquad)
        playerSquad->Update();
    movement->Update();
    view->Update();
    aim->Update();
    screens->ReadGear();
    // At time scale 0 no action keys are read, though the sides around this still get their
    // updates.
    if (inputEnabled && Time::scale > 0)
        ReadActions();
    reach->Offer();
    view->Measure();
}

void FpsActorController::LateUpdate()
{
    movement->UpdateEyeHeight();
    view->ClampPitch();
    kick->ShowLeg();
    killerView->Update();
    if (tpCamera->IsEnabled())
        view->FollowFromBehind(false);
    // Only one of these two flights runs in a frame, and victory goes first. Both come after the
    // following camera, so whatever they write to a camera is what stands.
    if (victoryCamera->IsFlying())
        victoryCamera->Update();
    else if (attractMode->IsOn())
        attractMode->Update();
    view->ShowBlackout();
}

void FpsActorController::ReadActions()
{
    ReadWeaponKeys();
    movement->ReadKeys();
    // GetButton holds as long as the key is down, so Use is called again in each such frame. Seat,
    // water, reloading and lying prone each rule a kick out.
    if ((TamberInput::GetButton(KeyBinds::Kick) || InputKick::IsPressed()) && !actor->IsSeated() &&
        !actor->IsSwimming() && !IsReloading() && actor->stance != Stance::Prone)
        kick->Use();
    squadCall->Update();
    if (actor->IsSeated() && InputTps::IsPressed())
        seatView->Toggle();
    reach->StepOffLadder();
    if (TamberInput::GetButton(KeyBinds::Use) || InputUse::IsPressed())
        reach->Use();
}

void FpsActorController::ReadWeaponKeys()
{
    // Slot 2 is read from the key two places after Weapon1, so the five weapon keys must stay
    // consecutive in KeyBinds.
    for (int slot = 0; slot < 5; ++slot)
        if (TamberInput::GetButtonDown(static_cast<KeyBinds>(static_cast<int>(KeyBinds::Weapon1) + slot)))
            actor->SwitchWeapon(slot);
    // F1 to F7 stand for seats 0 to 6, so F3 asks for seat 2. Being seated is tested anew for each
    // key, as a switch may change it within the loop.
    for (int seat = 0; seat < 7; ++seat)
        if (actor->IsSeated() &&
            Input::GetKeyDown(static_cast<KeyCode>(static_cast<int>(KeyCode::F1) + seat)))
            actor->SwitchSeat(seat, true);
    // With both keys pressed in one frame, only the next weapon is taken, so they don't cancel
    // out.
    if (TamberInput::GetButtonDown(KeyBinds::NextWeapon) || InputNextWeapon::IsPressed())
        actor->NextWeapon();
    else if (TamberInput::GetButtonDown(KeyBinds::PreviousWeapon))
        actor->PreviousWeapon();
}
