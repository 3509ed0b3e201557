#pragma once

#include "engine/render/painters/SolidPainter.h"

class OutlineEffect;

/// Draws the outlines of chosen objects over a finished picture.
class OutlinePainter
{
public:
    OutlinePainter();
    void Draw(const OutlineEffect& effect, const View& view, SolidPainter& solids);

private:
    GlProgram program;
    Batches chosen;
};
