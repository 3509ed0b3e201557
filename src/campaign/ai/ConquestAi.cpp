/*
 * Runs the opponent's turn as a chain of coroutines: purchases first, then one move after the
 * other until NewMove returns false, then the end of the turn. NewMove builds a new WorldState
 * each time, so a new action is chosen from the current board. An action can outlast the call that
 * chose it: currentAction stays set while currentSequence loses one move per call, and is reset
 * when the sequence is empty. To choose, it scores each reachable level, sorts the results and
 * turns the best one into moves.
 */
#include "campaign/ai/ConquestAi.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/ai/ConquestAiHeuristics.h"
#include "campaign/ai/WorldState.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/platform/Log.h"
#include "engine/scene/Routine.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

void ConquestAi::NewTurn()
{
    const ConquestTeamResources& resources = CampaignBase::GetResources(CampaignBase::instance->aiTeam);
    Log("AI Resources:");
    Log("Gold: " + std::to_string(resources.GetAvailable(ResourceType::Gold)));
    Log("Research: " + std::to_string(resources.GetAvailable(ResourceType::Research)));
    StartRoutine(Turn());
}

Routine ConquestAi::Turn()
{
    // Purchases are over before the first WorldState checks what recruiting the opponent can
    // afford.
    co_await UpgradeTech();
    co_await DoMoves();
}

Routine ConquestAi::UpgradeTech()
{
    while (CampaignBase::instance->TryBuyNextAiTech())
        co_await NextFrame();
}

Routine ConquestAi::DoMoves()
{
    co_await RealSeconds(TIME_BEFORE_FIRST_MOVE);
    while (NewMove())
    {
        while (StartBattleUi::IsOpen())
            co_await Seconds(0.1f);
        co_await RealSeconds(TIME_BETWEEN_MOVES);
    }
    // It is reached after a caught exception too, since NewMove then returns false.
    ConquestCampaign::Get().EndAiTurn();
}

bool ConquestAi::NewMove()
try
{
    const WorldState world;
    if (!world.ownsHq || (!currentAction && !ChooseAction(world)))
        return false;
    CarryOutCurrentAction();
    return true;
}
catch (const std::exception& error) // the player goes on all the same
{
    Log(LogKind::Exception, error.what());
    // Both are dropped together, or the next turn would go on with a plan made for an older board.
    currentAction.reset();
    currentSequence.clear();
    return false;
}

bool ConquestAi::ChooseAction(const WorldState& world)
{
    std::vector<ConquestAction> actions = FindAndSortActions(world);
    Log("Available actions: " + std::to_string(actions.size()));
    // The list is sorted, so if the first has no score above 0, none has.
    if (actions.empty() || actions[0].decision.score <= 0)
        return false;
    currentAction = actions[0];
    actions.erase(actions.begin());
    // Recruiting takes no moves: the empty sequence makes CarryOutCurrentAction drop the action
    // after a single call.
    currentSequence = currentAction->type == ConquestAction::Recruit
                          ? Sequence()
                          : GenerateActionMoves(*currentAction, actions, world);
    return true;
}

void ConquestAi::CarryOutCurrentAction()
{
    ConquestCampaign& campaign = ConquestCampaign::Get();
    if (currentAction->type == ConquestAction::Recruit)
        campaign.TryRecruit(*currentAction->destination);
    else
    {
        Log("Playing move sequence Moves remaining: " + std::to_string(currentSequence.size()));
        // There is a move to take: GenerateActionMoves returns at least one, and the action is
        // reset below as soon as the last is gone.
        const ConquestMove move = currentSequence.front();
        currentSequence.pop_front();
        campaign.CarryOutAiMove(move);
    }
    if (currentSequence.empty())
        currentAction.reset();
}

std::vector<ConquestAction> ConquestAi::FindAndSortActions(const WorldState& world)
{
    std::vector<ConquestAction> actions;
    for (const Ref<LevelClickable>& level : world.reachableLevels)
        actions.push_back(GenerateAction(level, world));
    if (const auto removed =
            std::erase_if(actions, [](const ConquestAction& action) { return !action.IsValid(); }))
        Log("Removed " + std::to_string(removed) + " invalid actions");
    // An attack on a single defender has min 0 up to here; now it becomes 1, so that somebody has
    // to go.
    for (ConquestAction& action : actions)
        action.decision.ClampMinMax();
    // Levels with equal scores keep their order from reachableLevels.
    std::ranges::stable_sort(actions, std::greater(),
                             [](const ConquestAction& action) { return action.decision.score; });
    return actions;
}

