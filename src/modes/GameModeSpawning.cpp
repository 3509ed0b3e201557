#include "core/Actor.h"
#include "core/ActorManager.h"
#include "core/GameManager.h"
#include "modes/GameModeBase.h"
#include "modes/SpawnPoint.h"

#include <algorithm>

namespace
{
constexpr float minDeadTime = 6; // seconds
}

void GameModeBase::StartRecurringSpawnWave()
{
    const auto period = static_cast<float>(std::clamp(GameManager::GameParameters().respawnTime, 1, 120));
    InvokeRepeating("SpawnDeadActors", 2, period);
    respawnWaveAction = TimedAction(period);
}

void GameModeBase::SpawnDeadActors()
{
    SpawnDeadActorsOfTeam(0, false);
    SpawnDeadActorsOfTeam(1, false);
    respawnWaveAction.Start();
}

void GameModeBase::ForceSpawnDeadActors()
{
    SpawnDeadActorsOfTeam(0, true);
    SpawnDeadActorsOfTeam(1, true);
}

void GameModeBase::SpawnDeadActorsOfTeam(int team, bool ignoreDeadTime)
{
    ActorList waiting;
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
        if (actor->team == team && actor->IsReadyToSpawn() &&
            (ignoreDeadTime || Time::now - actor->deathTimestamp > minDeadTime))
            waiting.push_back(actor);
    SpawnActorList(std::move(waiting), team);
}

void GameModeBase::SpawnActorList(ActorList actorsToSpawn, int team)
{
    for (const Ref<Actor>& actor : actorsToSpawn)
    {
        const Ref<SpawnPoint> point = actor->aiControlled
                                          ? ActorManager::RandomFrontlineSpawnPointForTeam(team)
                                          : actor->controller->SelectedSpawnPoint();
        if (point)
            actor->SpawnAt(point->GetSpawnPosition(), {});
    }
}

float GameModeBase::TimeToPlayerRespawn()
{
    const double deadline = ActorManager::instance->player->deathTimestamp + minDeadTime;
    const int step = std::max(GameManager::GameParameters().respawnTime, 1);
    double wave = respawnWaveAction.GetEnd();
    for (int i = 0; i < 10 && wave <= deadline; ++i)
        wave += step;
    return static_cast<float>(wave - Time::now);
}
