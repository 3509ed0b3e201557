#pragma once

#include "ai/bots/AiActorController.h"
#include "soldiers/Actor.h"

/// One side of a bot's mind: what it alone needs to know, and its thoughts. It asks the others through the
/// bot.
class BotSide
{
public:
    explicit BotSide(AiActorController& bot) : bot(bot) {}
    BotSide(const BotSide&) = delete;
    BotSide& operator=(const BotSide&) = delete;

    Vehicle& GetVehicle() const; // in which he sits

protected:
    AiActorController& bot;
};
