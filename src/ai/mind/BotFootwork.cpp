/*
 * Moves a bot during a fight: he runs up to a target he charges, sidesteps or seeks brief cover,
 * and stands still for weapons that want it. StrafeTarget starts the strafe timer with a random
 * length, and MoveInCombat orders no new sidestep until it has run out, so one is finished before
 * the next. Halting keeps two times of its own, from which it works out how long he has already
 * waited for a shot.
 */
#include "ai/mind/BotFootwork.h"

#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "weapons/Weapon.h"

#include <algorithm>

void BotFootwork::Charge()
{
    // The goal lies one metre short of the target along his own forward direction, not in its very
    // centre.
    if (bot.IsMeleeCharging())
        bot.Goto(bot.target->Position() - bot.actor->GetTransform().GetForward());
}

void BotFootwork::MoveInCombat()
{
    if (bot.isInCqcZone && bot.squad->AllowTakeTemporaryCover())
    {
        if (bot.HasSpottedTarget())
            bot.FindTemporaryCoverTowardsPosition(bot.target->CenterPosition());
        else if (bot.IsTakingFire())
            bot.FindTemporaryCoverTowardsDirection(bot.GetFireDirection());
    }
    else if (bot.HasSpottedTarget() && strafeAction.TrueDone() && bot.targetDistance < 30)
        bot.StrafeTarget();
}

/// Some weapons are no good on the move. Nobody halts for whom he can't hit, nor for long without a shot.
void BotFootwork::HaltForWeapon()
{
    constexpr double patience = 10, pause = 5; // seconds
    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    if (bot.IsAboutToAttackPoint() || (bot.isSquadLeader && !bot.isDriver) || !weapon || bot.IsTakingFire() ||
        bot.targetEffectiveness == EvaluatedWeaponEffectiveness::No)
        return;
    const HaltStrategy strategy = weapon->configuration.haltStrategy;
    const bool isSuited = bot.targetEffectiveness == EvaluatedWeaponEffectiveness::Preferred ||
                          bot.targetEffectiveness == EvaluatedWeaponEffectiveness::PreferredRangePenalty;
    const bool wantsSuited =
        strategy == HaltStrategy::PreferredLongRange || strategy == HaltStrategy::PreferredAnyRange;
    const bool wantsFar =
        strategy == HaltStrategy::PreferredLongRange || strategy == HaltStrategy::AlwaysLongRange;
    // The first comparison relies on the order of the enum: whatever stands at or before Never
    // means no halt.
    if (strategy <= HaltStrategy::Never || (wantsSuited && !isSuited) ||
        (wantsFar && bot.targetDistance <= AiActorController::PARAMETERS.HALT_LONG_RANGE_ENGAGEMENT_RANGE))
        return;
    // Halts less than 5 seconds apart count as one wait. Halting from second 100 on without a
    // shot, he gives up after 110, walks until 115, and then a new wait begins. Each shot puts the
    // end off to 10 seconds after it.
    if (Time::now - lastHaltedAt > pause)
        haltedSince = Time::now;
    if (Time::now - std::max(haltedSince, weapon->lastFiredTimestamp) > patience)
        return;
    lastHaltedAt = Time::now;
    bot.Halt(1);
}

/// Whoever has a vehicle to catch only stops for a fight with those whom he'd run into.
bool AiActorController::AllowCombatOverrideMovement()
{
    constexpr float inHisWay = 10; // metres
    return !actor->IsSwimming() && (!IsEnteringVehicle() || targetDistance < inHisWay) &&
           actor->activeWeapon && !actor->activeWeapon->IsMeleeWeapon() && HasTarget() && MayEngage();
}

void AiActorController::StrafeTarget()
{
    Vector3 way = Normalize(ToGround(target->Position() - actor->Position()));
    Vector3 side(-way.z, 0, way.x);
    const std::optional<Vector3> next = HasPath() ? GetLeg().next : std::nullopt;
    const bool hasWay = next && Random::Value() < 0.5f;
    // Half the time, if his path goes on, he takes the side on which its next point lies, so that
    // dodging also brings him forward. Otherwise a coin decides.
    if (hasWay ? Dot(side, *next - actor->Position()) < 0 : Random::Value() < 0.5f)
        side = -side;
    // Nearer than 10 metres the step leads away from the target, else towards it: 2 metres aside
    // and 1 along.
    if (targetDistance < 10)
        way = -way;
    footwork->strafeAction.StartLifetime(Random::Range(1.4f, 3));
    Goto(actor->Position() + side * 2 + way);
    if (isSquadLeader)
        combatMovementHasOverriddenLeaderPath = true;
}

bool AiActorController::IsStrafing() const
{
    return !footwork->strafeAction.TrueDone();
}
