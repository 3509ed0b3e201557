/*
 * Decides whom the bot fights, how well he sees and aims, and where he looks when there is nobody.
 * ThinkOfTarget picks or keeps a target, and SetTarget resets what depends on it; ThinkOfTrack
 * updates the distance and last seen position while the target is in view and drops him when no
 * weapon will do. Without a spotted target, ThinkOfScan sends the bot's eyes around. The methods
 * share target, targetDistance and targetEffectiveness, so the order in which these are set
 * matters.
 */
#include "ai/bots/AiActorController.h"
#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderSettings.h"
#include "places/SpawnPoint.h"
#include "soldiers/Seat.h"
#include "vehicles/MountedTurret.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
/// The chance to make somebody out through the fog.
float GetClearness(float distance, bool isHighlighted)
{
    const RenderSettings& settings = RenderSettings::Get();
    if (!settings.fog)
        return 1;
    // With a density of 0.01, the chance before the factors is about 0.61 at 50 metres and about
    // 0.14 at 100.
    const float depth = settings.fogDensity * distance, clear = std::exp(-depth * depth);
    return clear * clear * (isHighlighted ? 2 : 1) * AiActorController::PARAMETERS.VISIBILITY_MULTIPLIER;
}
} // namespace

bool AiActorController::CanSeeActorFOV(Actor& other)
{
    // A product of 0.65 corresponds to about 49 degrees to either side of his facing direction.
    return modifier.ignoreFovCheck || other.IsHighlighted() ||
           Dot(Normalize(other.Position() - actor->Position()), facingDirectionVector) > 0.65f;
}

bool AiActorController::CanSeeActorFog(Actor& other, float modifiedDistance)
{
    // Somebody who is already his target doesn't have to pass the dice again, except while
    // detection is slowed.
    if (target && &*target == &other && !slowTargetDetection)
        return true;
    if (!other.IsHighlighted() && modifier.maxDetectionDistance < modifiedDistance)
        return false;
    const TargetType type = other.GetTargetType();
    const bool flies = type == TargetType::Air || type == TargetType::AirFastMover;
    // Aircraft count as half as far away, so they stand out better in the fog.
    float chance = GetClearness(modifiedDistance * (flies ? 0.5f : 1), other.IsHighlighted());
    if (other.seat)
        chance *= other.seat->vehicle->spotChanceMultiplier;
    // Each call rolls anew: with a chance of 0.1 it takes ten calls on average, so even a faint
    // figure is noticed in time.
    return Random::Value() < chance;
}

EvaluatedWeaponEffectiveness AiActorController::Evaluate(const Ref<Weapon>& weapon, Actor& against) const
{
    using enum EvaluatedWeaponEffectiveness;
    constexpr float burst = 0.45f; // of the danger range: nearer comrades are hit for certain
    // This also spares comrades near the target: with a danger range of 20 metres, none may be
    // nearer to him than 20, or 9 if the target has high priority.
    if (!weapon || !weapon->HasAnyAmmo() || !against.CanBeDamagedBy(*weapon) ||
        against.closestEnemyDistance <
            weapon->teammateDangerRange * (against.IsHighPriorityTarget() ? burst : 1))
        return No;
    const float distance = ActorManager::ActorsDistance(*actor, against);
    const Effectiveness suits = weapon->EffectivenessAgainst(against.GetTargetType());
    // The range is a ratio: with an effective range of 99, a target up to 100 metres away counts
    // in full, up to 200 with a penalty, and beyond that not at all. A melee weapon gets 0 or 3,
    // so it either suits or is ruled out. The added 1 prevents a division by zero.
    const float range = weapon->IsMeleeWeapon() ? (distance < modifier.meleeChargeRange ? 0 : 3)
                                                : distance / (weapon->configuration.effectiveRange + 1);
    if (suits == Effectiveness::No || range > 2)
        return No;
    const bool isPreferred = suits == Effectiveness::Preferred;
    if (range > 1)
        return isPreferred ? PreferredRangePenalty : StandardRangePenalty;
    return isPreferred ? Preferred : Standard;
}

