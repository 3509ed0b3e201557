#pragma once

#include "engine/render/painters/AtlasTexture.h"
#include "engine/render/painters/TextureCard.h"

struct DrawList;

/// Hands a draw list to the graphics card, over whatever has been drawn.
class CanvasPainter
{
public:
    CanvasPainter();
    ~CanvasPainter();
    CanvasPainter(const CanvasPainter&) = delete;

    void Paint(const DrawList& list);       // where cameras or pictures have drawn last
    void PaintScreen(const DrawList& list); // whatever they have done

private:
    void GrowIndices(int quads);

    unsigned program = 0, arrays = 0, corners = 0, indices = 0;
    int screenPlace = 0, quads = 0;
    AtlasTexture atlas;
    TextureCard pictures;
};
