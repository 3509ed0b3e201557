#pragma once

#include "engine/scene/Ref.h"

#include <limits>
#include <string>
#include <vector>

class LevelClickable;

/// How much the opponent wants something, and with how many battalions.
struct ConquestActionDecisionData
{
    static ConquestActionDecisionData Join(const ConquestActionDecisionData& a,
                                           const ConquestActionDecisionData& b);
    void ClampMinMax();

    float score = 0;
    int min = 1, max = 3;
};

/// Something that the opponent could do with a level.
struct ConquestAction
{
    enum Type
    {
        Attack,
        Defend,
        CaptureNeutral,
        Idle,
        Recruit
    };

    bool IsValid() const;
    std::string ToText() const;

    Ref<LevelClickable> destination;
    std::vector<Ref<LevelClickable>> possibleSources = {}; // with battalions that can come in this turn
    int allAvailableSoldiersCount = 0;                     // 3 at most
    ConquestActionDecisionData decision = {};
    Type type = Idle;
    int minSourceEnemyHQDistance = std::numeric_limits<int>::max();
};