EvaluatedWeaponEffectiveness AiActorController::GetEffectivenessAgainst(Actor& other)
{
    // std::max compares the enumerators by value, so their order from No to Preferred is part of
    // the logic.
    EvaluatedWeaponEffectiveness best = EvaluatedWeaponEffectiveness::No;
    if (actor->seat && !actor->seat->CanUsePersonalWeapons())
        for (const Ref<MountedWeapon>& weapon : actor->seat->weapons)
            best = std::max(best, Evaluate(weapon, other));
    else
        for (const Ref<Weapon>& weapon : actor->weapons)
            best = std::max(best, Evaluate(weapon, other));
    return best;
}

/// A gunner stays with what his gun is made for.
bool AiActorController::KeepTarget() const
{
    return target->IsHighPriorityTarget() || (actor->seat && actor->seat->vehicle->isTurret &&
                                              targetEffectiveness == EvaluatedWeaponEffectiveness::Preferred);
}

void AiActorController::ThinkOfTarget()
{
    // He aims for a spot one metre short of the target, measured along his own facing direction.
    if (IsMeleeCharging() && HasTarget() && actor->activeWeapon->IsMeleeWeapon())
        Goto(target->Position() - actor->GetTransform().GetForward());
    // A target worth keeping is held until keepTargetAction runs out, and the last branch restarts
    // it as long as he sees the target and his active weapon can do something.
    if (!target || !KeepTarget() || keepTargetAction.TrueDone())
    {
        if (const Ref<Actor> next = ActorManager::GetNextTargetOfActor(*actor))
            SetTarget(*next);
        else if (target)
            DropTarget();
    }
    else if (ActorManager::ActorsCanSeeEachOther(*actor, *target) &&
             Evaluate(actor->activeWeapon, *target) != EvaluatedWeaponEffectiveness::No)
        keepTargetAction.Start();
    if (!HasSpottedTarget())
        return;
    for (FocusDistance& distance : focus)
        distance.range = distance.offset + targetDistance;
    if (!AllowCombatOverrideMovement())
        return;
    // Once true, the flag stays until SetTarget clears it, so the ray isn't cast again for the
    // same target.
    if (!engageTargetWhileProne)
        CheckEngageTargetWhileProne();
    HaltForWeapon();
}

/// Some weapons are no good on the move.
void AiActorController::HaltForWeapon()
{
    // A leader on foot isn't stopped for his weapon, nor is anybody under fire or about to enter a
    // capture zone.
    if (aboutToEnterCaptureZoneAttack || (isSquadLeader && !isDriver) || !actor->activeWeapon ||
        IsTakingFire())
        return;
    const HaltStrategy strategy = actor->activeWeapon->configuration.haltStrategy;
    const bool isSuited = targetEffectiveness == EvaluatedWeaponEffectiveness::Preferred ||
                          targetEffectiveness == EvaluatedWeaponEffectiveness::PreferredRangePenalty;
    const bool wantsSuited =
        strategy == HaltStrategy::PreferredLongRange || strategy == HaltStrategy::PreferredAnyRange;
    const bool wantsFar =
        strategy == HaltStrategy::PreferredLongRange || strategy == HaltStrategy::AlwaysLongRange;
    // PreferredLongRange must meet both conditions, AlwaysLongRange only the distance, and
    // PreferredAnyRange only the suitability. The comparison relies on Never coming before the
    // strategies that halt.
    if (strategy > HaltStrategy::Never && (!wantsSuited || isSuited) &&
        (!wantsFar || targetDistance > PARAMETERS.HALT_LONG_RANGE_ENGAGEMENT_RANGE))
        Halt(1);
}

