#pragma once

#include "ai/PathfindingBoxType.h"
#include "engine/scene/Behaviour.h"

/// Ground that ways avoid: the unit box in the space of its object.
class AvoidanceBox : public Behaviour
{
public:
    bool applyToAllTypes = true;
    PathfindingBoxType type = PathfindingBoxType::Infantry;
    unsigned penalty = 0; // 1000 per metre of detour
    bool unwalkable = false;
};
