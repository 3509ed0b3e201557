/*
 * Chooses how many shots each motion of the player's hand loads and tells the animator. Start
 * begins the chain, and Weapon::MotionDone loads the shots and calls Next until no motion fits.
 */
#include "weapons/parts/ReloadMotions.h"

#include "engine/animation/Animator.h"
#include "weapons/Weapon.h"

#include <algorithm>

void ReloadMotions::Start()
{
    if (weapon.HasActiveAnimator())
        weapon.animator->SetBool("reloading", true);
    Next();
}

int ReloadMotions::FindGreatest(const Weapon& weapon)
{
    int missing = weapon.configuration.ammo - weapon.ammo, greatest = 0;
    if (!weapon.HasInfiniteSpareAmmo())
        missing = std::min(missing, weapon.spareAmmo);
    for (const int loaded : weapon.configuration.allowedReloads)
        if (loaded <= missing)
            greatest = std::max(greatest, loaded);
    return greatest;
}

void ReloadMotions::Next()
{
    // With 7 missing and motions of 1 and 5, successive calls give 5, 1, 1 and then 0, which ends
    // the animation.
    shots = FindGreatest(weapon);
    if (!weapon.HasActiveAnimator())
        return;
    if (shots > 0)
        weapon.animator->SetInteger("reload motion", shots);
    else
        weapon.animator->SetBool("reloading", false);
}
