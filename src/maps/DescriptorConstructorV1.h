#pragma once

#include "maps/MapDescriptorDataV1.h"

struct MapDescriptorSettings
{
    bool generateNavMesh = false, savePathfinding = false; // the first only together with the second
    bool isAutosave = false;
};

/// Writes down the scene that the editor has open: all that a map has besides the things that stand on it.
class DescriptorConstructorV1
{
public:
    static MapDescriptorDataV1 ConstructFromScene(const MapDescriptorSettings& settings);
};
