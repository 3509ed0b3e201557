#pragma once

#include <string>
#include <vector>

struct MapDescriptorDataV1;

/// What a new map can look like. Light, materials and air are those of one of the game's levels.
struct Landscape
{
    static const std::vector<Landscape>& GetAll();

    const char *biome, *level;
    const char *ground, *shore, *steep; // materials of that level
    float hills;                        // metres
};

/// Bare land in the sea; each seed gives another one.
MapDescriptorDataV1 MakeNewMap(unsigned seed, const Landscape& landscape = Landscape::GetAll()[0],
                               int size = 1024);
void OpenNewMap(const MapDescriptorDataV1& map);