void AiActorController::SetTarget(Actor& newTarget)
{
    // A repeated call for the same target ends here, so it doesn't restart the aim penalty and the
    // timers.
    if ((target && &*target == &newTarget) || newTarget.team == actor->team)
        return;
    // This has to be asked before the next line overwrites lastTarget.
    const bool wasLast = lastTarget && &*lastTarget == &newTarget;
    target = lastTarget = newTarget;
    targetEffectiveness = GetEffectivenessAgainst(newTarget);
    forceAimFireAction.StartLifetime(Random::Range(6, 10));
    // CheckEngageTargetWhileProne and the aim penalty below calculate with this distance, so it
    // must belong to the new target by then.
    targetDistance = ActorManager::ActorsDistance(*actor, newTarget);
    engageTargetWhileProne = false;
    CheckEngageTargetWhileProne();
    if (deploySmokeAction.TrueDone() && ShouldSwitchWeaponForTarget())
        SwitchToEffectiveWeapon(newTarget);
    const bool isNearLast = Length(newTarget.Position() - lastSeenTargetPosition) < 20;
    // The factor is 0.1 for the last target near where he was last seen, 0.8 for him elsewhere,
    // 0.3 for somebody new near that place and 1 for anybody else.
    StartAcquireTargetAimPenaltyAction(wasLast ? (isNearLast ? 0.1f : 0.8f) : isNearLast ? 0.3f : 1);
    if (KeepTarget())
        keepTargetAction.Start();
    sprintAction.Stop();
    clearLineAction.Start();
    if (slowTargetDetection && !newTarget.aiControlled)
        battleNews.onDetection.Raise(Ref<AiActorController>(*this));
}

void AiActorController::DropTarget()
{
    target = {};
    if (!actor->fallenOver)
        SwitchToPrimaryWeapon();
}

void AiActorController::ActivateSlowTargetDetection(float rate)
{
    slowTargetDetectionRate = rate;
    slowTargetDetection = true;
    targetDetectionProgress = 0;
}

/// He needs a while to get his aim on somebody new.
void AiActorController::StartAcquireTargetAimPenaltyAction(float multiplier)
{
    if (!HasTarget())
        return;
    // The error grows with the distance. The multiplier scales only the part along the line to the
    // target, not the random offset to all sides.
    acquireTargetOffset =
        Random::OnUnitSphere() * (PARAMETERS.ACQUIRE_TARGET_OFFSET_PER_METER * targetDistance) +
        (target->Position() - actor->Position()) *
            (Random::Range(-1, 1) * PARAMETERS.ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER * multiplier *
             modifier.aquireTargetAimOffsetMultiplier);
    acquireTargetAction.StartLifetime(Random::Range(1, 1.2f) * PARAMETERS.ACQUIRE_TARGET_DURATION_BASE +
                                      PARAMETERS.ACQUIRE_TARGET_DURATION_PER_METER * targetDistance);
}

Vector3 AiActorController::GetTargetAcquiredPosition() const
{
    const float passed = acquireTargetAction.Ratio();
    // The error shrinks slowly at first and faster towards the end: halfway through, three
    // quarters of it are left.
    return target->CenterPosition() + acquireTargetOffset * (1 - passed * passed);
}

void AiActorController::CheckEngageTargetWhileProne()
{
    // The line of sight is tested from 0.2 metres above his position, since lying down he sees
    // less than standing.
    engageTargetWhileProne =
        !actor->IsSeated() && !hasPath && targetDistance > 200 && HasSpottedTarget() &&
        ActorManager::CanSeeRayTest(*actor, *target, actor->Position() + Vector3(0, 0.2f, 0),
                                    target->CenterPosition());
}

