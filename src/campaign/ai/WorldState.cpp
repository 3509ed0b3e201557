/*
 * Takes a snapshot of the board for the opponent and finds ways across it. The constructor makes
 * one LevelState per campaign level, collects the levels within reach, and then fills in four
 * distances. The states, and the ways that RunDijkstra returns, share one order, so a place found
 * by GetPlace fits both. The snapshot doesn't follow later changes, which is why ConquestAi builds
 * another for each move.
 */
#include "campaign/ai/WorldState.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/ai/ConquestAiHeuristics.h"

#include <algorithm>

namespace
{
/// What it costs to leave a level: nothing where one may move again.
int GetMovementPenalty(const LevelClickable& level, int team)
{
    // Each side has its own flag for this, and it helps only on a level that the team owns.
    const bool letsPass = team == CampaignBase::instance->aiTeam ? level.moveAgain : level.isMoveAgainTile;
    return level.owner == team && letsPass ? 0 : 1;
}
} // namespace

LevelState::LevelState(LevelClickable& level) : level(level)
{
    const CampaignBase& campaign = *CampaignBase::instance;
    isEnemy = level.owner == campaign.playerTeam;
    isNeutral = level.owner == -1;
    isMine = !isEnemy && !isNeutral;
    soldierCount = level.CountSoldiers();
    // Others count as 0, so that only the opponent's own levels become sources of an action.
    untappedSoldiers = isMine ? level.UntappedSoldierCount() : 0;
    recruitAvailable =
        isMine && level.CanRecruit() &&
        campaign.CanAffordTransaction(campaign.aiTeam, level.recruitCostType, level.recruitCost);
    for (const Ref<LevelClickable>& next : level.GetConnectedLevels())
        if (next->owner == campaign.playerTeam)
            adjacentEnemyCount += next->CountSoldiers();
        else if (next->owner == campaign.aiTeam)
        {
            adjacentFriendlyCount += next->CountSoldiers();
            adjacentUntappedFriendlyCount += next->UntappedSoldierCount();
        }
}

WorldState::WorldState()
{
    const CampaignBase& campaign = *CampaignBase::instance;
    std::ranges::transform(CampaignBase::GetResources(campaign.aiTeam).resourceGain,
                           CampaignBase::GetResources(campaign.playerTeam).resourceGain,
                           resourceGainAdvantage.begin(), std::minus());
    std::vector<Ref<LevelClickable>> sources;
    for (const Ref<LevelClickable>& level : campaign.levels)
    {
        // The next emplace_back may move the states in memory, so this reference must not be kept
        // beyond one pass of the loop.
        const LevelState& state = allLevelStates.emplace_back(*level);
        // One headquarters is enough, and a captured one counts too.
        ownsHq |= level->isHq && state.isMine;
        if (state.HasUntappedSoldiers())
            sources.push_back(level);
    }
    reachableLevels = GetReachableLevelsFrom(sources);
    // It needs the complete list of states, as RunDijkstra makes one way for each of them.
    MeasureDistances();
}

/// Headquarters stay whose they were at the beginning, whoever holds them now.
void WorldState::MeasureDistances()
{
    const int mine = CampaignBase::instance->aiTeam, theirs = CampaignBase::instance->playerTeam;
    const auto measure = [&](int LevelState::*distance, const IsRoot& isRoot, int team) {
        const std::vector<Way> ways = RunDijkstra(isRoot, team);
        for (std::size_t i = 0; i < ways.size(); ++i)
            allLevelStates[i].*distance = ways[i].distance;
    };
    const auto isHqOf = [](int team) {
        return [team](const LevelClickable& level) {
            return level.isHq && static_cast<int>(level.defaultOwner) == team;
        };
    };
    const auto hasArmyOf = [](int team) {
        return [team](const LevelClickable& level) { return level.owner == team && level.HasAnySoldiers(); };
    };
    measure(&LevelState::myHqDistance, isHqOf(mine), mine);
    // This counts the steps as the opponent's battalions would pay for them; the distance from
    // enemy armies below is counted for the player's.
    measure(&LevelState::enemyHqDistance, isHqOf(theirs), mine);
    measure(&LevelState::myArmyDistance, hasArmyOf(mine), mine);
    measure(&LevelState::enemyArmyDistance, hasArmyOf(theirs), theirs);
}

