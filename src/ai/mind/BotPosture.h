#pragma once

#include "ai/mind/BotSide.h"

/// How a bot holds himself: upright or low, straight or leaning.
class BotPosture : public BotSide
{
public:
    using BotSide::BotSide;

    void Update();
    void CheckEngageTargetWhileProne();

    float lean = 0;
    bool isLow = false; // he crouches
    bool engagesProne = false;
    TimedAction toldAction{1}; // meanwhile he holds himself as he was told
    Stance toldStance = Stance::Stand;
    float toldLean = 0;

private:
    bool WantsToCrouch() const;

    double lastStep = 0, lastChange = 0; // game time
};
