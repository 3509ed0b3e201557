/*
 * Runs the battle's work for each frame and spreads the costly parts over several frames. Update
 * calls the steps in a fixed order while a battle is on. Capture points, vehicles, squads and
 * smoke targets are taken in turn, with the place to go on from kept in next, so what is read in
 * between may be some frames old. Triggers, footsteps and damage zones are gone through completely
 * whenever their step runs. Soldiers, their data and their controllers are matched by actorIndex.
 */
#include "ai/bots/AiActorController.h"
#include "ai/bots/BotLabels.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadCluster.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/InteractionTables.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "places/CapturePoint.h"
#include "places/DamageZone.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

void ActorManager::Update()
{
    if (!CurrentBattle::IsIngame())
        return;
    TickBots();
    UpdateCapturePoint();
    UpdateTriggers();
    UpdateVehicles();
    interactions->Update();
    UpdateSquads();
    if (!CurrentBattle::IsSpectating())
        ChooseFootsteps();
    UpdateSmokeTargets();
    ApplyDamageZones();
    if (const Ref<Camera> camera = debug ? CurrentBattle::GetMainCamera() : Ref<Camera>())
        ShowBotLabels(*camera);
}

void ActorManager::TickBots()
{
    if (Time::scale == 0)
        return;
    // The index is an actorIndex, which fits both lists. The answer tells Take whether the bot had
    // a turn: the player's empty entry and the dead give false.
    botTurns.Take(static_cast<int>(aiActorControllers.size()), Time::smoothDelta, [this](int index) {
        const Ref<AiActorController> bot = aiActorControllers[index];
        const bool canThink = bot && !actorData[index].dead;
        if (canThink)
            bot->TickAiCoroutines();
        return canThink;
    });
}

bool ActorManager::AITickIsThrottled()
{
    return instance->botTurns.done == BotTurns::MAX_AI_TICKS_PER_FRAME;
}

std::string ActorManager::GetAITickStatusString()
{
    const BotTurns& turns = instance->botTurns;
    return fmt::format("AI Ticks Per Frame: {}/{}, Actor Count: {}, Frame Ratio: {:.1f}%", turns.done,
                       turns.most, instance->aiActorControllers.size(), turns.share * 100);
}

/// One a frame, in turn.
void ActorManager::UpdateCapturePoint()
{
    // Skips plain spawn points and inactive ones within the same frame. Once the end is reached, a
    // frame passes without counting: three active capture points take four frames a round.
    while (next.capturePoint < spawnPoints.size())
    {
        SpawnPoint& point = *spawnPoints[next.capturePoint++];
        if (point.IsA(classOf<CapturePoint>) && point.GetGameObject().IsActive())
        {
            CountSoldiers(static_cast<CapturePoint&>(point));
            return;
        }
    }
    next.capturePoint = 0;
}

void ActorManager::CountSoldiers(CapturePoint& point)
{
    std::array<int, 2> counts{};
    std::vector<int> attackers;
    for (std::size_t i = 0; i < actorData.size(); ++i)
    {
        ActorData& soldier = actorData[i];
        if (!soldier.canCaptureFlag || !point.IsInCaptureZone(soldier.position))
            continue;
        soldier.SetCurrentPoint(point);
        ++counts[soldier.team == 0 ? 0 : 1];
        // A neutral point is attacked by its pendingOwner's team, an owned one by whoever isn't of
        // the owner's team. With owner 1 and three soldiers of team 0 against two of team 1,
        // counts is {3, 2} and attackers holds the three.
        const bool attacks =
            point.owner < 0 ? soldier.team == point.pendingOwner : soldier.team != point.owner;
        if (attacks)
            attackers.push_back(static_cast<int>(i));
    }
    point.UpdateOwner(attackers, counts[0], counts[1]);
}

void ActorManager::UpdateTriggers()
{
    if (Time::scale == 0)
        return;
    const std::size_t tracked =
        std::min<std::size_t>(actors.size(), TriggerVolumeActorState::TOTAL_ACTORS_SUPPORTED);
    for (std::size_t trigger = 0; trigger < activeTriggers.size(); ++trigger)
    {
        if (!activeTriggers[trigger].actorQueryActive)
            continue;
        TriggerVolumeActorState& state = triggerStates[trigger];
        state.ClearTeamCounters();
        for (std::size_t i = 0; i < tracked; ++i)
        {
            const ActorData& soldier = actorData[i];
            // A soldier who died or was removed counts as outside, so he leaves the volume he was
            // in.
            const bool isInside = actors[i] && !actors[i]->dead &&
                                  activeTriggers[trigger].PointIsInVolume(actors[i]->Position());
            if (state.UpdateActorFlag(static_cast<int>(i), isInside, soldier.team == 0) &&
                static_cast<int>(i) == playerActorIndex)
                Log(isInside ? "Player entered volume" : "Player exited volume");
        }
    }
}

