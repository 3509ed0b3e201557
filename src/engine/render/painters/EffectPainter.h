/*
 * Holds the programs, buffers and textures for drawing one frame's effects, reused from frame to
 * frame.
 */
#pragma once

#include "engine/render/Effects.h"
#include "engine/render/painters/AtlasTexture.h"
#include "engine/render/painters/SolidPainter.h"
#include "engine/render/painters/TextureCard.h"

/// Draws whatever is see-through or shines: smoke, lines, glow.
class EffectPainter
{
public:
    EffectPainter();
    void Draw(Effects& effects, SolidPainter& solids); // expects blending to be on

private:
    void DrawTriangles(const std::vector<Effects::Corner>& corners) const;
    void DrawSigns(const std::vector<Effects::Sign>& signs);

    GlHandle glowArrays{GlHandle::Arrays}, glowValues{GlHandle::Buffer}, lineArrays{GlHandle::Arrays},
        lineCorners{GlHandle::Buffer};
    // letter and picture come from the same shader source; picture is built with PICTURE defined.
    GlProgram glow, line, letter, picture;
    AtlasTexture atlas;
    TextureCard textures;
    // Scratch list for one row of puffs, refilled within Draw.
    InstanceList puffs;
};
