#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// How fast a bot goes.
class BotStride : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void Update();
    void Think();

    bool isSprinting = false;
    TimedAction haltAction{1}, sprintAction{1};

private:
    float GetWantedSpeed() const;
    bool ShouldSprint();
    float GetDistanceToPlace() const; // in his squad

    TimedAction allowAlwaysSprintAction{5};
};
