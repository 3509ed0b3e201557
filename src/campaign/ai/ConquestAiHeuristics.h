/*
 * Scoring rules without any state of their own: the result depends on the action, the WorldState
 * and the campaign's current data.
 */
#pragma once

#include "campaign/Resources.h"
#include "campaign/ai/ConquestAction.h"

class WorldState;

/// What the opponent finds worth doing.
class ConquestAiHeuristics
{
public:
    using Decision = ConquestActionDecisionData;

    static Decision GetAttackHQActionScore(const ConquestAction& action, const WorldState& world);
    static Decision GetControlResourceActionScore(const ConquestAction& action, const WorldState& world);
    // For actions of another type than Recruit it returns the default, whose score of 0 adds
    // nothing.
    static Decision GetRecruitActionScore(const ConquestAction& action, const WorldState& world);

    static float GetResourceWeight(ResourceType type, int amount);

private:
    static Decision BaseAttackDecisionData(const ConquestAction& action);
    static Decision BaseDefendDecisionData(const ConquestAction& action, const WorldState& world);
    // Brings gold and research to one scale through GetResourceWeight.
    static float CalculateProductionScore(const LevelClickable& level);
};
