#pragma once

#include "engine/scene/Behaviour.h"

/// Bots drive slowly here.
class SpeedLimitZone : public Behaviour
{
public:
    float speedMultiplier = 1;
};
