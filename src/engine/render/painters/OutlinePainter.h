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
    bool isCrowd = false; // so many that each is only tinted
    std::size_t turn = 0; // counts pictures
};
