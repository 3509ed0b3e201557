/*
 * Draws, switches, aims and fires a soldier's weapons, both those he carries and those mounted on
 * his seat. There is one activeWeapon for both kinds, while activeWeaponSlot remembers only his
 * own. SwitchWeapon decides whether a change is allowed, then HolsterActiveWeapon and Unholster
 * carry it out and tell the controller. Update turns the controller's wishes into calls on the
 * active weapon, so it must run only while there is one.
 */
#include "soldiers/sides/ActorWeapons.h"

#include "core/ModFailures.h"
#include "engine/animation/Animator.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/sides/ActorFacing.h"
#include "soldiers/sides/ActorMovement.h"
#include "soldiers/sides/ActorSeats.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/ToggleableItem.h"

#include <algorithm>

bool Actor::CanUnholsterWeapon() const
{
    // This holds for the weapons he carries; SwitchWeapon and StepWeapon don't ask it about
    // mounted ones.
    return !dead && !fallenOver && !ladder && !ControllingVehicle() && !immersedInWater;
}

bool Actor::HasWeaponInSlot(int slot) const
{
    return static_cast<bool>(weapons.at(slot));
}

bool Actor::HasUnholsteredWeapon() const
{
    return static_cast<bool>(activeWeapon);
}

void Actor::HolsterActiveWeapon()
{
    if (!activeWeapon)
        return;
    activeWeapon->Holster();
    activeWeapon = {};
    controller->SwitchedToWeapon({});
}

// Doesn't put away the weapon before it. Whoever calls this while another is active has to call
// HolsterActiveWeapon first, or that one stays drawn.
void Actor::Unholster(Weapon& weapon)
{
    weapon.GetGameObject().SetActive(true);
    activeWeapon = weapon;
    weapon.Unholster();
    controller->SwitchedToWeapon(weapon);
    // A weapon nobody would see is drawn all the same, only without being shown.
    if (!isRendered || (aiControlled && distanceCull))
        weapon.Hide();
    animator->SetFloat("pose type", static_cast<float>(weapon.configuration.pose));
    animator->SetTrigger("unholster");
}

void Actor::SwitchToFirstAvailableWeapon()
{
    const auto first = std::ranges::find_if(
        weapons, [](const Ref<Weapon>& weapon) { return weapon && !weapon->IsToggleable(); });
    // If he carries nothing but toggled items, or nothing at all, everything stays as it is.
    if (first == weapons.end())
        return;
    activeWeaponSlot = static_cast<int>(first - weapons.begin());
    Unholster(**first);
}

/// In a vehicle the first slots are the seat's own weapons.
void Actor::SwitchWeapon(int slot)
{
    // On a seat with two weapons, slots 0 and 1 mean those, and slot 2 means the third place among
    // his own.
    const bool isMounted = seat && slot < static_cast<int>(seat->weapons.size());
    if (!isMounted && (!CanUnholsterWeapon() || !HasWeaponInSlot(slot)))
        return;
    Weapon& weapon = isMounted ? *seat->weapons[slot] : *weapons[slot];
    // Such an item is switched on or off on the spot, and the weapon in his hands stays there.
    if (weapon.IsToggleable())
        return static_cast<ToggleableItem&>(weapon).Toggle(false);
    // Choosing the weapon he already holds changes its fire mode instead.
    if (activeWeapon == Ref<Weapon>(weapon))
        return SwitchFireMode();
    HolsterActiveWeapon();
    // A mounted slot isn't remembered, because DrawWeaponAgain later uses this number for his own
    // weapons.
    if (!isMounted)
        activeWeaponSlot = slot;
    Unholster(weapon);
}

void Actor::NextWeapon()
{
    hands->StepWeapon(1);
}

void Actor::PreviousWeapon()
{
    hands->StepWeapon(-1);
}

