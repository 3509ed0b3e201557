#pragma once

#include "engine/math/Vector3.h"

#include <vector>

class Terrain;

/// The shadows that hills throw over the land: for each place the height below which the sun doesn't reach.
class HillShade
{
public:
    /// Answers whether anything has changed. Light without a direction comes from everywhere.
    bool Update(const Terrain& terrain, const Vector3& lightDirection, bool hasGroundChanged);

    float GetSunlight(const Vector3& place) const; // relative to the terrain; 0 to 1

private:
    void Sweep(const Terrain& terrain);
    float At(int x, int z) const;

    Vector3 direction;
    float size = 1;
    int side = 0; // coarser than large grids, since these shadows are soft
    std::vector<float> shadows;
};
