#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Sequence.h"

#include <string>
#include <vector>

class Texture;

/// Makes the terrain beside it bare land with hills: an island with bays, or an inland with lakes. Each seed
/// gives another one.
class TerrainGenerator : public Behaviour
{
public:
    static void Describe(Class<TerrainGenerator>& type);

    Sequence<float> GenerateAsync(unsigned seed, float sea) const; // says which share is done

    std::vector<Ref<Texture>> ground; // what it can be painted with, the lowest first
    float hills = 110;                // metres, on the largest land
    bool isIsland = true;
    float rim = 5;     // metres above the water at the borders of an inland
    std::string level; // of the game, whose light and air it has
};
