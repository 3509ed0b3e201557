#pragma once

#include "maps/MapDescriptorDataV1.h"

/// An island with hills and beaches on which nothing stands yet. Each number makes another one.
MapDescriptorDataV1 MakeNewMap(unsigned seed);

/// Opens one in the editor. It has no file until somebody saves it.
void OpenNewMap();
