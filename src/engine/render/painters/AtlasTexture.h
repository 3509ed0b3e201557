#pragma once

#include "engine/render/painters/Gl.h"

/// The atlas of glyphs and icons on the graphics card.
class AtlasTexture
{
public:
    AtlasTexture();

    void Bind(); // to the active unit, with whatever has been added

private:
    GlHandle texture{GlHandle::Texture};
    int rows = 0, changes = 0; // that it has
};
