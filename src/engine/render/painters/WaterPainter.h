#pragma once

#include "engine/render/painters/LitProgram.h"

class Terrain;
class Water;

/// Draws the sea and ponds. Expects blending to be on.
class WaterPainter
{
public:
    WaterPainter();
    void Draw(const Water& water, const Terrain* terrain,
              const Lighting& lighting); // the terrain's heights are bound

private:
    GlHandle arrays{GlHandle::Arrays}, corners{GlHandle::Buffer};
    LitProgram programs;
};
