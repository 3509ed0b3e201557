#pragma once

#include "engine/render/painters/SolidPainter.h"

class Outline;
class OutlineEffect;

/// Draws the outlines of chosen objects over a finished picture.
class OutlinePainter
{
public:
    OutlinePainter();
    /// Before the picture is drawn. So many that their lines would only cover each other are tinted instead.
    void Prepare();
    void Draw(const OutlineEffect& effect, const View& view, SolidPainter& solids);

private:
    GlProgram program;
    std::vector<Outline*> outlines; // those that get lines
    Batches chosen;
    std::size_t turn = 0; // counts pictures
};
