/*
 * Keeps a bot's alarm, the fire he is under and his flight from a grenade. Update raises the alarm
 * when he sees, hears or is shot at by somebody, and SetAlert passes it on to his squad after a
 * delay. FleeAndDiveFrom begins the flight and sets its timer, and Dive ends it when that has run
 * out.
 */
#include "ai/mind/BotNerves.h"

#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/scene/Routine.h"

void BotNerves::Start()
{
    isFleeing = false;
    takingFireAction.Stop();
}

void BotNerves::Update()
{
    if (!isAlert &&
        (bot.HasSpottedTarget() || bot.IsTakingFire() || ActorManager::ActorCanHearEnemy(*bot.actor)))
        bot.SetAlert();
}

/// He runs from a grenade until the last moment, then throws himself down.
void BotNerves::Dive()
{
    if (!isFleeing || !fleeAndDiveAction.TrueDone())
        return;
    // The flight ends even if he got out of range. Only whoever is still within it, and on his
    // feet, goes down.
    isFleeing = false;
    const Vector3 way = bot.actor->Position() - fleeFromPosition;
    if (!bot.actor->fallenOver && Length(way) < diveRange)
        bot.actor->KnockOver(Normalize(way) * 200);
}

bool AiActorController::IsAlert()
{
    return nerves->isAlert;
}

bool AiActorController::IsStrolling() const
{
    return !nerves->isAlert && nerves->takesHisTime;
}

void AiActorController::SetAlert()
{
    nerves->isAlert = true;
    nerves->takesHisTime = slowTargetDetection = false;
    // An id of 0 means that no warning is on its way, so several alarms in a row start only one.
    if (squad && !squad->isAlert && nerves->alertSquadCoroutine.id == 0)
        nerves->alertSquadCoroutine = StartRoutine(AlertSquad());
}

Routine AiActorController::AlertSquad()
{
    co_await Seconds(PARAMETERS.ALERT_SQUAD_TIME);
    // Cleared before the squad is looked at, so that a later alarm can start a new warning. He may
    // have lost his squad during the wait.
    nerves->alertSquadCoroutine = {};
    if (squad)
        squad->SetAlert(true);
}

void AiActorController::SetNotAlert(bool limitSpeed)
{
    nerves->isAlert = false;
    nerves->takesHisTime = limitSpeed;
}

bool AiActorController::IsTakingFire()
{
    // In a melee charge he ignores fire, though its timer runs on.
    return !nerves->takingFireAction.TrueDone() && !IsMeleeCharging();
}

Vector3 AiActorController::GetFireDirection() const
{
    return nerves->fireDirection;
}

void AiActorController::MarkTakingFireFrom(const Vector3& direction)
{
    nerves->fireDirection = direction;
    nerves->takingFireAction.Start();
}

void AiActorController::ReceivedDamage(bool friendlyFire, float damage, float balanceDamage,
                                       const Vector3& point, const Vector3& direction, const Vector3&)
{
    // If he hasn't spotted a target, he looks to where the hit came from, 10 metres back along its
    // direction. Otherwise a heavy hit spoils his aim for a while.
    if (!HasSpottedTarget())
        StareAt(point - direction * 10, 1);
    else if (damage > 20 || balanceDamage > 20)
        StartAcquireTargetAimPenaltyAction(0.4f);
    if (!friendlyFire)
        SetAlert();
}

bool AiActorController::IsFleeing() const
{
    return nerves->isFleeing;
}

void AiActorController::FleeAndDiveFrom(const Vector3& position, float diveTime, float range)
{
    if (actor->IsSeated())
        return;
    nerves->isFleeing = true;
    LeaveCover();
    LookDirection(actor->Position() - position);
    FleeFrom(position);
    // The random part keeps those who flee from the same grenade from diving all at once.
    nerves->fleeAndDiveAction.StartLifetime(diveTime + Random::Range(-0.3f, 0.3f));
    nerves->diveRange = range;
    nerves->fleeFromPosition = position;
}
