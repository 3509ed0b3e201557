/*
 * Plays the campaign for team 0 by a few rules of thumb, clicking on levels as a player would. A
 * turn recruits, attacks as long as an attack seems worthwhile, moves reserves up and then runs
 * frames until the turn comes back. Battles may open after its own moves or during the enemy's
 * turn; both ways lead to FinishBattle, which settles them as kind demands and notes the outcome
 * in battles.
 */
#include "support/Commander.h"

#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"

#include <algorithm>

namespace
{
constexpr float longFrame = 1 / 3.0f; // seconds; nobody watches

ConquestCampaign& Rules()
{
    return ConquestCampaign::Get();
}

int CountAll(int team)
{
    return Rules().GetBattalionCountOfTeam(team);
}
} // namespace

void Commander::OpenRoom()
{
    Scene::Load("CommandRoom");
    for (int i = 0; i < 3; ++i)
        World::RunFrame(longFrame);
}

void Commander::PlayTurn()
{
    Recruit();
    // Each attack changes the map, so the next one is chosen from scratch.
    while (Advance())
        ;
    Reinforce();
    Rules().EndPlayerTurn();
    while (!ConquestCampaign::IsPlayerTurn())
    {
        // The enemy moves while frames run. FinishBattle returns at once unless a battle has been
        // opened.
        World::RunFrame(longFrame);
        FinishBattle();
    }
}

void Commander::Recruit() const
{
    for (const Level& level : Rules().levels)
        if (level->owner == 0)
            while (Rules().TryRecruit(*level))
                ;
}

// A breadth-first search from all goals at once, giving for each level reached the steps to the
// nearest goal and the neighbour to go to next. In a row A, B, C with goal A, C gets 2 steps by
// way of B. Levels without a connection to a goal get no entry.
Commander::Ways Commander::FindWays(const std::vector<Level>& goals)
{
    Ways ways;
    std::vector<Level> queue = goals;
    for (const Level& goal : goals)
        ways[goal] = {};
    // Counts by index because the queue grows inside the loop. try_emplace refuses levels already
    // known, so the first and shortest way stays.
    for (std::size_t i = 0; i < queue.size(); ++i)
        for (const Level& next : queue[i]->GetConnectedLevels())
            if (ways.try_emplace(next, Step{ways[queue[i]].away + 1, queue[i]}).second)
                queue.push_back(next);
    return ways;
}

/// How many enemies stand beside a level.
int Commander::CountThreat(const Level& level)
{
    int count = 0;
    for (const Level& next : level->GetConnectedLevels())
        count += next->owner == 1 ? next->CountSoldiers() : 0;
    return count;
}

/// Headquarters keep as many as could come from two steps away.
int Commander::GetGarrison(const Level& level)
{
    if (!level->isHq)
        return 0;
    int most = CountThreat(level);
    // Own soldiers on the neighbour stand in the enemy's way and are subtracted. If 3 enemies
    // threaten a neighbour held by 1 of ours, 2 have to stay here.
    for (const Level& next : level->GetConnectedLevels())
        most = std::max(most, CountThreat(next) - (next->owner == 0 ? next->CountSoldiers() : 0));
    return std::min(most, LevelClickable::MAX_SOLDIERS);
}

// Takes from neighbours in their order until most is used up: with 3 wanted and 2 free on each of
// two levels, it takes 2 and 1. Where the garrison needs more than is there, the count is negative
// and the level is passed over.
std::vector<Commander::Source> Commander::Gather(const Level& destination, int most)
{
    std::vector<Source> sources;
    for (const Level& next : destination->GetConnectedLevels())
        if (next->owner == 0)
            if (const int count =
                    std::min({most, next->UntappedSoldierCount(), next->CountSoldiers() - GetGarrison(next)});
                count > 0)
            {
                sources.push_back({next, count});
                most -= count;
            }
    return sources;
}

/// What a level is worth, times the chance to get it. 0: he'd better leave it alone.
float Commander::Rate(const Level& level, const Ways& toGoal) const
{
    // Chance to win, by attackers available (row) and defenders (column): 2 against 1 gives 0.89.
    // The table ends at 3, so MAX_SOLDIERS can't be raised without enlarging it.
    constexpr float odds[4][4]{{}, {1, 0.13f, 0, 0}, {1, 0.89f, 0.09f, 0}, {1, 1, 0.55f, 0.08f}};
    int available = 0;
    for (const Source& source : Gather(level, LevelClickable::MAX_SOLDIERS))
        available += source.count;
    const int defenders = level->CountSoldiers();
    if (available == 0)
        return 0;
    // In battles that aren't resolved by the game, a skilled player also dares an even fight. 0.5
    // is just enough to pass the test below.
    const bool isBold = kind != Battles::Resolved && skill >= 50 && available == defenders;
    const float chance = isBold ? 0.5f : odds[available][defenders];
    // An empty level isn't worth taking if more enemies stand beside it than could move in, unless
    // it is a headquarters.
    const bool isTooNear = !level->isHq && defenders == 0 && CountThreat(level) > available;
    if (chance < 0.5f || isTooNear)
        return 0;
    // Nearness to a goal adds up to 2. An ordinary level that produces nothing, one step away,
    // with a chance of 0.89 rates 0.89 * (1 + 2 / 2) = 1.78. toGoal has to contain the level, as
    // at() throws otherwise.
    return chance * (1 + 0.03f * static_cast<float>(level->GetProductionAmount(ResourceType::Gold)) +
                     0.3f * static_cast<float>(level->GetProductionAmount(ResourceType::Research)) +
                     (level->isHq ? 10.0f : 0.0f) + 2.0f / static_cast<float>(1 + toGoal.at(level).away));
}

