#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// What startles a bot, and what he does about it.
class BotNerves : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void Update();
    void Dive();

    bool isAlert = true, takesHisTime = false, isFleeing = false;
    Vector3 fireDirection, fleeFromPosition;
    float diveRange = 0; // metres
    TimedAction takingFireAction{3}, fleeAndDiveAction{1};
    RoutineHandle alertSquadCoroutine;
};
