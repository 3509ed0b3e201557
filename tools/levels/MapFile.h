/*
 * Declares the step from a generated level to its map descriptor.
 */
#pragma once

#include "GeneratedLevel.h"

#include "maps/MapDescriptorDataV1.h"

MapDescriptorDataV1 MakeMap(const GeneratedLevel& level);