void AiActorController::ThinkOfTrack()
{
    if (!HasSpottedTarget())
    {
        // Only a dead target is dropped here; one who is alive but not yet spotted is kept.
        if (target && target->dead)
            DropTarget();
        return;
    }
    targetEffectiveness = GetEffectivenessAgainst(*target);
    if (targetEffectiveness == EvaluatedWeaponEffectiveness::No)
        return DropTarget();
    // While the target is out of sight, position, velocity and distance keep their last seen
    // values. If he was near and the bot is free to move, the bot goes where the target would be
    // two seconds later: at 3 metres per second, 6 metres on.
    if (ActorManager::ActorsCanSeeEachOther(*actor, *target))
    {
        lastSeenTargetPosition = target->Position();
        lastSeenTargetVelocity = target->Velocity();
        targetDistance = Length(lastSeenTargetPosition - actor->Position());
    }
    else if (!actor->IsSeated() && !cover && !target->IsSeated() && !cachedIsFollowing &&
             !IsOnPlayerSquad() && targetDistance < 30)
        Goto(lastSeenTargetPosition + lastSeenTargetVelocity * 2);
}

void AiActorController::ThinkOfScan()
{
    if (!lookAroundDisabledAction.TrueDone() || HasSpottedTarget())
        return;
    LookDirection(LookAround());
    lookAroundDisabledAction.StartLifetime(Random::Range(0.8f, 3));
}

Vector3 AiActorController::LookAround()
{
    // The cases go from the most bound to the freest: in cover he watches its front with little
    // scatter, and a clamped turret picks directions itself.
    if (inCover && cover)
        return cover->GetTransform().GetForward() + Random::InsideUnitSphere() * 0.2f;
    const Ref<Weapon>& weapon = actor->activeWeapon;
    if (const auto* const turret = weapon ? dynamic_cast<const MountedTurret*>(&*weapon) : nullptr;
        turret && turret->IsClampedTurret())
        return turret->GetClampedTurretRandomLookDirection();
    if (squad && !isSquadLeader && Random::Value() < 0.5f)
    {
        const Ref<SpawnPoint> a = ActorManager::RandomSpawnPoint(), b = ActorManager::RandomSpawnPoint();
        const float t = Random::Range(0, 1.2f);
        const Vector3 from = a->GetTransform().GetPosition(), to = b->GetTransform().GetPosition();
        // He looks at a place on the line between two random spawn points. Squaring t favours the
        // first, as 0.5 gives a quarter of the way; values from 1 to 1.2, a sixth of them, give
        // the second point itself.
        return Normalize(from + (to - from) * Clamp01(t * t) - actor->CenterPosition()) +
               Vector3(0, Random::Range(0, 0.2f), 0);
    }
    const bool keepForward = isSquadLeader || isSprinting || Random::Value() < 0.7f;
    Vector3 look = facingDirectionVector * 0.5f;
    if (!isSprinting)
        look += Random::InsideUnitSphere();
    if (hasPath && keepForward)
        look += Normalize(Velocity()) * 1.5f;
    // The squad's influence is small while he watches his way, so that he doesn't turn his back on
    // it.
    if (squad)
        look += SquadFacingBias() * (keepForward ? 0.1f : 0.4f);
    look = Normalize(look);
    // Looking down is cut to a fifth, so his eyes seldom rest on the ground, and while sprinting
    // he looks level.
    look.y = isSprinting ? 0 : look.y * Random::Range(0.1f, 1) * (look.y < 0 ? 0.2f : 1);
    return look;
}

/// Away from the others, so that a squad looks in all directions.
Vector3 AiActorController::SquadFacingBias() const
{
    Vector3 sum;
    int others = 0;
    for (const Ref<ActorController>& member : squad->members)
        if (member->actor != actor)
        {
            sum += member->actor->Position() - actor->Position();
            ++others;
        }
    // This is the mean offset of the others turned round: comrades at 2 and 4 metres along x give
    // -3. Alone in the squad he gets a zero vector, which also avoids dividing by zero.
    return others ? sum * (-1 / static_cast<float>(others)) : Vector3();
}
