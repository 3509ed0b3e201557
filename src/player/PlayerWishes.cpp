/*
 * Answers what the player wants and what he is doing at the moment. A wish usually joins keys and
 * touch buttons with the state that may forbid it, such as open menus, a kick or the end of the
 * battle. The answers are worked out afresh on each call and nothing is stored here, so they can
 * differ within a frame if the state changes.
 */
#include "battle/CurrentBattle.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerAutoFire.h"
#include "player/PlayerKick.h"
#include "player/PlayerMovement.h"
#include "player/PlayerScreens.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/PlayerView.h"
#include "player/touch/InputButtons.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "weapons/Weapon.h"

namespace
{
bool Holds(KeyBinds action)
{
    return TamberInput::GetButton(action);
}
} // namespace

bool FpsActorController::IsCursorFree()
{
    // The flag is read through instance, which may be empty, so that is tested first.
    return IngameMenuUi::IsOpen() || LoadoutUi::IsOpen() || ConfigFlagsUi::IsOpen() || StrategyUi::IsOpen() ||
           ScoreboardUi::IsOpen() || (instance && instance->unlockCursorCalderscriptOverride);
}

bool FpsActorController::IsMouseLookEnabled() const
{
    // This leaves out the free cursor, which UpdateMover tests as well before it lets the mouse
    // turn the view.
    return allowMouseLookCalderscriptOverride && killerView->IsOver() && view->MayTurnHead();
}

bool FpsActorController::IsKicking() const
{
    return kick->IsKicking();
}

bool FpsActorController::IsReloading() const
{
    // Without a weapon in hand the answer is no, as it is for the cooldown.
    return actor->activeWeapon && actor->activeWeapon->reloading;
}

bool FpsActorController::WeaponIsOnCooldown() const
{
    return actor->activeWeapon && actor->activeWeapon->CoolingDown();
}

Vector3 FpsActorController::FacingDirection()
{
    return fpCamera->GetTransform().GetForward();
}

Vector3 FpsActorController::Velocity()
{
    return mover->Velocity();
}

Vector3 FpsActorController::GetHeadPosition()
{
    return fpCamera->GetTransform().GetPosition();
}

bool FpsActorController::IsMoving()
{
    return !CurrentBattle::gameOver && movement->GetWay() != Vector2();
}

bool FpsActorController::OnGround()
{
    return mover->OnGround();
}

bool FpsActorController::Fire()
{
    // One of three sources has to ask for the shot: the button, a shot still owed, or automatic
    // fire. After that, one objection is enough to stop it.
    return (PlayerOperation::IsFirePressed() || movement->OwesShot() || autoFire->IsFiring()) &&
           !IsSprinting() && !movement->HasJustRun() && !CurrentBattle::gameOver && !IsCursorFree() &&
           !IsKicking() && !screens->IsWatching();
}

bool FpsActorController::Aiming()
{
    // Sprinting isn't asked about, because aiming ends it: IsSprinting is false while the actor
    // aims.
    return PlayerOperation::IsFireStarePressed() && !IsCursorFree() && !IsKicking() && !actor->IsSwimming() &&
           !actor->IsOnLadder() && !actor->parachuteDeployed && !CurrentBattle::gameOver;
}

bool FpsActorController::Reload()
{
    return (Holds(KeyBinds::Reload) || PlayerOperation::IsReloadPressed()) && !IsCursorFree() &&
           !IsKicking() && !CurrentBattle::gameOver;
}

bool FpsActorController::SwitchFireMode()
{
    return TamberInput::GetButtonDown(KeyBinds::FireMode);
}

bool FpsActorController::NextSightMode()
{
    // With the modifier held the wheel works too; a wheel at rest is neither next nor previous.
    return TamberInput::GetButtonDown(KeyBinds::NextScope) ||
           (Holds(KeyBinds::ScopeModifier) && Input::mouseScrollDelta.y > 0);
}

bool FpsActorController::PreviousSightMode()
{
    return TamberInput::GetButtonDown(KeyBinds::PreviousScope) ||
           (Holds(KeyBinds::ScopeModifier) && Input::mouseScrollDelta.y < 0);
}

float FpsActorController::Lean()
{
    // On foot he may lean; in a seat, the seat decides.
    const bool isAllowed = !IsSprinting() && (!actor->seat || actor->seat->allowLean);
    return isAllowed ? -TamberInput::GetAxis(KeyBinds::Lean) : 0;
}

bool FpsActorController::Jump()
{
    // Lying down isn't tested here, as UpdateMover clears canJump for that.
    return (Holds(KeyBinds::Jump) || PlayerOperation::IsJumpPressed()) && !screens->IsWatching();
}

bool FpsActorController::Crouch()
{
    // With the menu open, the present stance is the answer, so that keys and buttons can't change
    // it meanwhile.
    return IngameMenuUi::IsOpen() ? actor->stance == Stance::Crouch
                                  : movement->WantsToCrouch() || PlayerOperation::IsSquatPressed();
}

bool FpsActorController::Prone()
{
    return IngameMenuUi::IsOpen() ? actor->stance == Stance::Prone
                                  : movement->WantsToLie() || InputProne::IsPressed();
}

bool FpsActorController::HoldingSprint()
{
    return Holds(KeyBinds::Sprint) || PlayerOperation::IsRunPressed();
}

bool FpsActorController::IsSprinting()
{
    // HoldingSprint is just the button; this tells whether it has an effect. Fire, Lean, OnJump
    // and OnLand go by this one.
    return actor->stance == Stance::Stand && !actor->IsAiming() && HoldingSprint() && !actor->IsSeated() &&
           !IsKicking();
}
