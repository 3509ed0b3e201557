/*
 * Splits a throw in two when there is an animator: Fire starts the animation, and SpawnThrowable,
 * bound by name, later releases the projectile and reloads. Between them
 * isPreparingToThrowProjectile blocks CanFire. Without an animator Fire shoots at once.
 */
#include "weapons/ThrowableWeapon.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"

void ThrowableWeapon::Describe(Class<ThrowableWeapon>& type)
{
    type.Method("SpawnThrowable", &ThrowableWeapon::SpawnThrowable);
}

void ThrowableWeapon::Fire(const Vector3& direction, bool useMuzzleDirection)
{
    if (CanFire())
    {
        lastFiredTimestamp = Time::now;
        if (animator)
        {
            animator->SetTrigger("throw");
            hasFiredSingleRoundThisTrigger = isPreparingToThrowProjectile = true;
        }
        else
            Shoot(direction, useMuzzleDirection);
    }
    holdingFire = true;
}

void ThrowableWeapon::SpawnThrowable()
{
    if (!user)
        return; // he has just dropped it, and dead hands throw nothing
    Shoot(GetUserController().FacingDirection(), false); // wherever the hand has turned it
    if (animator)
        animator->ResetTrigger("fire"); // the throw goes on
    isPreparingToThrowProjectile = false;
    // If the trigger was let go during the animation, the next pull must be free to throw. If it
    // is still held, the flag stays set.
    if (!holdingFire)
        hasFiredSingleRoundThisTrigger = false;
    InstantlyReload();
}

void ThrowableWeapon::Unholster()
{
    Weapon::Unholster();
    // A throw cut short would otherwise leave the flag set and block CanFire.
    isPreparingToThrowProjectile = false;
    if (IsEmpty())
        InstantlyReload();
}

bool ThrowableWeapon::Resupply()
{
    // Read before the base call adds ammo, since it decides below whether the weapon must be
    // brought out anew.
    const bool hadAny = HasAnyAmmo();
    if (!Weapon::Resupply())
        return false;
    InstantlyReload();
    if (!hadAny && unholstered)
        Unholster();
    return true;
}