void ActorWeapons::StepWeapon(int step)
{
    const bool isMounted = actor.seat && actor.seat->HasAnyMountedWeapons();
    if (!isMounted && !actor.CanUnholsterWeapon())
        return;
    const int count = static_cast<int>(isMounted ? actor.seat->weapons.size() : actor.weapons.size()),
              from = isMounted ? actor.seat->ActiveWeaponSlot() : actor.activeWeaponSlot;
    // Stops before it comes round to the slot it started from, so with no other suitable weapon
    // nothing happens.
    for (int i = 1; i < count; ++i)
    {
        // Adding count keeps the number from going below zero: one step back from slot 0 of 5
        // gives (0 - 1 + 5) % 5 = 4.
        const int slot = (from + i * step + count) % count;
        const Ref<Weapon> weapon = isMounted ? Ref<Weapon>(actor.seat->weapons[slot]) : actor.weapons[slot];
        if (weapon && !weapon->IsToggleable())
            return actor.SwitchWeapon(slot);
    }
}

void Actor::SwitchFireMode()
{
    const Ref<Weapon> before = activeWeapon->GetActiveSubWeapon();
    activeWeapon->SwitchFireMode();
    const Ref<Weapon> after = activeWeapon->GetActiveSubWeapon();
    // A fire mode may belong to another sub-weapon. The controller hears of it only if the
    // sub-weapon really changed.
    if (before != after)
        controller->SwitchedToWeapon(after);
}

bool Actor::CanFireWeapon() const
{
    // Someone who can't use his own weapons in his seat may still fire if the seat has one.
    return !fallenOver && !ladder && (!ControllingVehicle() || seat->HasAnyMountedWeapons());
}

void ActorWeapons::Update()
{
    const bool isFiring = actor.CanFireWeapon() && actor.controller->Fire();
    if (isFiring)
    {
        actor.activeWeapon->Fire(actor.controller->FacingDirection(), actor.controller->UseMuzzleDirection());
        actor.movement->DelayBonusSprint();
    }
    else if (wasFiring)
        actor.activeWeapon->StopFire();
    wasFiring = isFiring;
    if (actor.controller->SwitchFireMode())
        actor.SwitchFireMode();
    UpdateSights();
    if (actor.controller->Reload() && actor.CanReload())
        actor.activeWeapon->Reload(false);
    actor.animator->SetBool("reloading", actor.activeWeapon->reloading);
}

void ActorWeapons::DrawAgain()
{
    // The mark stays until he can hold a weapon, so this may be called again and again.
    if (!isPutAway || !actor.CanUnholsterWeapon())
        return;
    isPutAway = false;
    if (!actor.activeWeapon)
        actor.seats->DrawWeaponAgain();
}

void ActorWeapons::UpdateSights()
{
    // Sights and aiming belong to the sub-weapon in use. After a change of fire mode, the
    // comparison below brings the new one into line with the soldier.
    Weapon& weapon = actor.activeWeapon->GetActiveSubWeapon();
    const bool hasChanged = actor.controller->NextSightMode()       ? weapon.NextSightMode()
                            : actor.controller->PreviousSightMode() ? weapon.PreviousSightMode()
                                                                    : false;
    if (hasChanged)
        actor.controller->OnSightModeChanged(weapon);
    if (weapon.aiming == actor.aiming)
        return;
    weapon.SetAiming(actor.aiming);
    if (actor.aiming)
        actor.facing->aimingAction.Start();
}

void Actor::InstantlyReloadCarriedWeapons()
{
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
    // The weapon may come from a mod. If it throws a standard exception here, the caller gets a
    // default position and the game goes on.
    HandleModException(error);
    return {};
}

void Actor::Emote(NameHash trigger)
{
    // A ragdoll's pose doesn't come from the animator, so a trigger set now would have nothing to
    // show.
    if (!dead && !ragdoll->IsRagdoll() && animator->IsEnabled())
        animator->SetTrigger(trigger);
}
