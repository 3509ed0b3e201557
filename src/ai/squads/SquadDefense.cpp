#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "ai/ways/CoverPoint.h"
#include "engine/math/Random.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void Squad::UpdateDefense()
{
    constexpr float extension = 10; // seconds
    const bool isSafe = order->target->IsSafe();
    if (defenseTimeoutAction.Remaining() < extension && IsPointThreatened())
        defenseTimeoutAction.StartLifetime(extension);
    if (isSafe && trackingDownPointAttacker)
        BlockSpawnCapture();
    else if (!isSafe && (trackingDownPointAttacker || !blockingDefenderPointCapture ||
                         blockSpawnCaptureAction.TrueDone()))
    {
        if (!TrackDownAttackerOfSpawn())
            BlockSpawnCapture();
    }
    else if (isSafe && blockingDefenderPointCapture)
        DefendSpawn(*order->target);
    else if (isSafe && !order->hasOverrideTargetPosition && changePlacesAction.TrueDone())
        ChangePlaces();
}

/// Whoever has nobody before his barrel looks for a better place now and then. Crews stay in their vehicle.
void Squad::ChangePlaces()
{
    changePlacesAction.StartLifetime(Random::Range(12, 24));
    if (squadVehicle)
        return;
    for (const Ref<AiActorController>& bot : aiMembers)
        if (!bot->HasSpottedTarget())
            DefendWith(*bot, *order->target);
}

/// Enemies who only pass far away don't keep anybody at home.
bool Squad::IsPointThreatened() const
{
    constexpr float threat = 50; // metres around what belongs to the point
    const SpawnPoint& point = *order->target;
    return !point.IsSafe() || std::ranges::any_of(aiMembers, [&](const Ref<AiActorController>& bot) {
        return bot->HasSpottedTarget() &&
               Distance(bot->target->Position(), point.GetTransform().GetPosition()) <
                   point.protectRange + threat;
    });
}

void Squad::DefendSpawn(SpawnPoint& spawn)
{
    blockingDefenderPointCapture = trackingDownPointAttacker = false;
    changePlacesAction.StartLifetime(Random::Range(12, 24));
    leader->actor->EmoteHalt();
    if (squadVehicle)
        return MoveToSpawnPoint(spawn);
    for (const Ref<AiActorController>& bot : aiMembers)
        DefendWith(*bot, spawn);
}

/// To a turret, or to a place from which the point can be held: another one than before, so that nobody takes
/// root. Who would only get the next stone looks around first.
void Squad::DefendWith(AiActorController& bot, SpawnPoint& spawn)
{
    constexpr float nextStone = 4; // metres
    if (bot.actor->seat && spawn.IsValidDefenseTurret(*bot.actor->seat->vehicle))
        return bot.LeaveCover();
    const Ref<Vehicle> turret = spawn.GetAvailableTurret();
    const Ref<CoverPoint> cover = spawn.GetAvailableCoverPoint();
    const bool takesRoot = bot.inCover && cover &&
                           Distance(cover->GetTransform().GetPosition(), bot.actor->Position()) < nextStone;
    bot.LeaveCover();
    bot.LeaveVehicle();
    if (turret)
        bot.GotoAndEnterVehicle(*turret);
    else if (takesRoot)
        bot.Goto(spawn.RandomPatrolPosition());
    else if (cover)
        bot.EnterCover(*cover);
    else if (!bot.FindCoverAwayFrom(spawn.GetTransform().GetPosition()) && bot.isSquadLeader)
        bot.Goto(spawn.RandomPatrolPosition()); // the others follow him
}

void Squad::BlockSpawnCapture()
{
    blockingDefenderPointCapture = true;
    trackingDownPointAttacker = false;
    blockSpawnCaptureAction.Start();
    leader->actor->EmoteRegroup();
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        if (bot->targetVehicle && bot->targetVehicle->isTurret)
            bot->LeaveVehicle();
        bot->LeaveCover();
        bot->Goto(order->target->RandomPositionInCaptureZone());
    }
}

bool Squad::TrackDownAttackerOfSpawn()
{
    const auto* const point = dynamic_cast<const CapturePoint*>(&*order->target);
    if (!point)
        return false;
    for (const Ref<Actor>& attacker : point->highPriorityTargets)
        if (attacker && attacker->team != team && !attacker->dead && attacker->IsHighlighted() &&
            attacker->IsHighPriorityTarget())
        {
            constexpr float elsewhere = 4; // metres; else everybody would leave his cover again and again
            if (!trackingDownPointAttacker || !activePathSegment ||
                Distance(activePathSegment->destination, attacker->Position()) > elsewhere)
                MoveTo(attacker->Position());
            trackingDownPointAttacker = blockingDefenderPointCapture = true;
            return true;
        }
    return false;
}

/// Whether there is anything to mend.
bool Squad::DoRepairs()
{
    constexpr float enough = 0.9f; // of its health
    for (const Ref<TurretSpawner>& spawner : order->source->turretSpawners)
        if (const Ref<Vehicle> turret = spawner->GetActiveTurret();
            turret && turret->GetHealthRatio() < enough)
        {
            for (const Ref<AiActorController>& bot : aiMembers)
                bot->Repair(*turret);
            return true;
        }
    return false;
}
