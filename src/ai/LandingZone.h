#pragma once

#include "engine/scene/Behaviour.h"

/// Where a helicopter can come down.
class LandingZone : public Behaviour
{
};