/// Ten a frame, in turn.
void ActorManager::UpdateVehicles()
{
    constexpr std::size_t MAX_INTERACTION_VEHICLE_UPDATES_PER_FRAME = 10;
    if (vehicles.empty())
        return;
    const Ref<Camera> camera = CurrentBattle::GetMainCamera();
    if (!camera)
        return; // nobody is watching
    const Vector3 eye = camera->GetTransform().GetPosition();
    // With 23 vehicles the frames take 0 to 9, 10 to 19 and 20 to 22, then it starts over. If the
    // list has shrunk below next.vehicle, the loop does nothing and the turn goes back to 0.
    const std::size_t end =
        std::min(next.vehicle + MAX_INTERACTION_VEHICLE_UPDATES_PER_FRAME, vehicles.size());
    for (; next.vehicle < end; ++next.vehicle)
    {
        Vehicle& vehicle = *vehicles[next.vehicle];
        const Vector3 point = vehicle.GetLockPoint().GetPosition();
        vehicle.playerDistance = Distance(point, eye);
        // Looks from a little above the lock point, and only scenery hides the camera. The result
        // stands until the vehicle's next turn.
        vehicle.canSeePlayer = !vehicle.lineToPlayer.IsBlocked(point + Vector3::up, eye, Layer::Scenery);
    }
    if (next.vehicle >= vehicles.size())
        next.vehicle = 0;
}

/// One of each team a frame, in turn.
void ActorManager::UpdateSquads()
{
    for (const int team : {0, 1})
    {
        const std::vector<Ref<Squad>>& squads = squadsOnTeam[team];
        if (squads.empty())
            continue;
        std::size_t& turn = next.squad[team];
        if (turn >= squads.size())
            turn = 0;
        Squad& squad = *squads[turn++];
        if (squad.CanLeadCluster())
        {
            if (!squad.hostCluster)
                squad.CreateHostCluster();
            squad.hostCluster->Update();
        }
        else if (squad.hostCluster)
            squad.hostCluster->Destroy();
    }
}

/// Only the nearest few are worth hearing.
void ActorManager::ChooseFootsteps()
{
    constexpr std::size_t MAX_AI_ACTORS_PLAYING_FOOTSTEPS = 8;
    std::vector<std::pair<float, Actor*>> walking;
    for (const Ref<Actor>& actor : actors)
        if (actor)
        {
            // Everybody is silenced first, so that those who were near a frame ago fall silent
            // unless chosen again.
            actor->muteFootsteps = true;
            if (!actor->dead && actor->moving && actor->aiControlled && !actor->IsSeated())
                walking.emplace_back(ActorDistanceToPlayer(*actor), &*actor);
        }
    const auto end = walking.begin() +
                     static_cast<std::ptrdiff_t>(std::min(MAX_AI_ACTORS_PLAYING_FOOTSTEPS, walking.size()));
    // Only the first eight need sorting. The actorIndex decides between equal distances, so the
    // choice at the eighth place doesn't flicker.
    std::ranges::partial_sort(
        walking, end, {}, [](const auto& entry) { return std::pair(entry.first, entry.second->actorIndex); });
    for (auto entry = walking.begin(); entry != end; ++entry)
        entry->second->muteFootsteps = false;
}

/// One of each team a frame, in turn.
void ActorManager::UpdateSmokeTargets()
{
    for (const int team : {0, 1})
        if (std::vector<SmokeTarget>& targets = smokeTargets[team]; !targets.empty())
        {
            std::size_t& turn = next.smokeTarget[team];
            // Brings the turn back into range after the last target was passed or erased. The list
            // isn't empty here, so there is no division by zero.
            turn %= targets.size();
            if (targets[turn].IsExpired())
                targets.erase(targets.begin() + static_cast<std::ptrdiff_t>(turn)); // the next one comes up
            else
                ++turn;
        }
}

void ActorManager::ApplyDamageZones()
{
    for (const Ref<DamageZone>& zone : std::vector(damageZones)) // whoever listens may end one
        EachActor([&](Fighter& actor) {
            // Asked again for each soldier, because damage to the one before may have ended the
            // zone.
            if (!zone || !zone->IsActiveAndEnabled())
                return;
            // In its own space the zone is a cube with sides of 1 around the origin. If it is
            // scaled to 10 m, a soldier 4 m from the middle along one axis comes out at 0.4 and is
            // inside, one at 6 m comes out at 0.6 and is not.
            const Vector3 inside = Abs(zone->GetTransform().InverseTransformPoint(actor.CenterPosition()));
            if (!actor.dead && inside.x < 0.5f && inside.y < 0.5f && inside.z < 0.5f)
                actor.Damage({}, {.healthDamage = zone->damagePerSecond * Time::delta,
                                  .balanceDamage = zone->balanceDamagePerSecond * Time::delta,
                                  .isPiercing = true,
                                  .point = actor.CenterPosition(),
                                  .direction = Vector3::up,
                                  .impactForce = {}});
        });
}
