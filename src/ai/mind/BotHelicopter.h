#pragma once

#include "engine/math/Vector4.h"

class AiActorController;
class BotPilot;

/// How a bot steers helicopters: x yaw, y throttle, z roll, w pitch.
Vector4 FlyHelicopter(AiActorController& bot, BotPilot& pilot);
