/*
 * Decides when a team gets a wave, where it lands and how its soldiers appear. NeedsReinforcements
 * gives the go, the coroutine picks an airfield, sends the aircraft and waits, and Drop then
 * revives the dead in the air and forms them into squads. Two values per team tie these together:
 * spawningReinforcements holds back a second wave while one is under way, and
 * reinforcementWavesRemaining runs down with each arrival.
 */
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/AirdropAnimation.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Instantiate.h"
#include "localisation/Texts.h"
#include "modes/SkirmishMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
constexpr float AIRDROP_SPAWN_ACTOR_SPAWN_RANGE = 40, AIRDROP_SPAWN_ACTOR_SPAWN_HEIGHT = 100; // metres

Vector3 GetFlightDirection(int team)
{
    return {team == 0 ? 1.0f : -1.0f, 0, 0};
}
} // namespace

/// Most of them are dead, and they don't do better than the enemy.
bool SkirmishMode::NeedsReinforcements(int team) const
{
    if (spawningReinforcements.at(team) || reinforcementWavesRemaining.at(team) == 0)
        return false;
    const auto alive = static_cast<float>(ActorManager::AliveActorsOnTeam(team).size()),
               enemies = static_cast<float>(ActorManager::AliveActorsOnTeam(1 - team).size());
    // Of 40 soldiers at most 16 may be alive.
    if (static_cast<float>(ActorManager::ActorsOnTeam(team).size()) / 2.5f < alive)
        return false;
    // One reason is enough: the enemy has no waves left, he has more soldiers alive, or the team's
    // share of the bar is under a quarter while it isn't leading.
    return reinforcementWavesRemaining.at(1 - team) == 0 || alive < enemies ||
           (GetNormalizedDominationForTeam(team) < 0.25f && dominatingTeam != team);
}

/// Where aircraft can land, best with many ways on foot from there to what the enemy holds.
Ref<SpawnPoint> SkirmishMode::FindAirfield(int team)
{
    Ref<SpawnPoint> best;
    int bestScore = -1;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        if (!point->vehicleFilter.air && !point->vehicleFilter.airFastmover)
            continue;
        const auto foreign = static_cast<int>(std::ranges::count_if(
            point->outgoingNeighbors, [team](const Ref<SpawnPoint>& other) { return other->owner != team; }));
        // A place of one's own with 3 land connections and 2 foreign neighbours scores 5, a
        // foreign one with 4 foreign neighbours only 4. Neutral neighbours count as foreign.
        const int score = (point->owner == team ? point->nLandConnections : 0) + foreign;
        if (score > bestScore)
        {
            best = point;
            bestScore = score;
        }
    }
    return best;
}

Routine SkirmishMode::SpawnReinforcementsCoroutine(int team)
{
    if (spawningReinforcements.at(team))
        co_return;
    const Ref<SpawnPoint> airfield = FindAirfield(team);
    // Leaving before the flag is set costs no wave, so a later death can try again.
    if (!airfield)
        co_return;
    spawningReinforcements.at(team) = true;
    const Vector3 direction = GetFlightDirection(team);
    airdrops.at(team) = Instantiate(*airdropPrefab, {.position = airfield->GetTransform().GetPosition(),
                                                     .rotation = Quaternion::LookRotation(direction)})
                            .GetComponent<AirdropAnimation>();
    const std::string name = CurrentBattle::GetRichTextColorTeamName(team);
    battleNews.Announce(Texts::GetValue("即将到达：") + name + Texts::GetValue(" 增援部队"));
    co_await Seconds(10);
    battleNews.Announce(name + Texts::GetValue(" 增援部队已到达"));
    // Taken off only on arrival, so a wave in the air still counts as remaining.
    --reinforcementWavesRemaining.at(team);
    spawningReinforcements.at(team) = false;
    Drop(team, airfield, direction);
    // ActorDied passes over silent deaths, so a team that is still wholly dead after the drop is
    // found here.
    CheckSurvivors();
}

/// Half of the team at most, in a line. The player jumps from its middle.
void SkirmishMode::Drop(int team, const Ref<SpawnPoint>& airfield, const Vector3& direction)
{
    // The line is 40 metres long and starts 20 behind the airfield, so its middle lies right above
    // it.
    const Vector3 start = airfield->GetTransform().GetPosition() +
                          Vector3(0, AIRDROP_SPAWN_ACTOR_SPAWN_HEIGHT, 0) -
                          direction * (AIRDROP_SPAWN_ACTOR_SPAWN_RANGE / 2),
                  line = direction * AIRDROP_SPAWN_ACTOR_SPAWN_RANGE;
    const Quaternion rotation = Quaternion::LookRotation(direction);
    const auto half = static_cast<int>(ActorManager::ActorsOnTeam(team).size()) / 2;
    int left = half;
    ActorList dropped;
    const auto jump = [&](const Ref<Actor>& actor, const Vector3& place, float push) {
        actor->SpawnAt(place, rotation);
        actor->KnockOver(direction * push);
        dropped.push_back(actor);
        --left;
    };
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (player->team == team && player->dead && !CurrentBattle::gameOver)
        jump(player, start + line / 2 + Vector3(0, 2, 0), 10);
    // With half at 10 the jumps fall at 0, 0.1 and so on to 0.9 of the line; if the player jumped,
    // he has used up the slot at 0. Testing left first also keeps a half of 0 from becoming a
    // divisor.
    for (const Ref<Actor>& actor : ActorList(ActorManager::ActorsOnTeam(team)))
        if (actor && left > 0 && actor->dead)
            jump(actor, start + line * (1 - static_cast<float>(left) / static_cast<float>(half)), 130);
    for (const Ref<Squad>& squad : CreateAiSquads(dropped, 3, airfield))
        squad->AssignOrder(OrderManager::GetHighestPriorityOrderForExistingSquad(*squad));
}
