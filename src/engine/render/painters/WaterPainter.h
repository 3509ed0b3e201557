#pragma once

#include "engine/render/painters/LitProgram.h"

class Terrain;
class Water;

/// Draws the sea and ponds. Expects blending to be on.
class WaterPainter
{
public:
    WaterPainter();
    /// The terrain's heights have to be bound.
    void Draw(const Water& water, const Terrain* terrain, const Lighting& lighting);

private:
    GlHandle arrays{GlHandle::Arrays}, corners{GlHandle::Buffer};
    LitProgram programs;
};