bool Commander::Advance()
{
    std::vector<Level> goals;
    // Goes by the default owner, so Red's headquarters remain goals after they have been taken.
    std::ranges::copy_if(Rules().levels, std::back_inserter(goals),
                         [](const Level& level) { return level->isHq && level->defaultOwner == Team::Red; });
    const Ways toGoal = FindWays(goals);
    Level best;
    float bestRate = 0;
    // Only a rate above zero can win, and the first level wins a tie. Without a winner the turn's
    // attacks are over.
    for (const Level& level : Rules().levels)
        if (const float rate = level->owner == 0 ? 0 : Rate(level, toGoal); rate > bestRate)
        {
            best = level;
            bestRate = rate;
        }
    if (!best)
        return false;
    // A defended level gets up to 3. An empty one gets as many as threaten it, but at least 1,
    // which leaves others free for further attacks.
    const int wanted = best->HasAnySoldiers() ? 3 : std::clamp(CountThreat(best), 1, 3);
    Move(Gather(best, wanted), best);
    return true;
}

/// Towards headquarters in danger, or else towards the front.
void Commander::Reinforce()
{
    std::vector<Level> threatened, front;
    for (const Level& level : Rules().levels)
        if (level->owner == 0)
        {
            if (level->isHq && level->CountSoldiers() < GetGarrison(level))
                threatened.push_back(level);
            if (CountThreat(level) > 0)
                front.push_back(level);
        }
    // The front matters only when no headquarters lacks soldiers. With neither, there are no ways
    // and nobody moves.
    const Ways ways = FindWays(threatened.empty() ? front : threatened);
    for (const Level& level : Rules().levels)
        if (const auto way = ways.find(level);
            level->owner == 0 && way != ways.end() && way->second.away > 0 && way->second.next->owner == 0)
            Move(
                {{level, std::min({level->UntappedSoldierCount(), level->CountSoldiers() - GetGarrison(level),
                                   LevelClickable::MAX_SOLDIERS - way->second.next->CountSoldiers()})}},
                way->second.next);
}

void Commander::Move(const std::vector<Source>& sources, const Level& destination)
{
    for (const Source& source : sources)
    {
        // One click for each soldier to send. The destination is clicked once, after the first
        // source, and further sources join the same move.
        for (int i = 0; i < source.count; ++i)
            Rules().OnLevelClicked(*source.level);
        if (source.count > 0 && !Rules().GetDestination())
            Rules().OnLevelClicked(*destination);
    }
    Rules().CommitPlayerMove();
    Rules().CancelMove();
    FinishBattle();
}

void Commander::FinishBattle()
{
    if (!StartBattleUi::IsOpen())
        return;
    // The place, attacker and battalions are noted before the battle is settled, while the
    // campaign still holds them.
    Battle battle{.place = Rules().GetAttackDestination()->GetGameObject().name,
                  .level = Rules().GetAttackDestination()->sceneName,
                  .attacker = Rules().GetCurrentTeamIndex(),
                  .battalions = Rules().CountBattalions()};
    const std::array before{CountAll(0), CountAll(1)};
    if (kind == Battles::Resolved)
        StartBattleUi::instance->AutoResolve();
    else if (kind == Battles::Rounds)
        PlayRounds();
    else
        battle.seconds = Fight();
    // The losses reach the map only once the window has closed, so the counting waits for it.
    while (StartBattleUi::IsOpen())
        World::RunFrame(longFrame);
    for (const int team : {0, 1})
        battle.left.at(team) = battle.battalions.at(team) - before.at(team) + CountAll(team);
    battle.winner = battle.left[0] > 0 ? 0 : 1;
    battles.push_back(battle);
}

/// Each costs the loser a battalion.
void Commander::PlayRounds() const
{
    std::array left = Rules().CountBattalions();
    // The comparison serves as an index: true is 1, so with a skill of 70 team 1 loses about 70
    // rounds in 100.
    while (left[0] > 0 && left[1] > 0)
        --left.at(Random::RangeInt(0, 100) < skill);
    Rules().ResolveBattleResult({left[0] > 0 ? 0 : 1, true, left});
    StartBattleUi::HideBattleUi();
}

float Commander::Fight()
{
    constexpr float frame = 1 / 60.0f;
    // Half an hour of game time at 60 frames a second, so a battle that nobody decides still ends.
    constexpr int longest = 60 * 60 * 30; // frames
    StartBattleUi::instance->StartBattle();
    GameManager::GameParameters().playerTeam = GameManager::SPECTATOR_TEAM;
    for (int frames = 0; frames < longest && !BattleResult::HasResult(); ++frames)
        World::RunFrame(frame);
    // Read before OpenRoom, which leaves the battle's scene for the campaign's.
    const float seconds = GameManager::ElapsedGameTime();
    OpenRoom();
    return seconds;
}
