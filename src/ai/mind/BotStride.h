#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// How fast a bot goes, and how he gets past the player.
class BotStride : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void Update();
    void Think();
    Vector3 GetHeading() const;

    bool isSprinting = false;
    TimedAction haltAction{1}, sprintAction{1};

private:
    float GetWantedSpeed() const;
    bool ShouldSprint();
    float GetDistanceToPlace() const; // in his squad
    bool HasComeToPlayer() const;
    Vector3 PassPlayer(const Vector3& delta) const;
    bool CanStep(const Vector3& way) const;

    TimedAction allowAlwaysSprintAction{5};
};
