#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Sequence.h"

#include <string>
#include <vector>

class Texture;

/// Makes bare land in the sea beside it, with hills, bays and a shore. Each seed gives another one.
class TerrainGenerator : public Behaviour
{
public:
    static void Describe(Class<TerrainGenerator>& type);

    Sequence<float> GenerateAsync(unsigned seed, float sea) const; // says which share is done

    std::vector<Ref<Texture>> ground; // what it can be painted with, the lowest first
    float hills = 75;                 // metres
    std::string level;                // of the game, whose light and air it has
};
