#pragma once

#include "maps/MapDescriptorDataV1.h"

/// A map with a hill, some crates and two bases, as the editor could have saved it.
MapDescriptorDataV1 MakeSmallMap();
/// The same with something of every kind, also a layer and materials that nobody needs.
MapDescriptorDataV1 MakeRichMap();
MapDescriptorDataV1 MakeForest(int trees); // the same with so many things on it
