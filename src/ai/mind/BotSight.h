#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

#include <array>

/// Whom a bot sees, and whom he picks.
class BotSight : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void Update();
    void ThinkOfTarget();
    void ThinkOfTrack();
    float MeetTarget(); // how much he has to find him anew, from 0 to 1

    struct FocusDistance
    {
        float max, offset, range; // metres
    };
    std::array<FocusDistance, 3> focus{{{1000, 50, 20}, {3000, 300, 20}, {10000, 2000, 20}}}; // by FocusType
    float slowDetectionRate = 1;
    TimedAction keepTargetAction{8}, onlyPreferredOrHighPriorityTargetAction{2};

private:
    void UpdateFocus();
    void UpdateSlowDetection();
    bool IsWorthKeeping() const;
    bool HasJustSeenTarget() const;

    Ref<Actor> lastTarget;
    Vector3 lastSeenPosition, lastSeenVelocity;
    double lastSeenAt = 0; // game time
};
