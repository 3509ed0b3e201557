#pragma once

#include "engine/math/Vector2.h"

class AiActorController;
class BotDriver;

/// How a bot steers cars and tanks: x to the right, y ahead.
Vector2 SteerCar(AiActorController& bot, BotDriver& driver);
