#pragma once

#include "engine/navigation/NavNode.h"

/// How one traveller chooses its way.
struct Traveller
{
    std::uint32_t tagPenalties[32] = {}; // for every node with the tag, 1000 per metre of detour
    std::uint32_t tags = ~0u;            // the tags it may enter, a bit for each
    bool exactEnd = false;               // end at the place itself, not at the closest point of the last node
    float radius = 0;                    // metres to keep from the corners that the path turns round
    float spacing = 4;                   // longest way between two points of a path, in metres
};

struct Path
{
    std::vector<NavNode> nodes; // empty when there is no way
    std::vector<Vector3> points;

    bool HasFailed() const { return nodes.empty(); }
};
