#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// How a bot moves while he fights: he charges, steps aside, looks for cover or stands still to aim.
class BotFootwork : public BotSide
{
public:
    using BotSide::BotSide;

    void Charge();
    void MoveInCombat();
    void HaltForWeapon();

    TimedAction strafeAction{1};

private:
    double haltedSince = 0, lastHaltedAt = 0;
};
