/*
 * Puts weapons into a soldier's hands, takes them away and works them. SwitchWeapon checks whether
 * he may, then goes through HolsterActiveWeapon and Unholster, which keep activeWeapon and the
 * controller in step. UpdateWeapon passes the controller's wishes on to the weapon in hand and
 * needs one to be there. activeWeaponSlot remembers his own slot while his hands are empty or on a
 * mounted weapon.
 */
#include "core/ModFailures.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/MountedWeapon.h"
#include "weapons/ToggleableItem.h"

#include <algorithm>

bool Actor::CanUnholsterWeapon() const
{
    return !dead && !fallenOver && !ladder && !ControllingVehicle() && !immersedInWater;
}

bool Actor::HasWeaponInSlot(int slot) const
{
    // A slot outside the five throws instead of giving false.
    return static_cast<bool>(weapons.at(slot));
}

bool Actor::HasUnholsteredWeapon() const
{
    return static_cast<bool>(activeWeapon);
}

void Actor::HolsterActiveWeapon()
{
    // With nothing in hand the controller is not told again. activeWeaponSlot is kept, so the same
    // weapon can be drawn later.
    if (!activeWeapon)
        return;
    activeWeapon->Holster();
    activeWeapon = {};
    controller->SwitchedToWeapon({});
}

void Actor::Unholster(Weapon& weapon)
{
    weapon.GetGameObject().SetActive(true);
    activeWeapon = weapon;
    weapon.Unholster();
    controller->SwitchedToWeapon(weapon);
    // Comes after Unholster, so that a weapon drawn by an unseen soldier ends up hidden.
    if (!isRendered || (aiControlled && distanceCull))
        weapon.Hide();
    animator->SetFloat("pose type", static_cast<float>(weapon.configuration.pose));
    animator->SetTrigger("unholster");
}

// Goes straight to Unholster, without the checks of SwitchWeapon and without holstering anything
// first.
void Actor::SwitchToFirstAvailableWeapon()
{
    const auto first = std::ranges::find_if(weapons, [](const Ref<Weapon>& weapon) { return bool(weapon); });
    if (first == weapons.end())
        return;
    activeWeaponSlot = static_cast<int>(first - weapons.begin());
    Unholster(**first);
}

/// In a vehicle the first slots are the seat's own weapons.
void Actor::SwitchWeapon(int slot)
{
    // With two weapons on the seat, slots 0 and 1 are mounted and slot 2 is his own third weapon.
    const bool isMounted = seat && slot < static_cast<int>(seat->weapons.size());
    if (!isMounted && (!CanUnholsterWeapon() || !HasWeaponInSlot(slot)))
        return;
    Weapon& weapon = isMounted ? *seat->weapons[slot] : *weapons[slot];
    // Toggled where it is; the weapon in hand stays out.
    if (weapon.IsToggleable())
        return static_cast<ToggleableItem&>(weapon).Toggle(false);
    // Choosing the weapon he already holds changes its fire mode.
    if (activeWeapon == Ref<Weapon>(weapon))
        return SwitchFireMode();
    HolsterActiveWeapon();
    // A seat's slot must not replace the one he returns to on foot.
    if (!isMounted)
        activeWeaponSlot = slot;
    Unholster(weapon);
}

void Actor::NextWeapon()
{
    StepWeapon(1);
}

void Actor::PreviousWeapon()
{
    StepWeapon(-1);
}

void Actor::StepWeapon(int step)
{
    const bool isMounted = seat && seat->HasAnyMountedWeapons();
    if (!isMounted && !CanUnholsterWeapon())
        return;
    const int count = static_cast<int>(isMounted ? seat->weapons.size() : weapons.size()),
              from = isMounted ? seat->ActiveWeaponSlot() : activeWeaponSlot;
    for (int i = 1; i < count; ++i)
    {
        // Adding count keeps a backward step from going negative: from 0 by -1 among five gives 4.
        // The starting slot itself is not tried, so with no other choice nothing changes.
        const int slot = (from + i * step + count) % count;
        const Ref<Weapon> weapon = isMounted ? Ref<Weapon>(seat->weapons[slot]) : weapons[slot];
        // Toggleable items are passed over, since SwitchWeapon would only toggle them.
        if (weapon && !weapon->IsToggleable())
            return SwitchWeapon(slot);
    }
}

void Actor::SwitchFireMode()
{
    const Ref<Weapon> before = activeWeapon->GetActiveSubWeapon();
    activeWeapon->SwitchFireMode();
    const Ref<Weapon> after = activeWeapon->GetActiveSubWeapon();
    // A mode may belong to another sub-weapon; the controller hears only of such a change.
    if (before != after)
        controller->SwitchedToWeapon(after);
}

bool Actor::CanFireWeapon() const
{
    return !fallenOver && !ladder && (!ControllingVehicle() || seat->HasAnyMountedWeapons());
}

void Actor::UpdateWeapon()
{
    const bool isFiring = CanFireWeapon() && controller->Fire();
    if (isFiring)
    {
        activeWeapon->Fire(controller->FacingDirection(), controller->UseMuzzleDirection());
        bonusSprintSpeedAction.StartLifetime(BONUS_SPRINT_SPEED_CHARGE_TIME);
    }
    else if (wasFiring)
        activeWeapon->StopFire();
    wasFiring = isFiring;
    if (controller->SwitchFireMode())
        SwitchFireMode();
    UpdateSights();
    if (controller->Reload() && CanReload())
        activeWeapon->Reload(false);
    animator->SetBool("reloading", activeWeapon->reloading);
}

void Actor::UpdateSights()
{
    Weapon& weapon = activeWeapon->GetActiveSubWeapon();
    const bool hasChanged = controller->NextSightMode()       ? weapon.NextSightMode()
                            : controller->PreviousSightMode() ? weapon.PreviousSightMode()
                                                              : false;
    if (hasChanged)
        controller->OnSightModeChanged(weapon);
    // Compares with the sub-weapon's own state, so one just switched to also catches up with his
    // aiming.
    if (weapon.aiming == aiming)
        return;
    weapon.SetAiming(aiming);
    if (aiming)
        aimingAction.Start();
}

void Actor::InstantlyReloadCarriedWeapons()
{
    // Empty slots are skipped, and a seat's weapons are left as they are.
    for (const Ref<Weapon>& weapon : weapons)
        if (weapon)
            weapon->InstantlyReload();
}

Vector3 Actor::WeaponMuzzlePosition() const
try
{
    return activeWeapon->CurrentMuzzle().GetPosition();
}
catch (const std::exception& error)
{
    HandleModException(error);
    return {};
}

void Actor::Emote(NameHash trigger)
{
    if (!dead && !ragdoll->IsRagdoll() && animator->IsEnabled())
        animator->SetTrigger(trigger);
}
