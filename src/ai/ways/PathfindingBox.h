#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/navigation/BoxSettings.h"
#include "engine/scene/Component.h"

#include <vector>

/// One kind of traveller gets a graph of the part of the level that lies within it: the unit box in the space
/// of its object.
class PathfindingBox : public Component
{
public:
    static void Describe(Class<PathfindingBox>& type);

    std::string GetGraphName() const; // begins with the letter of its type
    Volume GetVolume() const;
    BoxSettings GetSettings() const;

    PathfindingBoxType type = PathfindingBoxType::Infantry;
    float cellSize = 1, characterRadius = 2, climbHeight = 0.5f; // metres; the radius counts in whole cells
    float coverPointSpacing = 0.05f;                             // metres
    float maxSlope = 35;                                         // degrees
    std::vector<Ref<PathfindingBox>> blockers;                   // closed to this graph
    bool tiled = true, automaticCellSize = true;                 // levels may say so; every graph has tiles
};
