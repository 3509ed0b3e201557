#pragma once

#include "maps/MapDescriptorDataV1.h"

struct MapDescriptorSettings
{
    bool generateNavMesh = false, savePathfinding = false; // the first only together with the second
    bool isAutosave = false;
};

/// Writes down the scene that the editor has open.
class DescriptorConstructorV1
{
public:
    static MapDescriptorDataV1 ConstructFromScene(const MapDescriptorSettings& settings);
};
