/*
 * Keeps the weapons attached to a weapon and decides which of them answers its user. Index -1
 * stands for the weapon itself, 0 upward for the entries of alternativeWeapons, and
 * activeSubWeaponIndex holds the present choice. Attached weapons share the user and the animator
 * of their parent. Aiming is passed down to the active weapon, while a step of the sight mode is
 * passed up to the weapon that owns the sight.
 */
#include "engine/animation/Animator.h"
#include "weapons/Weapon.h"

#include <algorithm>

int Weapon::AddSubWeapon(Weapon& subWeapon)
{
    const auto known = std::ranges::find(alternativeWeapons, Ref<Weapon>(subWeapon));
    if (known != alternativeWeapons.end()) // a script was quicker than its start
        return static_cast<int>(known - alternativeWeapons.begin());
    alternativeWeapons.push_back(subWeapon);
    subWeapon.parentWeapon = *this;
    subWeapon.SetUser(user);
    subWeapon.animator = animator;
    return static_cast<int>(alternativeWeapons.size()) - 1;
}

void Weapon::RemoveSubWeapon(int subWeaponIndex)
{
    Weapon& weapon = *alternativeWeapons.at(subWeaponIndex);
    // Done while the weapon is still listed and still has its animator, because EquipSubWeapon
    // finds the former weapon by its index in order to holster it.
    if (subWeaponIndex == activeSubWeaponIndex)
        EquipSubWeapon(-1);
    weapon.parentWeapon = {};
    weapon.SetUser({});
    weapon.animator = {};
    alternativeWeapons.erase(alternativeWeapons.begin() + subWeaponIndex);
    // The entries behind it have moved down: with 2 active and 0 removed, the same weapon is now
    // at 1.
    if (activeSubWeaponIndex > subWeaponIndex)
        --activeSubWeaponIndex;
}

void Weapon::RemoveSubWeapon(const Weapon& weapon)
{
    const auto found =
        std::ranges::find_if(alternativeWeapons, [&](const Ref<Weapon>& each) { return &*each == &weapon; });
    // For a weapon that is not listed the index equals the size of the list, and at() throws
    // before anything has changed.
    RemoveSubWeapon(static_cast<int>(found - alternativeWeapons.begin()));
}

Weapon& Weapon::GetSubWeapon(int index)
{
    return index == -1 ? *this : *alternativeWeapons.at(index);
}

Weapon& Weapon::GetActiveSubWeapon()
{
    // An attached weapon answers for itself, whatever its own index says.
    return parentWeapon ? *this : GetSubWeapon(activeSubWeaponIndex);
}

Weapon& Weapon::GetInnermost()
{
    Weapon* weapon = this;
    while (&weapon->GetActiveSubWeapon() != weapon)
        weapon = &weapon->GetActiveSubWeapon();
    return *weapon;
}

void Weapon::EquipSubWeapon(int subWeaponIndex)
{
    if (subWeaponIndex == activeSubWeaponIndex)
        return;
    Weapon& next = GetSubWeapon(subWeaponIndex); // throws if there is none
    Weapon& former = GetSubWeapon(activeSubWeaponIndex);
    former.HolsterSubWeapon();
    former.SetAiming(false); // or it and its scope would stay before his eye
    // Set only after the former has stopped aiming: SetAiming goes to whichever weapon is active,
    // so with the weapon itself as the former a later call would reach the next one.
    activeSubWeaponIndex = subWeaponIndex;
    next.UnholsterSubWeapon(true);
    // The animator counts from 0: -1 becomes 0, the first attached weapon 1.
    if (HasActiveAnimator())
        animator->SetInteger("alt weapon", subWeaponIndex + 1);
}

void Weapon::NextSubWeapon()
{
    const int next = activeSubWeaponIndex + 1;
    // With two attached weapons the order is -1, 0, 1 and again -1.
    EquipSubWeapon(next < static_cast<int>(alternativeWeapons.size()) ? next : -1);
}

void Weapon::SwitchFireMode()
{
    if (!GetActiveSubWeapon().reloading)
        NextSubWeapon();
}

bool Weapon::StepSightMode(int step)
{
    if (&GetSightOwner() != this)
        return parentWeapon->StepSightMode(step);
    const int count = static_cast<int>(configuration.sightModes.size());
    if (count == 0)
        return false;
    // Adding count keeps a step back from going below zero: with 3 modes, -1 from 0 gives (0 - 1 +
    // 3) % 3 = 2. This holds for steps down to -count.
    activeSightModeIndex = (activeSightModeIndex + step + count) % count;
    return true;
}

float Weapon::GetAimFov() const
{
    const Weapon& owner = GetSightOwner();
    if (const auto& modes = owner.configuration.sightModes; !modes.empty())
        if (const SightMode& mode = modes.at(owner.activeSightModeIndex); mode.overrideFov)
            return mode.fov;
    return owner.configuration.aimFov;
}

void Weapon::SetAiming(bool value)
{
    if (Weapon& active = GetActiveSubWeapon(); &active != this)
        return active.SetAiming(value);
    aiming = value;
    if (HasActiveAnimator())
        animator->SetBool("aim", value);
}

bool Weapon::CanBeAimed()
{
    if (Weapon& active = GetActiveSubWeapon(); &active != this)
        return active.CanBeAimed();
    return unholstered && (configuration.canBeAimedWhileReloading || (!reloading && !isLocked));
}
