#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/math/Vector3.h"

#include <optional>
#include <vector>

/// One leg of a squad's trip.
struct MovePathSegment
{
    Vector3 destination;
    std::optional<PathfindingBoxType> graphType = {}; // none: as fits whoever leads
    std::vector<Vector3> appendedNodes = {};          // to be reached after that, straight ahead
    bool exitVehicleOnComplete = false;
};
