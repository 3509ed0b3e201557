/*
 * Governs whom a bot notices, keeps as a target and lets go. ThinkOfTarget chooses or keeps
 * somebody, ThinkOfTrack rates him and remembers where he was last seen, and Update makes slow
 * detection and the focus ranges grow with time. The controller's methods at the end answer
 * whether a single actor can be seen, and turn him towards whoever damaged his vehicle.
 * keepTargetAction ties it together: while it runs, a target worth keeping isn't exchanged.
 */
#include "ai/mind/BotSight.h"

#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Routine.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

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
    // With a density of 0.005 at 100 metres the depth is 0.5, clear is 0.78 and its square 0.61.
    // Being highlighted doubles that, so the result can exceed 1.
    const float depth = settings.fogDensity * distance, clear = std::exp(-depth * depth);
    return clear * clear * (isHighlighted ? 2 : 1) * AiActorController::PARAMETERS.VISIBILITY_MULTIPLIER;
}
} // namespace

void BotSight::Start()
{
    for (FocusDistance& distance : focus)
        distance.range = 20;
}

void BotSight::Update()
{
    if (bot.slowTargetDetection)
        UpdateSlowDetection();
    if (!bot.HasSpottedTarget())
        UpdateFocus();
}

void BotSight::UpdateSlowDetection()
{
    const Ref<Actor>& target = bot.target;
    float rate = slowDetectionRate;
    // Nearness goes before lying down: somebody prone within 25 metres is still noticed three
    // times as fast.
    if (bot.HasTarget() && bot.targetDistance < 25)
        rate *= 3;
    else if (target && target->stance == Stance::Prone)
        rate *= 0.5f;
    // Without a target the progress sinks back at the same rate. At a rate of 0.5 it takes 2
    // seconds to fill, or 0.7 close by.
    bot.targetDetectionProgress =
        MoveTowards(bot.targetDetectionProgress, target ? 1 : 0, rate * Time::delta);
    if (bot.targetDetectionProgress < 1)
        return;
    bot.slowTargetDetection = false;
    bot.StartAcquireTargetAimPenaltyAction(1);
}

/// The longer he sees nobody, the farther he looks.
void BotSight::UpdateFocus()
{
    const AiParameters& parameters = AiActorController::PARAMETERS;
    // In the order of focus, which GetFocusRange indexes by FocusType. A new type needs its gain
    // here, or the loop reads past the end.
    const float gains[] = {parameters.FOCUS_DISTANCE_GAIN_INFANTRY, parameters.FOCUS_DISTANCE_GAIN_VEHICLES,
                           parameters.FOCUS_DISTANCE_GAIN_HUGE_VEHICLES};
    for (std::size_t i = 0; i < focus.size(); ++i)
        focus[i].range = std::min(focus[i].range + gains[i] * Time::delta, focus[i].max);
}

void BotSight::ThinkOfTarget()
{
    const Ref<Actor>& target = bot.target;
    // The null check has to come first, since IsWorthKeeping reads the target.
    if (!target || !IsWorthKeeping() || keepTargetAction.TrueDone())
    {
        // With nobody better around, the old target stays for the moment that HasJustSeenTarget
        // grants.
        if (const Ref<Actor> next = ActorManager::GetNextTargetOfActor(*bot.actor))
            bot.SetTarget(next);
        else if (target && !HasJustSeenTarget())
            bot.DropTarget();
    }
    else if (ActorManager::ActorsCanSeeEachOther(*bot.actor, *target) &&
             bot.Evaluate(bot.actor->activeWeapon, *target) != EvaluatedWeaponEffectiveness::No)
        keepTargetAction.Start();
    // The ranges follow the target, so when he's gone the search goes on from that distance and
    // not from the start.
    if (bot.HasSpottedTarget())
        for (FocusDistance& distance : focus)
            distance.range = distance.offset + bot.targetDistance;
}

/// Gunners and pilots stay with what their guns are made for and can reach, and whoever holds a launcher
/// until he has fired: he takes aim for so long that he'd never do so at somebody else each second.
bool BotSight::IsWorthKeeping() const
{
    using enum EvaluatedWeaponEffectiveness;
    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    // Comes before the priority check: a gunner lets go even of an important target that his gun
    // can't be turned to.
    if (weapon && bot.actor->IsPassenger() && !weapon->CanAimAt(bot.target->Position()))
        return false;
    if (bot.target->IsHighPriorityTarget())
        return true;
    // On foot, a weapon that endangers teammates counts as the launcher. Once it's empty or the
    // target is out of sight, he may choose again.
    if (!bot.actor->seat)
        return weapon && weapon->teammateDangerRange > 0 && !weapon->IsEmpty() &&
               ActorManager::ActorsCanSeeEachOther(*bot.actor, *bot.target);
    const Vehicle& vehicle = GetVehicle();
    // Aircraft also keep a target that is merely too far for now, as they can close in; turrets
    // can't. In other vehicles only high priority holds a target.
    return (vehicle.isTurret && bot.targetEffectiveness == Preferred) ||
           (vehicle.IsAircraft() &&
            (bot.targetEffectiveness == Preferred || bot.targetEffectiveness == PreferredRangePenalty));
}

