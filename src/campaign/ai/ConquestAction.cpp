/*
 * Joins, bounds and checks the opponent's wishes, which ConquestAi combines for each level before
 * it sorts them by score.
 */
#include "campaign/ai/ConquestAction.h"

#include "campaign/LevelClickable.h"

#include <fmt/format.h>

#include <algorithm>

ConquestActionDecisionData ConquestActionDecisionData::Join(const ConquestActionDecisionData& a,
                                                            const ConquestActionDecisionData& b)
{
    const ConquestActionDecisionData& stronger = a.score > b.score ? a : b;
    // The scores add up but the range isn't mixed; on a tie it comes from b.
    return {a.score + b.score, stronger.min, stronger.max};
}

void ConquestActionDecisionData::ClampMinMax()
{
    min = std::clamp(min, 1, 3);
    // It must follow min, its lower bound: with min 2 and max 1, max becomes 2.
    max = std::clamp(max, min, 3);
}

bool ConquestAction::IsValid() const
{
    return type == Recruit || (decision.max >= 1 && allAvailableSoldiersCount >= decision.min);
}

std::string ConquestAction::ToText() const
{
    constexpr std::array names{"Attack", "Defend", "CaptureNeutral", "Idle", "Recruit"};
    return fmt::format(
        "ConquestAction: type={}, destination={}, sources={}, decision=score={}, min={}, max={}",
        names.at(type), destination->displayName, possibleSources.size(), decision.score, decision.min,
        decision.max);
}
