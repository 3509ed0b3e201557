/*
 * Runs the battle from the squad's arrival to its end. Update ticks the scenarios, patrols and
 * helicopter, then the attackers. An objective that gets done calls OnObjectiveCompleted, which
 * reports it or, when none is left open, starts the stealth victory or sends for the helicopter.
 * Victory and defeat are routines that raise a report and wait before they name the winning team.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"

#include <algorithm>

void SpecOpsMode::Update()
{
    // Comes first because the code below, and AllAttackersDead, dereference each entry without a
    // test.
    std::erase_if(attackerActors, [](const Ref<Actor>& actor) { return !actor; }); // scripts remove some
    if (!gameIsRunning)
        return;
    if (!CurrentBattle::IsSpectating() && !ActorManager::PlayerIsAlive())
    {
        // Cleared before the routine starts: otherwise the next Update would start a second
        // defeat, and an objective done during the wait could still lead to a victory.
        gameIsRunning = false;
        StartRoutine(Defeat());
        return;
    }
    for (const auto& scenario : activeScenarios)
        scenario->Update();
    for (const auto& patrol : activePatrols)
        patrol->Update();
    if (exfil)
        exfil->Update();
    UpdateAttackers();
    if (CurrentBattle::IsSpectating() && attackerSquad)
        LeadAttackers();
}

void SpecOpsMode::UpdateAttackers()
{
    constexpr float FLARE_INCREASE_VISIBILITY_RANGE = 100, FLARE_VISIBILITY_DISTANCE_MODIFIER = -300;
    for (const Ref<Actor>& actor : attackerActors)
    {
        const bool isLit =
            activeFlare && Length(actor->Position() - activeFlare->GetTransform().GetPosition()) <
                               FLARE_INCREASE_VISIBILITY_RANGE;
        // Written at each tick, so it falls back to 0 as soon as the actor is 100 metres away or
        // the flare is gone.
        actor->visibilityDistanceModifier = isLit ? FLARE_VISIBILITY_DISTANCE_MODIFIER : 0;
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*actor); bot && !actor->dead)
            UpdateAttacker(*bot);
    }
}

/// Who stays close to the player isn't found before him, and calms down after a fight.
void SpecOpsMode::UpdateAttacker(AiActorController& bot)
{
    constexpr float INVISIBLE_RANGE_ORDERED = 15, INVISIBLE_RANGE_FOLLOWING = 40,
                    AUTO_ATTACKER_REMOVE_ALERT_TIMEOUT = 20, loud = 1.5f;
    Actor& actor = *bot.actor;
    if (!CurrentBattle::IsSpectating())
    {
        // A follower 30 metres from the player is still ignored by the enemy, as 30 < 40; a bot
        // that doesn't follow, or is barred, is not, as its limit is 15. A recent shot or a seat
        // ends this at any distance.
        const float range = bot.squad && bot.squad->shouldFollow && !bot.IsBarred(false)
                                ? INVISIBLE_RANGE_FOLLOWING
                                : INVISIBLE_RANGE_ORDERED;
        const bool justFired =
            actor.activeWeapon && Time::now - actor.activeWeapon->lastFiredTimestamp < loud;
        actor.isIgnored = !justFired && !actor.IsSeated() &&
                          Length(actor.Position() - ActorManager::instance->player->Position()) < range;
    }
    // Refreshed as long as a target is in sight, so the 20 seconds count from the last sighting
    // and not from the alarm.
    double& lastHadTarget = lastHadTargetTimestamp[bot];
    if (bot.HasSpottedTarget())
        lastHadTarget = Time::now;
    else if (bot.IsAlert() && Time::now - lastHadTarget > AUTO_ATTACKER_REMOVE_ALERT_TIMEOUT)
        bot.SetNotAlert(false);
}

void SpecOpsMode::OnObjectiveCompleted(SpecOpsObjective& objective)
{
    if (!gameIsRunning || AllAttackersDead())
        return;
    // The objective that calls has already marked itself completed and no longer counts as open.
    // One that was never shown isn't open either, so it can't hold up the end.
    if (std::ranges::none_of(activeObjectives, [](const auto& other) { return other->IsOpen(); }))
    {
        if (StealthVictoryIsAllowed())
            StartRoutine(StealthVictory());
        else
            SpawnExfiltration();
    }
    else if (auto* const scenario = dynamic_cast<SpecOpsScenario*>(&objective))
        onReport.Raise(SpecOpsReport{
            .moment = SpecOpsMoment::ScenarioCompleted, .place = scenario->spawn, .scenario = *scenario});
    else
        onReport.Raise(SpecOpsReport{SpecOpsMoment::PatrolNeutralized});
}

// Without a helicopter this has to be true, since SpawnExfiltration would do nothing and the
// battle couldn't be won. With one, the squad must be complete, so 3 members out of 4 have to fly
// out. On a tiny map alarmed guards don't matter.
bool SpecOpsMode::StealthVictoryIsAllowed() const
{
    if (!exfil)
        return true;
    if (!attackerSquad || std::ssize(attackerSquad->members) != nAttackers)
        return false;
    const auto isAlarmed = [](const auto& guards) {
        return guards->squad && !guards->squad->members.empty() && guards->squad->isAlert;
    };
    return tinyMap || (std::ranges::none_of(activeScenarios, isAlarmed) &&
                       std::ranges::none_of(activePatrols, isAlarmed));
}

void SpecOpsMode::SpawnExfiltration()
{
    constexpr float TARGET_MIN_DISTANCE = 100, TARGET_MAX_DISTANCE = 300;
    // Later calls end here, so the helicopter is sent for just once.
    if (exfiltrationSpawned || !exfil)
        return;
    exfiltrationSpawned = true;
    const auto zones = GetHelicopterLandingZones();
    const Vector3 here = GetAttackersPosition();
    // Dereferencing the result needs at least one zone. SetDifficultyFlags allows a helicopter
    // only if it found some.
    const auto& [position, place] = *std::ranges::max_element(zones, {}, [&](const auto& zone) {
        return GetOptimizedDistanceScore(Length(ToGround(zone.first - here)), TARGET_MIN_DISTANCE,
                                         TARGET_MAX_DISTANCE);
    });
    exfil->StartExfiltration(position);
    onReport.Raise(SpecOpsReport{.moment = SpecOpsMoment::ExfiltrationStart, .place = place});
}

Routine SpecOpsMode::StealthVictory()
{
    // Update keeps running during the 12 seconds until the win and would turn the player's death
    // into a defeat, so nobody may die from here on.
    for (const Ref<Actor>& actor : attackerActors)
        actor->isInvulnerable = true;
    co_await Seconds(1);
    onReport.Raise(SpecOpsReport{SpecOpsMoment::Victory});
    co_await Seconds(11);
    Win(attackingTeam);
}

void SpecOpsMode::OnExfiltrationLiftOff()
{
    StartRoutine(ExfiltrationVictory());
}

Routine SpecOpsMode::ExfiltrationVictory()
{
    for (const Ref<ActorController>& member : attackerSquad->members)
        member->actor->isInvulnerable = true;
    onReport.Raise(SpecOpsReport{SpecOpsMoment::ExfiltrationVictory});
    co_await Seconds(4);
    Win(attackingTeam);
}

Routine SpecOpsMode::Defeat()
{
    onReport.Raise(SpecOpsReport{SpecOpsMoment::PlayerDied});
    co_await Seconds(11);
    Win(defendingTeam);
}

bool SpecOpsMode::AllAttackersDead() const
{
    // Also true for an empty list.
    return std::ranges::all_of(attackerActors, &Actor::dead);
}

void SpecOpsMode::KeepPlayerAboard()
{
    ActorManager::instance->player->controller->StayInVehicle();
}
