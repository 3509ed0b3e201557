/*
 * Runs the guards at one place from their arrival to their end. They begin on a patrol order and
 * may not ask for another; Update watches for the first alarm, turns the order into a defence,
 * lets them fire a flare and, some time after the objective is completed, sends them roaming. The
 * squad's order doubles as the record of whether they have been alarmed.
 */
#include "modes/specops/SpecOpsScenario.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <algorithm>

// Has to come before the first Update, which would take a missing squad for a dead one and report
// the place clear.
void SpecOpsScenario::Initialize(SpawnPoint& place)
{
    constexpr std::array guards{3, 4, 6}; // by difficulty
    constexpr int ACTOR_COUNT_ADDITIONAL = 2;
    spawn = place;
    // RangeInt leaves out its upper bound, as TakeRandom relies on, so at most one guard is added:
    // 4 or 5 at difficulty 1.
    SpawnActors(guards.at(AiActorController::difficulty) + Random::RangeInt(0, ACTOR_COUNT_ADDITIONAL));

    Squad::Members members;
    for (const Ref<Actor>& actor : actors)
        members.push_back(actor->controller);
    squad = *new Squad(members, spawn, *new Order(OrderType::PatrolBase, spawn, spawn, true), {}, 0);
    squad->allowRequestNewOrders = false;
    squad->SetNotAlert(true, true);
}

void SpecOpsScenario::SpawnActors(int count)
{
    const bool isNight = CurrentBattle::GameParameters().nightMode;
    for (int i = 0; i < count; ++i)
    {
        Actor& actor = ActorManager::instance->CreateAIActor(specOps->defendingTeam);
        actors.emplace_back(actor);
        actor.SpawnAt(spawn->RandomSpawnPointPosition(), {});
        AiActorController& bot = *ActorManager::FindBot(actor);
        bot.modifier.maxDetectionDistance =
            isNight ? SpecOpsMode::DETECTION_DISTANCE_NIGHT : SpecOpsMode::DETECTION_DISTANCE_DAY;
        bot.ActivateSlowTargetDetection(isNight ? SpecOpsMode::DETECTION_RATE_NIGHT
                                                : SpecOpsMode::DETECTION_RATE_DAY);
    }
}

Vector3 SpecOpsScenario::SpawnPointObjectivePosition() const
{
    return spawn->GetTransform().GetPosition() + Vector3{0, 10, 0};
}

bool SpecOpsScenario::CompleteObjective()
{
    if (!SpecOpsObjective::CompleteObjective())
        return false;
    allowRoamDelayAction.Start();
    return true;
}

void SpecOpsScenario::Update()
{
    SpecOpsObjective::Update();
    // An alarm that DetectionTest raises further down is acted on here, in the next Update.
    if (squad && squad->isAlert && !HasBeenDetected())
        DetectAttackers();
    if (!squad || squad->members.empty())
    {
        // The flag lets the report go out once, although Update keeps coming here.
        if (!allDefendersAreDead)
        {
            allDefendersAreDead = true;
            OnAllDefendersDead();
        }
        return;
    }
    if (!squad->isAlert)
    {
        // Restarted on each Update at ease, so the wait before a flare runs from the alarm.
        prepareFireFlareAction.Start();
        if (DetectionTest())
            squad->SetAlert(true);
    }
    else if (prepareFireFlareAction.TrueDone() && !specOps->FlareIsOnCooldown() &&
             squad->AnyMemberHasSpottedTarget())
        FireFlare();
    if (!squad->allowRequestNewOrders && isCompleted && allowRoamDelayAction.TrueDone())
        StartRoaming();
}

/// Whoever has his hands free and nothing but the sky above him.
void SpecOpsScenario::FireFlare()
{
    // The first who qualifies fires and ends the search; if nobody does, a later Update may try
    // again.
    for (const Ref<AiActorController>& bot : squad->aiMembers)
        if (!bot->HasSpottedTarget() && !Physics::Raycast({bot->actor->CenterPosition(), Vector3::up},
                                                          Physics::endless, Layers::walkable))
        {
            specOps->FireFlare(*bot->actor, spawn);
            return;
        }
}

/// Nothing is left to be guarded, so they go and look for whoever did it.
void SpecOpsScenario::StartRoaming()
{
    // Update tests this flag before it calls here, so setting it keeps the roaming from being
    // started again.
    squad->allowRequestNewOrders = true;
    MakeAlert();
    for (const Ref<AiActorController>& bot : squad->aiMembers)
        bot->modifier.canSprint = false;
    squad->RequestNewOrder();
    specOps->OnEnemiesStartRoaming(*this);
}

void SpecOpsScenario::MakeAlert()
{
    for (const Ref<AiActorController>& bot : squad->aiMembers)
    {
        // Lifts the limits that SpawnActors set for day or night.
        bot->modifier.maxDetectionDistance = SpecOpsMode::ALERT_DETECTION_DISTANCE;
        bot->DeactivateSlowTargetDetection();
    }
    squad->SetAlert(true);
}

void SpecOpsScenario::DetectAttackers()
{
    // Replaces the patrol order, which is what HasBeenDetected looks at; that keeps Update from
    // coming here again.
    squad->AssignOrder(*new Order(OrderType::Defend, spawn, spawn, true));
    for (const Ref<AiActorController>& bot : squad->aiMembers)
        bot->modifier.canSprint = true;
    MakeAlert();
}

/// They stand at ease only as long as they patrol.
bool SpecOpsScenario::HasBeenDetected() const
{
    return !squad->order || squad->order->type != OrderType::PatrolBase;
}

void SpecOpsScenario::OnAllDefendersDead()
{
    specOps->onReport.Raise(SpecOpsReport{.moment = SpecOpsMoment::AreaClear, .place = spawn});
}
