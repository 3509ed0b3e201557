#pragma once

#include "maps/MapDescriptorDataV1.h"

/// A map with a hill, some crates and two bases, as the editor could have saved it.
MapDescriptorDataV1 MakeSmallMap();
MapDescriptorDataV1 MakeForest(int trees); // the same with so many things on it