ConquestAction ConquestAi::GenerateAction(const Ref<LevelClickable>& destination, const WorldState& world)
{
    const LevelState& state = world.GetLevelState(*destination);
    ConquestAction action{.destination = destination};
    // The first match wins: a level that can recruit becomes Recruit even with an enemy army next
    // to it.
    action.type = state.isEnemy                 ? ConquestAction::Attack
                  : state.isNeutral             ? ConquestAction::CaptureNeutral
                  : state.recruitAvailable      ? ConquestAction::Recruit
                  : state.enemyArmyDistance < 2 ? ConquestAction::Defend
                                                : ConquestAction::Idle;
    // The search starts at the destination and includes it, so battalions that already stand there
    // count as well.
    for (const Ref<LevelClickable>& source : GetReachableLevelsFrom({destination}))
        if (const LevelState& from = world.GetLevelState(*source); from.HasUntappedSoldiers())
        {
            action.possibleSources.push_back(source);
            action.allAvailableSoldiersCount =
                std::min(action.allAvailableSoldiersCount + from.untappedSoldiers, 3);
            action.minSourceEnemyHQDistance = std::min(action.minSourceEnemyHQDistance, from.enemyHqDistance);
        }
    // Each wish that enough battalions can meet adds to the score. With 50 for the first and 80
    // for the second, the result is 130 with the range of the second, as 80 beats the 50 so far.
    for (const auto getScore :
         {ConquestAiHeuristics::GetAttackHQActionScore, ConquestAiHeuristics::GetControlResourceActionScore,
          ConquestAiHeuristics::GetRecruitActionScore})
        if (const ConquestActionDecisionData decision = getScore(action, world);
            action.allAvailableSoldiersCount >= decision.min)
            action.decision = ConquestActionDecisionData::Join(action.decision, decision);
    return action;
}

/// Those go first whom the next best actions need least.
ConquestAi::Sequence ConquestAi::GenerateActionMoves(const ConquestAction& action,
                                                     const std::vector<ConquestAction>& rest,
                                                     const WorldState& world)
{
    Log("Carrying out action: " + action.ToText());
    // Adds up the max of the following actions that could draw on this level. Two of them with max
    // 3 make 6; a level that none of them could use has 0 and is emptied first.
    const auto getDemand = [&](const Ref<LevelClickable>& level) {
        int demand = 0;
        for (std::size_t i = 0; i < std::min(rest.size(), CONSIDER_AHEAD_ACTIONS); ++i)
            if (rest[i].decision.score > 0 && std::ranges::count(rest[i].possibleSources, level))
                demand += rest[i].decision.max;
        return demand;
    };
    std::vector<Ref<LevelClickable>> levels = action.possibleSources;
    std::ranges::stable_sort(levels, {}, getDemand);

    std::vector<ConquestMove::Source> sources;
    int remaining = action.decision.max;
    // With max 3 and two battalions in each level, the first gives 2, the second 1, and the third
    // ends the loop.
    for (const Ref<LevelClickable>& level : levels)
    {
        const int picks = std::min(remaining, level->UntappedSoldierCount());
        Log("Remaining picks = " + std::to_string(remaining));
        Log(fmt::format("Level {} at dep {}: picks={}", level->GetGameObject().name, getDemand(level),
                        picks));
        if (picks == 0)
            break;
        sources.push_back({level, picks});
        remaining -= picks;
    }
    // NewMove catches this and ends the turn, so no action starts with fewer than min.
    if (action.decision.max - remaining < action.decision.min)
        throw std::runtime_error("Action could not be carried out, not enough untapped soldiers found.");
    return FinalizeActionMoves(action, sources, world);
}

/// Each source goes its own way up to the last step, which all take together.
ConquestAi::Sequence ConquestAi::FinalizeActionMoves(const ConquestAction& action,
                                                     const std::vector<ConquestMove::Source>& sources,
                                                     const WorldState& world)
{
    // The destination is the only root, so the parent of each level is the next step towards it.
    const auto ways =
        world.RunDijkstra([&](const LevelClickable& level) { return &level == &*action.destination; },
                          CampaignBase::instance->aiTeam);
    Sequence sequence;
    ConquestMove last(action.destination);
    for (ConquestMove::Source source : sources)
    {
        // For a way from A over M to D, this adds a move from A to M and leaves M as the source
        // for the last step. If others come over M too, AddSource merges them there. A source that
        // is the destination itself skips the loop.
        while (source.level != action.destination)
        {
            const Ref<LevelClickable> next = world.FindWay(ways, *source.level).parent;
            if (next == action.destination)
                break;
            sequence.emplace_back(next).AddSource(source.level, source.count);
            source.level = next;
        }
        last.AddSource(source.level, source.count);
    }
    // It has to come last, as it starts from the levels that the moves before it lead to.
    sequence.push_back(last);
    return sequence;
}
