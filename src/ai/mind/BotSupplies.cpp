/*
 * Lets a bot throw smoke, hand out ammunition and bandages, and refill his guns. UseSmoke and
 * UseBags answer whether he is busy with it, and the caller then leaves his gun alone. They share
 * isPulled with the shooting code and work over several thoughts: first the item is taken in hand,
 * later the trigger is pulled.
 */
#include "ai/mind/BotTrigger.h"
#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"

#include <utility>

bool BotTrigger::UseSmoke()
{
    Actor& actor = *bot.actor;
    // While the action runs he holds the smoke for 1.4 of its 2 seconds, then pulls.
    // FindSmokeTarget gives out the place for just as long, which also bars him from sprinting, as
    // Fire needs.
    if (!deploySmokeAction.TrueDone())
    {
        isPulled = deploySmokeAction.Ratio() > 0.7f;
        return true;
    }
    // The exchange makes this happen once after a throw, so later thoughts don't keep changing his
    // weapon.
    if (std::exchange(isDeployingSmoke, false))
        bot.HasTarget() ? bot.SwitchToEffectiveWeapon(*bot.target) : bot.SwitchToPrimaryWeapon();
    if (!actor.hasSmokeScreen || actor.IsSeated() || actor.fallenOver)
        return false;
    const Ref<Weapon>& smoke = actor.weapons[actor.smokeScreenSlot];
    int index;
    Vector3 place;
    // The order matters: index and place count only after the search has succeeded. The line ends
    // 3 m above the place, so a low rise before it doesn't stop him.
    if (!smoke || !smoke->HasAnyAmmo() ||
        !ActorManager::GetSmokeTargetInRange(actor.team, actor.Position(),
                                             smoke->configuration.effectiveRange, index, place) ||
        Physics::IsBlocked(actor.CenterPosition(), place + Vector3(0, 3, 0), Layer::Scenery))
        return false;
    smokeTarget = ActorManager::CompleteSmokeTarget(actor.team, index).position;
    deploySmokeAction.Start();
    isDeployingSmoke = true;
    // A trigger still pulled from shooting would otherwise throw the smoke too early.
    isPulled = false;
    if (smoke != actor.activeWeapon)
        actor.SwitchWeapon(actor.smokeScreenSlot);
    return true;
}

/// Ammunition and bandages, for whoever of his squad needs them, and for the player.
bool BotTrigger::UseBags()
{
    constexpr float reach = 10, wounded = 80;
    const Actor& actor = *bot.actor;
    if (actor.activeWeapon && actor.activeWeapon->reloading)
        return false; // his own gun comes first
    const Ref<Squad>& squad = bot.squad;
    const Ref<Actor> player = FindPlayerNearby(reach);
    // Without a squad both needs are false, so UseBag returns before it reaches for the squad.
    const bool needsShells = squad && (squad->MemberNeedsResupply() || (player && player->needsResupply)),
               needsCare = squad && (squad->MemberNeedsHealth() || (player && player->health < wounded));
    return UseBag(actor.hasAmmoBox, actor.ammoBoxSlot, needsShells, squad && squad->ResupplyCoolingDown(),
                  &Squad::OnResupplyThrown) ||
           UseBag(actor.hasMedipack, actor.medipackSlot, needsCare, squad && squad->MedipackCoolingDown(),
                  &Squad::OnMedipackThrown);
}

bool BotTrigger::UseBag(bool isCarried, int slot, bool isNeeded, bool isCoolingDown, void (Squad::*thrown)())
{
    Actor& actor = *bot.actor;
    if (!isCarried || !isNeeded || isCoolingDown)
        return false;
    const Ref<Weapon>& bag = actor.weapons[slot];
    if (!bag || !bag->HasLoadedAmmo())
        return false;
    // Taking the bag in hand fills one whole thought; pulling is left to a later one.
    if (bag != actor.activeWeapon)
    {
        isPulled = false;
        actor.SwitchWeapon(slot);
        return true;
    }
    constexpr float throwingRange = 15;
    if (const Ref<Actor> player = FindPlayerNearby(throwingRange))
        bot.LookAt(player->Position());
    const bool wasPulled = isPulled;
    // If he has picked a cover he throws only once he is in it. The squad is told when the trigger
    // goes from loose to pulled with the bag ready.
    isPulled = MayPull() && (!bot.cover || bot.inCover);
    if (isPulled && !wasPulled && bag->unholstered)
        ((*bot.squad).*thrown)();
    return true;
}

Ref<Actor> BotTrigger::FindPlayerNearby(float range) const
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool isNear = player && !player->dead && player->team == bot.actor->team &&
                        Distance(player->Position(), bot.actor->Position()) < range;
    return isNear ? player : Ref<Fighter>();
}

void BotTrigger::ReloadEverything()
{
    for (const Ref<Weapon>& weapon : bot.actor->weapons)
        if (weapon && !weapon->AmmoFull() && weapon->HasSpareAmmo())
            weapon->InstantlyReload();
    bot.SwitchToPrimaryWeapon();
}
