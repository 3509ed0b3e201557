/*
 * Runs a mission by handing trigger names to the components found in the level, and puts soldiers
 * into it for the spawners. Awake collects the components, StartGame sends the first trigger, and
 * whatever reacts may send further ones through Trigger. Both spawn methods share lastLoadout,
 * which GetLoadout returns for any actor.
 */
#include "modes/missions/ScriptedMode.h"

#include "battle/ActorManager.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "modes/missions/ActorSpawner.h"
#include "soldiers/Actor.h"

#include <algorithm>

void ScriptedMode::Awake()
{
    GameModeBase::Awake();
    allowDefaultRespawn = false;
    // Collected once: Trigger reaches only the components found now.
    triggeredComponents = World::FindAll<TriggeredComponent>();
}

void ScriptedMode::StartGame()
{
    SetupOwnersDefault(false);
    StartTrigger();
}

void ScriptedMode::ActorDied(Actor& actor, const Vector3&, bool)
{
    if (actor.controller->IsPlayer())
        Trigger("player died");
}

int ScriptedMode::Trigger(const std::string& trigger)
{
    auto* const mission = dynamic_cast<ScriptedMode*>(&*instance);
    if (!mission)
        return 0;
    int reactions = 0;
    // Walks over a copy, so a reaction may change the list or send another trigger meanwhile. A
    // component counts once, however many of its entries match.
    for (const Ref<TriggeredComponent>& component : std::vector(mission->triggeredComponents))
        reactions += component && component->OnGlobalTrigger(trigger);
    return reactions;
}

/// The dead serve again before anybody new comes.
Actor& ScriptedMode::SpawnBot(const Vector3& position, const ActorSpawner& spawner)
{
    const int team = static_cast<int>(spawner.team);
    const ActorList& soldiers = ActorManager::ActorsOnTeam(team);
    const auto dead = std::ranges::find_if(soldiers, [](const Ref<Actor>& actor) {
        return actor && actor->aiControlled && actor->IsReadyToSpawn();
    });
    Actor& bot = dead == soldiers.end() ? ActorManager::instance->CreateAIActor(team) : **dead;
    // Set before spawning, so that GetLoadout already answers with this spawner's weapons if it is
    // asked on the way.
    lastLoadout = spawner.GetLoadout();
    SpawnBotActor(bot, position, {});
    bot.Carry(lastLoadout);
    return bot;
}

Actor& ScriptedMode::SpawnPlayer(const Vector3& position, const ActorSpawner& spawner)
{
    Actor& player = *Ref<Actor>(ActorManager::instance->player);
    if (!player.dead)
    {
        // A living player stays where he is and keeps his weapons, and lastLoadout stays as it
        // was.
        Log(LogKind::Error, "Trying to spawn player while being alive");
        return player;
    }
    lastLoadout = spawner.GetLoadout();
    player.SpawnAt(position, spawner.GetTransform().GetRotation());
    player.Carry(lastLoadout);
    return player;
}

void LevelMode::Describe(Class<LevelMode>& type)
{
    type.Field("gameModePrefab", &LevelMode::gameModePrefab);
}
