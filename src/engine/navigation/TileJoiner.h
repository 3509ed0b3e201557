#pragma once

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Tile.h"

/// Puts the tiles of a box together, in the world's space, with ways across their borders.
NavMesh JoinTiles(const BoxSettings& settings, const TileGrid& grid, const std::vector<Tile>& tiles);
