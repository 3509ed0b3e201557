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
    void Collect(const View& view);

    GlProgram program;
    Batches chosen;
    std::size_t turn = 0; // counts pictures
};
