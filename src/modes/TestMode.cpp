/*
 * Gives the player's team every spawn point and brings its dead back together with him. Start
 * hands over the points, and SpawnActorList puts the whole list at the point the player has
 * chosen.
 */
#include "modes/TestMode.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
/// Whoever only watches sees blue.
int GetTeam()
{
    return CurrentBattle::IsSpectating() ? 0 : CurrentBattle::PlayerTeam();
}
} // namespace

void TestMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->InitializeAiActors(1, 0);
}

void TestMode::Start()
{
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->SetOwner(GetTeam(), false);
}

void TestMode::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    SpawnDeadActorsOfTeam(GetTeam(), true);
}

void TestMode::SpawnActorList(ActorList actorsToSpawn, int team)
{
    // The first actor not run by the AI is taken for the player.
    const auto player = std::ranges::find(actorsToSpawn, false, &Actor::aiControlled);
    // Without the player in the list nobody spawns, so fallen comrades wait until he returns too.
    if (!ActorManager::TeamHasAnySpawnPoint(team) || player == actorsToSpawn.end())
        return;
    // He may not have chosen a point yet; then the call does nothing.
    const Ref<SpawnPoint> point = (*player)->controller->SelectedSpawnPoint();
    if (!point)
        return;
    std::iter_swap(player, actorsToSpawn.begin()); // he leads
    for (const Ref<Actor>& actor : actorsToSpawn)
    {
        actor->SpawnAt(point->GetSpawnPosition(), {});
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*actor))
            (*player)->controller->GetSquad()->AddMember(*bot);
    }
}