/// Who walks past a tree isn't gone, and nobody puts his weapon away for that. Guards who haven't made him
/// out yet lose him.
bool BotSight::HasJustSeenTarget() const
{
    constexpr double moment = 1.5; // seconds
    return bot.HasSpottedTarget() && Time::now - lastSeenAt < moment;
}

float BotSight::MeetTarget()
{
    lastSeenAt = Time::now;
    // Compared before lastTarget is overwritten, or each target would seem to be the last one.
    const bool wasLast = lastTarget == bot.target,
               isNearLast = Length(bot.target->Position() - lastSeenPosition) < 20;
    lastTarget = bot.target;
    if (IsWorthKeeping())
        keepTargetAction.Start();
    // The more familiar the target, the smaller the factor: 0.1 for the same one near where he was
    // last seen, 0.8 for the same one elsewhere, 0.3 for another near that place, and 1 for a
    // wholly new one.
    return wasLast ? (isNearLast ? 0.1f : 0.8f) : isNearLast ? 0.3f : 1;
}

void BotSight::ThinkOfTrack()
{
    const Ref<Actor>& target = bot.target;
    const Actor& actor = *bot.actor;
    if (!bot.HasSpottedTarget())
    {
        // Without a spotted target nothing below applies, but a dead one still has to be cleared
        // away.
        if (target && target->dead)
            bot.DropTarget();
        return;
    }
    bot.targetEffectiveness = bot.GetEffectivenessAgainst(*target);
    if (bot.targetEffectiveness == EvaluatedWeaponEffectiveness::No)
        return bot.DropTarget();
    if (ActorManager::ActorsCanSeeEachOther(actor, *target))
    {
        // Refreshed only while they see each other, so the distance and place used below are those
        // of the last sight.
        lastSeenAt = Time::now;
        lastSeenPosition = target->Position();
        lastSeenVelocity = target->Velocity();
        bot.targetDistance = Length(lastSeenPosition - actor.Position());
    }
    else if (!actor.IsSeated() && !bot.cover && !target->IsSeated() && !bot.cachedIsFollowing &&
             !bot.IsOnPlayerSquad() && bot.targetDistance < 30)
        bot.Goto(lastSeenPosition + lastSeenVelocity * 2);
}

bool AiActorController::CanSeeActorFOV(Actor& other)
{
    return modifier.ignoreFovCheck || other.IsHighlighted() || IsInFOV(other.Position());
}

bool AiActorController::IsInFOV(const Vector3& position)
{
    // About 49 degrees to either side of where he faces.
    return Dot(Normalize(position - actor->Position()), FacingDirection()) > 0.65f;
}

bool AiActorController::CanSeeActorFog(Actor& other, float modifiedDistance)
{
    // Whoever he has already made out needs no luck, or he'd lose him at random in the fog.
    if (target && &*target == &other && !slowTargetDetection)
        return true;
    if (!other.IsHighlighted() && modifier.maxDetectionDistance < modifiedDistance)
        return false;
    const TargetType type = other.GetTargetType();
    const bool flies = type == TargetType::Air || type == TargetType::AirFastMover;
    // Aircraft stand out against the sky: one at 400 metres is as easy to see as somebody on the
    // ground at 200.
    float chance = GetClearness(modifiedDistance * (flies ? 0.5f : 1), other.IsHighlighted());
    if (other.seat)
        chance *= other.seat->vehicle->spotChanceMultiplier;
    return Random::Value() < chance;
}

float AiActorController::GetFocusRange(FocusType type) const
{
    return sight->focus[static_cast<int>(type)].range;
}

bool AiActorController::OnlyAllowPreferredOrHighPriorityTargets() const
{
    return !sight->onlyPreferredOrHighPriorityTargetAction.TrueDone();
}

bool AiActorController::HasTarget() const
{
    return target && !target->dead;
}

void AiActorController::ActivateSlowTargetDetection(float rate)
{
    sight->slowDetectionRate = rate;
    slowTargetDetection = true;
    // Starts from nothing, so progress made on an earlier target doesn't help against this one.
    targetDetectionProgress = 0;
}

void AiActorController::OnVehicleWasDamaged(Ref<Actor> source, float damage)
{
    constexpr float VEHICLE_DAMAGE_FACE_SOURCE_THRESHOLD = 400;
    const bool isBusy = HasTarget() && (targetEffectiveness == EvaluatedWeaponEffectiveness::Preferred ||
                                        target->IsHighPriorityTarget());
    // Needs a heavy hit by an enemy he can do something about, and nothing better to shoot at.
    if (source && damage > VEHICLE_DAMAGE_FACE_SOURCE_THRESHOLD && source->team != actor->team && !isBusy &&
        HasEffectiveWeaponAgainst(*source))
        StartRoutine(FaceDamageSource(source));
}

// The source is taken by value because the routine outlives the call that started it.
Routine AiActorController::FaceDamageSource(Ref<Actor> source)
{
    co_await Seconds(PARAMETERS.REACTION_TIME);
    // Asked after the wait, in which the source may have vanished or he may have found a target to
    // stay with.
    if (!source || (HasTarget() && !sight->keepTargetAction.TrueDone()))
        co_return;
    DropTarget();
    // He looks somewhere within 5 metres of the source, not exactly at it, and still has to spot
    // him by himself.
    StareAt(source->CenterPosition() + Random::InsideUnitSphere() * 5, 2);
    sight->onlyPreferredOrHighPriorityTargetAction.Start();
}
