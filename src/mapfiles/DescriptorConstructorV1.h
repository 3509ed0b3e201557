#pragma once

#include "mapfiles/MapDescriptorDataV1.h"

struct MapDescriptorSettings
{
    bool savePathfinding = false;
    bool isAutosave = false;
};

/// Writes down the scene that the editor has open.
class DescriptorConstructorV1
{
public:
    /// All that a map has besides the things that stand on it.
    static void EncodeSurroundings(MapDescriptorDataV1& descriptor, const MapDescriptorSettings& settings);
};
