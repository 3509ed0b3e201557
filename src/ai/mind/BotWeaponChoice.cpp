/*
 * Chooses a bot's loadout and, in a fight, the weapon to use. Evaluate is the common measure:
 * GetEffectivenessAgainst takes its best result over the weapons he can use,
 * ShouldSwitchWeaponForTarget asks it about the active one, and SwitchToEffectiveWeapon ranks the
 * slots by it together with their ammunition. The order of the values in
 * EvaluatedWeaponEffectiveness matters, since they are compared with std::max and inside tuples.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <tuple>

namespace
{
constexpr float closeCombat = 40; // metres at which nobody has time to reload
}

LoadoutSet AiActorController::GetLoadout()
{
    LoadoutSet loadout;
    loadout.primary = WeaponManager::GetAiWeaponPrimary(loadoutStrategy, actor->team);
    loadout.secondary = WeaponManager::GetAiWeaponSecondary(loadoutStrategy, actor->team);
    loadout.gear1 = WeaponManager::GetAiWeaponSmallGear(loadoutStrategy, actor->team);
    // An ordinary bot gets anti-armour gear one time in five. A specialist whose small gear
    // already fits his type takes something normal here, so that he doesn't carry the same twice.
    LoadoutPickStrategy second = loadoutStrategy;
    if (second.type == LoadoutType::Normal)
        second.type = Random::Value() < 0.2f ? LoadoutType::AntiArmor : LoadoutType::Normal;
    else if (loadout.gear1 && loadout.gear1->type == second.type)
        second.type = LoadoutType::Normal;
    second.distance = WeaponDistance::Any;
    loadout.gear2 = WeaponManager::GetAiWeaponAllGear(second, actor->team);
    return loadout;
}

EvaluatedWeaponEffectiveness AiActorController::Evaluate(const Ref<Weapon>& weapon, Actor& against) const
{
    using enum EvaluatedWeaponEffectiveness;
    constexpr float burst = 0.45f; // of the danger range: nearer comrades are hit for certain
    // The target's closest enemy is on the bot's side. With a danger range of 10 the weapon is
    // ruled out when that comrade is within 10 m of the target, or within 4.5 m if the target has
    // high priority.
    if (!weapon || !weapon->HasAnyAmmo() || !against.CanBeDamagedBy(*weapon) ||
        against.closestEnemyDistance <
            weapon->teammateDangerRange * (against.IsHighPriorityTarget() ? burst : 1))
        return No;
    const float distance = ActorManager::ActorsDistance(*actor, against);
    const Effectiveness suits = weapon->EffectivenessAgainst(against.GetTargetType());
    // At an effective range of 99, a target at 150 m gives 1.5 and a penalty, one at 250 m gives
    // 2.5 and No. The added 1 prevents a division by zero. Melee weapons get 0 within the charge
    // range, else 3, which is past the limit.
    const float range = weapon->IsMeleeWeapon() ? (distance < modifier.meleeChargeRange ? 0 : 3)
                                                : distance / (weapon->configuration.effectiveRange + 1);
    if (suits == Effectiveness::No || range > 2)
        return No;
    const bool isPreferred = suits == Effectiveness::Preferred;
    if (range > 1)
        return isPreferred ? PreferredRangePenalty : StandardRangePenalty;
    return isPreferred ? Preferred : Standard;
}

EvaluatedWeaponEffectiveness AiActorController::GetEffectivenessAgainst(Actor& other) const
{
    EvaluatedWeaponEffectiveness best = EvaluatedWeaponEffectiveness::No;
    if (actor->seat && !actor->seat->CanUsePersonalWeapons())
        for (const Ref<MountedWeapon>& weapon : actor->seat->weapons)
            best = std::max(best, Evaluate(weapon, other));
    else
        for (const Ref<Weapon>& weapon : actor->weapons)
            best = std::max(best, Evaluate(weapon, other));
    return best;
}

bool AiActorController::HasEffectiveWeaponAgainst(Actor& against) const
{
    return GetEffectivenessAgainst(against) != EvaluatedWeaponEffectiveness::No;
}

// Needs a target. It may say yes when nothing better is to be had; on foot SwitchToEffectiveWeapon
// then finds the active weapon again and leaves it.
bool AiActorController::ShouldSwitchWeaponForTarget() const
{
    const Ref<Weapon>& weapon = actor->activeWeapon;
    if (!weapon || Evaluate(weapon, *target) == EvaluatedWeaponEffectiveness::No)
        return true;
    return weapon->EffectivenessAgainst(target->GetTargetType()) != Effectiveness::Preferred ||
           (weapon->reloading && targetDistance < closeCombat);
}

/// A loaded weapon goes before an empty one, and the one that he is loading before another that he'd have to
/// load: whoever loads while he is shot at starts again and again. Far from the enemy he has time for it.
void AiActorController::SwitchToEffectiveWeapon(Actor& against)
{
    const bool isMounted = actor->seat && actor->seat->HasActiveWeapon();
    const int count = static_cast<int>(isMounted ? actor->seat->weapons.size() : actor->weapons.size());
    int best = -1;
    // The least that counts: a weapon that is empty and not being loaded must rate at least this
    // high.
    std::tuple most(false, false, EvaluatedWeaponEffectiveness::StandardRangePenalty);
    // Runs from the last slot to the first and accepts equals, so of equal weapons the one in the
    // lowest slot wins.
    for (int slot = count - 1; slot >= 0; --slot)
    {
        const Ref<Weapon> weapon = isMounted ? Ref<Weapon>(actor->seat->weapons[slot]) : actor->weapons[slot];
        const EvaluatedWeaponEffectiveness suits = Evaluate(weapon, against);
        if (suits == EvaluatedWeaponEffectiveness::No)
            continue;
        const bool isAtHand = !weapon->IsEmpty() || (weapon->reloading && targetDistance >= closeCombat);
        // Compared from left to right: a loaded Standard weapon beats an empty Preferred one.
        // Reloading counts separately only for weapons not at hand, else it would put a loading
        // weapon before a loaded one.
        if (const std::tuple value(isAtHand, !isAtHand && weapon->reloading, suits); value >= most)
        {
            best = slot;
            most = value;
        }
    }
    if (best != -1 && (isMounted || actor->weapons[best] != actor->activeWeapon))
        actor->SwitchWeapon(best);
}

// Takes the first slot with ammunition, whatever the target; if there is none he keeps what he
// holds.
void AiActorController::SwitchToPrimaryWeapon()
{
    for (int slot = 0; slot < static_cast<int>(actor->weapons.size()); ++slot)
        if (const Ref<Weapon>& weapon = actor->weapons[slot]; weapon && weapon->HasAnyAmmo())
        {
            if (weapon != actor->activeWeapon)
                actor->SwitchWeapon(slot);
            return;
        }
}

bool AiActorController::Reload()
{
    const Ref<Weapon>& weapon = actor->activeWeapon;
    // The draw comes last and lets some calls pass, so that bots don't all reload the moment they
    // run empty.
    return weapon && weapon->unholstered && weapon->IsEmpty() && Random::RangeInt(0, 2) == 0;
}
