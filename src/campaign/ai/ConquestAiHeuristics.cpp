/*
 * Rates one possible action by three motives: getting nearer to the enemy headquarters, the worth
 * of what a level produces, and recruiting. ConquestAi asks for all three and joins the answers.
 * The motives share two base rules, for attack and defence, which look up a score by the balance
 * of battalions and derive from it how many are needed. That min can be 0 or less; it is clamped
 * only after joining.
 */
#include "campaign/ai/ConquestAiHeuristics.h"

#include "campaign/CampaignBase.h"
#include "campaign/LevelClickable.h"
#include "campaign/ai/WorldState.h"

#include <algorithm>

namespace
{
// The value of ResourceType is the index, so the order must match the enum. 100 gold weigh as much
// as 10 research.
constexpr std::array resourceWeight{0.01f, 0.1f}; // of gold and research

// By how many more battalions one side has: from 3 fewer to 3 more
constexpr std::array BASE_ATTACK_SCORE{0.0f, 0.0f, 30.0f, 80.0f, 100.0f, 100.0f, 100.0f},
    BASE_DEFENSE_SCORE{0.0f, 30.0f, 70.0f, 80.0f, 80.0f, 80.0f, 80.0f};
constexpr int BASE_OFFSET = 3;
constexpr float BASE_RECRUIT_SCORE = 1000;

float GetScore(const std::array<float, 7>& scores, int advantage)
{
    // Three battalions against two are an advantage of 1, so index 4, which is 100 for an attack.
    // Larger differences use the ends of the table, so at() stays in range.
    return scores.at(std::clamp(advantage + BASE_OFFSET, 0, 6));
}
} // namespace

float ConquestAiHeuristics::GetResourceWeight(ResourceType type, int amount)
{
    return resourceWeight.at(static_cast<int>(type)) * static_cast<float>(amount);
}

float ConquestAiHeuristics::CalculateProductionScore(const LevelClickable& level)
{
    float score = 0;
    for (const ResourceProduction& each : level.production)
        score += GetResourceWeight(each.type, each.amount);
    return score;
}

ConquestActionDecisionData ConquestAiHeuristics::BaseAttackDecisionData(const ConquestAction& action)
{
    if (action.destination->owner != CampaignBase::instance->playerTeam)
        return {100};
    const int defenders = action.destination->CountSoldiers();
    // One battalion short is still allowed: two against three defenders score 30, with min 2.
    return {GetScore(BASE_ATTACK_SCORE, action.allAvailableSoldiersCount - defenders), defenders - 1};
}

ConquestActionDecisionData ConquestAiHeuristics::BaseDefendDecisionData(const ConquestAction& action,
                                                                        const WorldState& world)
{
    if (action.destination->owner != CampaignBase::instance->aiTeam)
        return {};
    const int threat = std::min(world.GetLevelState(*action.destination).adjacentEnemyCount, 3);
    // The advantage is the enemy's here, so danger raises the score: two enemies next to three
    // available battalions give -1 and 70, while three next to none give 80.
    return {GetScore(BASE_DEFENSE_SCORE, threat - action.allAvailableSoldiersCount), threat - 1};
}

ConquestActionDecisionData ConquestAiHeuristics::GetAttackHQActionScore(const ConquestAction& action,
                                                                        const WorldState& world)
{
    const LevelState& state = world.GetLevelState(*action.destination);
    // If the nearest source is 2 away from the enemy headquarters, the destination must be closer
    // than 2 to count.
    if (state.enemyHqDistance >= action.minSourceEnemyHQDistance)
        return {}; // it leads no nearer
    return state.isEnemy && state.soldierCount > 0 ? BaseAttackDecisionData(action) : Decision{50};
}

ConquestActionDecisionData ConquestAiHeuristics::GetControlResourceActionScore(const ConquestAction& action,
                                                                               const WorldState& world)
{
    const float production = CalculateProductionScore(*action.destination);
    const bool isAhead = world.HasOverallResourceAdvantage();
    const auto weigh = [&](Decision decision, float weight) {
        // A base score of 80 on a level with production 2 makes 160, or 80 at weight 0.5. A level
        // that produces nothing scores 0.
        decision.score *= production * weight;
        return decision;
    };
    switch (action.type)
    {
    case ConquestAction::Attack:
        return weigh(BaseAttackDecisionData(action), isAhead ? 0.5f : 1);
    case ConquestAction::Defend:
        return weigh(BaseDefendDecisionData(action, world), isAhead ? 1 : 0.5f);
    default:
        return {};
    }
}

ConquestActionDecisionData ConquestAiHeuristics::GetRecruitActionScore(const ConquestAction& action,
                                                                       const WorldState& world)
{
    if (action.type != ConquestAction::Recruit)
        return {};
    Decision decision = BaseDefendDecisionData(action, world);
    // A cost of 200 gold takes off 2, so between equally threatened levels the cheaper one comes
    // first.
    decision.score += BASE_RECRUIT_SCORE -
                      GetResourceWeight(action.destination->recruitCostType, action.destination->recruitCost);
    return decision;
}
