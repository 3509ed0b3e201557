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

/// The greatest motion that still fits.
void ReloadMotions::Next()
{
    int missing = weapon.configuration.ammo - weapon.ammo;
    if (!weapon.HasInfiniteSpareAmmo())
        missing = std::min(missing, weapon.spareAmmo);
    shots = 0;
    for (const int loaded : weapon.configuration.allowedReloads)
        if (loaded <= missing)
            shots = std::max(shots, loaded);
    if (!weapon.HasActiveAnimator())
        return;
    if (shots > 0)
        weapon.animator->SetInteger("reload motion", shots);
    else
        weapon.animator->SetBool("reloading", false);
}
