/*
 * Keeps the lists of everything that takes part in the level and answers simple questions about
 * them. An actor's index is his place in actors, aiActorControllers and actorData alike, so these
 * three grow together, and an actor who leaves has his place emptied instead of removed. Vehicles,
 * squads and damage zones have no such index and are simply erased. The functions work on the
 * shared instance, so ActorManager::Awake has to come first.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/InteractionTables.h"
#include "core/CalderscriptEvents.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "places/DamageZone.h"
#include "places/SpawnPoint.h"
#include "places/SpeedLimitZone.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void ActorManager::Register(Actor& actor)
{
    ActorManager& manager = *instance;
    // The size before the actor is added is his index: the third actor gets 2.
    actor.actorIndex = static_cast<int>(manager.actors.size());
    manager.actors.emplace_back(actor);
    // Stored even if the actor has no such component, because leaving out the entry would shift
    // the index of everybody after him.
    manager.aiActorControllers.push_back(actor.FindComponent<AiActorController>());
    manager.actorData.emplace_back();
    // Whoever isn't controlled by the AI is taken for the player; a later one replaces an earlier
    // one.
    if (!actor.aiControlled)
    {
        manager.player = actor;
        manager.playerActorIndex = actor.actorIndex;
    }
    if (actor.team == 0 || actor.team == 1)
    {
        ActorList& team = manager.actorsOnTeam[actor.team];
        actor.teamActorIndex = static_cast<int>(team.size());
        team.emplace_back(actor);
    }
    manager.interactions->Grow();
    // Comes last, so that listeners find the actor in the lists with his indices set.
    gameEvents.onActorCreated.Invoke(actor);
}

/// His places in the lists stay his, though nobody is there any more.
void ActorManager::Drop(Actor& actor)
{
    const auto index = static_cast<std::size_t>(actor.actorIndex);
    // A negative index becomes a huge one in the cast and fails the first test. The second test
    // catches an index from an earlier level, where another actor may now have the same place.
    if (index >= instance->actors.size() || instance->actors[index] != Ref<Actor>(actor))
        return; // he belonged to another level, or to none
    if (const Ref<Squad> squad = actor.controller->GetSquad())
        squad->DropMember(*actor.controller);
    SetDead(actor);
    instance->actors[index] = {};
    instance->aiActorControllers[index] = {};
    // The data stays in its place, so its flags have to tell whoever reads it by index that nobody
    // there lives or captures.
    instance->actorData[index].dead = true;
    instance->actorData[index].canCaptureFlag = false;
}

void ActorManager::SetAlive(Actor& actor)
{
    ActorList& alive = instance->aliveActors.at(actor.team);
    // The search keeps an actor from being listed twice when he is set alive again.
    if (std::ranges::find(alive, Ref<Actor>(actor)) == alive.end())
        alive.emplace_back(actor);
}

void ActorManager::SetDead(Actor& actor)
{
    // Does nothing if he isn't listed, so Drop can call it for somebody already dead. It looks in
    // the list of his present team, so he must still be in the team in which he was set alive.
    std::erase(instance->aliveActors.at(actor.team), Ref<Actor>(actor));
}

void ActorManager::OnSetTeam(Actor& actor)
{
    // Renews the skin only; the team lists aren't touched here. Actors outside teams 0 and 1 have
    // no team skin.
    if (actor.team == 0 || actor.team == 1)
        ApplyGlobalTeamSkin(actor);
}

void ActorManager::RegisterVehicle(Vehicle& vehicle)
{
    instance->vehicles.emplace_back(vehicle);
    // Listeners hear of the vehicle before its closest spawn point is known.
    battleNews.onNewVehicle.Raise(Ref<Vehicle>(vehicle));
    vehicle.closestSpawnPoint = ClosestSpawnPoint(vehicle.GetTransform().GetPosition());
    // The vehicle is filed under the point nearest to it now. The point is remembered in the
    // vehicle, so SetVehicleTaken finds the right list even after it has driven elsewhere.
    if (vehicle.closestSpawnPoint)
        instance->availableVehiclesBySpawnPoint[vehicle.closestSpawnPoint].emplace_back(vehicle);
    else
        Log(LogKind::Error, "Vehicle closest spawn point is null");
}

void ActorManager::SetVehicleTaken(Vehicle& vehicle)
{
    if (vehicle.closestSpawnPoint)
        std::erase(instance->availableVehiclesBySpawnPoint[vehicle.closestSpawnPoint], Ref<Vehicle>(vehicle));
}

void ActorManager::DropVehicle(Vehicle& vehicle)
{
    std::erase(instance->vehicles, Ref<Vehicle>(vehicle));
    // Also takes it off its spawn point's list; if somebody had already taken it, nothing is left
    // to erase there.
    SetVehicleTaken(vehicle);
}

void ActorManager::RegisterSquad(Squad& squad)
{
    instance->squadsOnTeam.at(squad.team).emplace_back(squad);
}

void ActorManager::RemoveSquad(Squad& squad)
{
    std::erase(instance->squadsOnTeam.at(squad.team), Ref<Squad>(squad));
}

void ActorManager::RegisterLadder(Ladder& ladder)
{
    // A ladder may turn up when there is no manager, and is then left out.
    if (instance)
        instance->ladders.emplace_back(ladder);
}

void ActorManager::RegisterDamageZone(DamageZone& zone)
{
    instance->damageZones.emplace_back(zone);
}

void ActorManager::DropDamageZone(DamageZone& zone)
{
    std::erase(instance->damageZones, Ref<DamageZone>(zone));
}

void ActorManager::RegisterSpeedLimitZone(SpeedLimitZone& zone)
{
    instance->speedLimitZones.emplace_back(zone);
}

int ActorManager::RegisterTrigger(const TriggerVolumeRuntimeData& volume)
{
    instance->activeTriggers.push_back(volume);
    // Each trigger has its state at the same index, so both lists must grow together. The first
    // trigger gets 0.
    instance->triggerStates.emplace_back();
    return static_cast<int>(instance->activeTriggers.size()) - 1;
}

namespace
{
template <class Condition>
ActorList Choose(const Condition& condition)
{
    // Every call builds a new list, so callers can go through it while actors register or die.
    ActorList chosen;
    ActorManager::instance->EachActor([&](Fighter& actor) {
        if (condition(actor))
            chosen.emplace_back(actor);
    });
    return chosen;
}
} // namespace

bool ActorManager::PlayerIsAlive()
{
    // Also false while no player has registered.
    return instance->player && !instance->player->dead;
}

Ref<AiActorController> ActorManager::FindBot(const Fighter& actor)
{
    // Relies on the index that Register gave out, and throws if it lies outside the list.
    return instance->aiActorControllers.at(actor.actorIndex);
}

ActorList ActorManager::AliveActors()
{
    // Goes by each actor's own dead flag, not by the aliveActors lists.
    return Choose([](const Fighter& actor) { return !actor.dead; });
}

ActorList ActorManager::AliveActorsInRange(const Vector3& point, float range)
{
    // The limit itself is outside: with a range of 10, an actor at exactly 10 is left out.
    return Choose(
        [&](const Fighter& actor) { return !actor.dead && Distance(actor.Position(), point) < range; });
}

ActorList ActorManager::ActorsInRange(const Vector3& point, float range)
{
    return Choose([&](const Fighter& actor) { return Distance(actor.Position(), point) < range; });
}

Ref<Ladder> ActorManager::GetLadderWithNode(const NavNode& node)
{
    // Either end of the ladder will do. The first match wins, and the result is empty if there is
    // none.
    for (const Ref<Ladder>& ladder : instance->ladders)
        if (ladder->bottomNode == node || ladder->topNode == node)
            return ladder;
    return {};
}
