/*
 * Refills a soldier's health and ammunition, and keeps the timers that tell others he has just
 * been supplied or stands at a crate. The dead get nothing and start no timer.
 */
#include "soldiers/Actor.h"
#include "soldiers/sides/ActorEquipment.h"
#include "weapons/Weapon.h"

#include <algorithm>

bool Actor::ResupplyHealth()
{
    if (dead)
        return false;
    // Started even at full health; the result tells whether he gained anything.
    equipment->justResuppliedHealthAction.Start();
    const float before = health;
    // At a maximum of 100, a health of 85 becomes 100, not 115.
    health = std::min(health + 30, maxHealth);
    if (health == before)
        return false;
    controller->OnHealed();
    return true;
}

bool Actor::ResupplyAmmo()
{
    if (dead)
        return false;
    equipment->justResuppliedAmmoAction.Start();
    // Worked out anew after the refill: one weapon that allows resupply and has no more than half
    // its spare ammunition, say 45 of 90, is enough to set it again.
    needsResupply = false;
    bool hasChanged = false;
    for (const Ref<Weapon>& weapon : weapons)
        if (weapon)
        {
            hasChanged |= weapon->Resupply();
            needsResupply |=
                weapon->AllowsResupply() && weapon->configuration.spareAmmo / 2 >= weapon->spareAmmo;
        }
    if (!hasChanged)
        return false;
    AmmoChanged();
    controller->OnResupplied();
    return true;
}

void Actor::MarkAtResupplyCrate()
{
    if (!dead)
        equipment->atCrateAction.Start();
}

bool Actor::GetIsResupplyingAmmo() const
{
    return !equipment->justResuppliedAmmoAction.TrueDone();
}

bool Actor::GetIsResupplyingHealth() const
{
    return !equipment->justResuppliedHealthAction.TrueDone();
}

bool Actor::GetIsAtResupplyCrate() const
{
    return !equipment->atCrateAction.TrueDone();
}