std::size_t WorldState::GetPlace(const LevelClickable& level) const
{
    const auto found = std::ranges::find_if(allLevelStates,
                                            [&](const LevelState& state) { return &*state.level == &level; });
    // For an unknown level this is the size of the list. GetLevelState and FindWay then throw from
    // at(), which ends the opponent's turn in NewMove.
    return found - allLevelStates.begin();
}

const LevelState& WorldState::GetLevelState(const LevelClickable& level) const
{
    return allLevelStates.at(GetPlace(level));
}

const WorldState::Way& WorldState::FindWay(const std::vector<Way>& ways, const LevelClickable& level) const
{
    return ways.at(GetPlace(level));
}

bool WorldState::HasOverallResourceAdvantage() const
{
    float advantage = 0;
    // 50 more gold and 4 less research per turn come to 0.5 - 0.4, so the opponent is ahead. Equal
    // incomes don't count as an advantage.
    for (const ResourceType type : resourceTypes)
        advantage +=
            ConquestAiHeuristics::GetResourceWeight(type, resourceGainAdvantage.at(static_cast<int>(type)));
    return advantage > 0;
}

std::vector<WorldState::Way> WorldState::RunDijkstra(const IsRoot& isRoot, int team) const
{
    std::vector<Way> ways(allLevelStates.size());
    std::vector<std::size_t> open;
    std::vector<bool> isDone(ways.size());
    for (std::size_t i = 0; i < ways.size(); ++i)
        if (isRoot(*allLevelStates[i].level))
        {
            ways[i].distance = 0;
            open.push_back(i);
        }
    while (!open.empty())
    {
        // A plain search through the open levels, not a heap: a distance can be lowered in place,
        // without putting the level in again.
        const auto nearest =
            std::ranges::min_element(open, {}, [&](std::size_t i) { return ways[i].distance; });
        const std::size_t place = *nearest;
        open.erase(nearest);
        isDone[place] = true;
        const Ref<LevelClickable>& level = allLevelStates[place].level;
        // The search runs from the root outwards, so a step costs what the level nearer to the
        // root demands. If D is a root that costs 1 and its neighbour M costs 0, M is at 1, and A
        // behind M is at 1 too. If M cost 1, A would be at 2.
        const int distance = ways[place].distance + GetMovementPenalty(*level, team);
        for (const Ref<LevelClickable>& next : level->GetConnectedLevels())
        {
            const std::size_t neighbour = GetPlace(*next);
            Way& way = ways[neighbour];
            // An equally long way doesn't replace the one found first.
            if (isDone[neighbour] || (way.distance >= 0 && way.distance <= distance))
                continue;
            // It must be asked before the distance is set below: -1 means that the level isn't in
            // the open list yet.
            if (way.distance < 0)
                open.push_back(neighbour);
            way = {level, distance};
        }
    }
    return ways;
}

std::vector<Ref<LevelClickable>> GetReachableLevelsFrom(std::vector<Ref<LevelClickable>> sources)
{
    // The order matters: visited takes its copy before sources is moved from.
    std::vector<Ref<LevelClickable>> visited = sources, queue = std::move(sources);
    // Counted by index because the queue grows during the loop. The sources themselves are left
    // whether or not they have moveAgain.
    for (std::size_t i = 0; i < queue.size(); ++i)
        for (const Ref<LevelClickable>& next : queue[i]->GetConnectedLevels())
            if (std::ranges::find(visited, next) == visited.end())
            {
                visited.push_back(next);
                // A level without moveAgain is reached but not crossed: its neighbours are found
                // only if another way leads to them.
                if (next->moveAgain)
                    queue.push_back(next);
            }
    return visited;
}
