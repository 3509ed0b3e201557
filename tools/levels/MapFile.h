#pragma once

#include "GeneratedLevel.h"

#include "mapfiles/MapDescriptorDataV1.h"

MapDescriptorDataV1 MakeMap(const GeneratedLevel& level);
