#include "core/GameManager.h"
#include "core/soldier/Actor.h"
#include "core/soldier/Seat.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "ui/IngameMenuUi.h"
#include "ui/LoadoutUi.h"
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
    return IngameMenuUi::IsOpen() || LoadoutUi::IsOpen() ||
           (instance && instance->unlockCursorCalderscriptOverride);
}

bool FpsActorController::IsMouseLookEnabled() const
{
    return allowMouseLookCalderscriptOverride && faceKillerAction.TrueDone() &&
           (!mouseViewLocked || (allowMouseViewWhileAiming && actor->IsAiming()));
}

bool FpsActorController::IsReloading() const
{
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
    return controller->Velocity();
}

bool FpsActorController::IsMoving()
{
    return !GameManager::gameOver &&
           (TamberInput::GetAxis(KeyBinds::Horizontal) != 0 || TamberInput::GetAxis(KeyBinds::Vertical) != 0);
}

bool FpsActorController::OnGround()
{
    return controller->OnGround();
}

bool FpsActorController::Fire()
{
    return Holds(KeyBinds::Fire) && !IsSprinting() && sprintCannotFireAction.TrueDone() &&
           !GameManager::gameOver && !IsCursorFree() && !IsKicking();
}

bool FpsActorController::Aiming()
{
    return aimInput.GetInput() && !IsCursorFree() && !IsKicking() && !actor->IsSwimming() &&
           !actor->parachuteDeployed && !GameManager::gameOver;
}

bool FpsActorController::Reload()
{
    return Holds(KeyBinds::Reload) && !IsCursorFree() && !IsKicking() && !GameManager::gameOver;
}

bool FpsActorController::SwitchFireMode()
{
    return TamberInput::GetButtonDown(KeyBinds::FireMode);
}

bool FpsActorController::NextSightMode()
{
    return TamberInput::GetButtonDown(KeyBinds::NextScope) ||
           (Holds(KeyBinds::ScopeModifier) && Input::mouseScrollDelta.y > 0);
}

bool FpsActorController::PreviousSightMode()
{
    return TamberInput::GetButtonDown(KeyBinds::PreviousScope) ||
           (Holds(KeyBinds::ScopeModifier) && Input::mouseScrollDelta.y < 0);
}

float FpsActorController::RangeInput()
{
    return Input::mouseScrollDelta.y * 5;
}

Vector3 FpsActorController::SwimInput()
{
    const Transform& eye = tpCamera->GetTransform();
    return eye.GetForward() * TamberInput::GetAxis(KeyBinds::Vertical) -
           eye.GetRight() * TamberInput::GetAxis(KeyBinds::Horizontal);
}

float FpsActorController::LadderInput()
{
    return TamberInput::GetAxis(KeyBinds::Vertical);
}

Vector2 FpsActorController::ParachuteInput()
{
    return {TamberInput::GetAxis(KeyBinds::Horizontal), TamberInput::GetAxis(KeyBinds::Vertical)};
}

Vector2 FpsActorController::CarInput()
{
    if (GameManager::gameOver)
        return {};
    return {-TamberInput::GetAxis(KeyBinds::CarSteer), TamberInput::GetAxis(KeyBinds::CarThrottle)};
}

bool FpsActorController::Countermeasures()
{
    return TamberInput::GetButtonDown(KeyBinds::Countermeasures);
}

float FpsActorController::Lean()
{
    const bool isAllowed = !IsSprinting() && (!actor->seat || actor->seat->allowLean);
    return isAllowed ? -TamberInput::GetAxis(KeyBinds::Lean) : 0;
}

bool FpsActorController::Jump()
{
    return Holds(KeyBinds::Jump);
}

bool FpsActorController::HoldingSprint()
{
    return Holds(KeyBinds::Sprint);
}

bool FpsActorController::IsSprinting()
{
    return actor->stance == Stance::Stand && !actor->IsAiming() && HoldingSprint() && !actor->IsSeated() &&
           !IsKicking();
}
