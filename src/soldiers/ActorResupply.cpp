/*
 * Gives a soldier health and ammunition, and shows it on the screen if he is the player. Both
 * methods return whether anything changed, but start their action even when nothing did; the dead
 * get nothing.
 */
#include "engine/scene/Routine.h"
#include "engine/ui/Text.h"
#include "soldiers/Actor.h"
#include "ui/hud/IngameUi.h"
#include "weapons/Weapon.h"

#include <algorithm>

bool Actor::ResupplyHealth()
{
    if (dead)
        return false;
    justResuppliedHealthAction.Start();
    const float before = health;
    // With a maximum of 100, a health of 85 gains 15, not 30.
    health = std::min(health + 30, maxHealth);
    if (health == before)
        return false;
    if (!aiControlled)
    {
        UpdateHealthUi();
        StartRoutine(ShowForASecond(IngameUi::instance->ResupplyHPText));
        IngameUi::instance->Heal();
    }
    return true;
}

bool Actor::ResupplyAmmo()
{
    if (dead)
        return false;
    justResuppliedAmmoAction.Start();
    needsResupply = false;
    bool hasChanged = false;
    for (const Ref<Weapon>& weapon : weapons)
        if (weapon)
        {
            // The |= calls Resupply on each weapon, even after one has changed.
            hasChanged |= weapon->Resupply();
            // Still in need at half or less: with 60 configured, at 30 spare.
            needsResupply |= weapon->configuration.spareAmmo / 2 >= weapon->spareAmmo;
        }
    if (!hasChanged)
        return false;
    AmmoChanged();
    if (!aiControlled)
    {
        StartRoutine(ShowForASecond(IngameUi::instance->ResupplyAmmoText));
        IngameUi::instance->Resupply();
    }
    return true;
}

Routine Actor::ShowForASecond(Ref<Text> text)
{
    // The reference is held by value, as the routine outlives its caller.
    text->SetEnabled(true);
    co_await Seconds(1);
    text->SetEnabled(false);
}

void Actor::MarkAtResupplyCrate()
{
    if (!dead)
        justResuppliedAtCrateAction.Start();
}

void Actor::UpdateHealthUi()
{
    IngameUi::instance->SetHealth(health);
}
