#pragma once

#include "engine/math/Vector2.h"

class AiActorController;
class BotDriver;

/// How a bot steers boats: x to the right, y ahead.
Vector2 SteerBoat(AiActorController& bot, BotDriver& driver);
