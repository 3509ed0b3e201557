/*
 * Draws a frame's see-through things in a fixed order: puffs, lines, signs, then glows. Puffs go
 * through the solid painter, sorted from far to near; lines and signs share one vertex array and
 * buffer, refilled for each draw; glows are instanced and added up. Draw changes the blend
 * function and leaves culling off, so what is drawn afterwards has to set its own state.
 */
#include "engine/render/painters/EffectPainter.h"

#include "engine/render/meshes/Solid.h"

#include <epoxy/gl.h>

#include <algorithm>

EffectPainter::EffectPainter() : glow("glow"), line("line"), letter("sign"), picture("sign", {{"PICTURE", 1}})
{
    constexpr int disc = sizeof(Effects::Glow), corner = sizeof(Effects::Corner);
    glBindVertexArray(glowArrays);
    glBindBuffer(GL_ARRAY_BUFFER, glowValues);
    // The last value makes these advance once per glow instead of once per corner, to match the
    // instanced draw.
    GlLayout{3, 4, GL_FLOAT, disc, offsetof(Effects::Glow, middle), 1}.Apply();
    GlLayout{4, 4, GL_FLOAT, disc, offsetof(Effects::Glow, color), 1}.Apply();
    glBindVertexArray(lineArrays);
    glBindBuffer(GL_ARRAY_BUFFER, lineCorners);
    GlLayout{0, 3, GL_FLOAT, corner, offsetof(Effects::Corner, position)}.Apply();
    GlLayout{1, 4, GL_UNSIGNED_BYTE, corner, offsetof(Effects::Corner, color)}.Apply();
    GlLayout{2, 2, GL_FLOAT, corner, offsetof(Effects::Corner, art)}.Apply();
}

void EffectPainter::Draw(Effects& effects, SolidPainter& solids)
{
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Blending needs the farthest first. This reorders the caller's list in place.
    std::ranges::sort(effects.puffs, std::greater(), &Effects::Puff::distance);
    // Only neighbours of one form share a draw call, or the order by distance would break: forms
    // A, A, B, A take three calls.
    for (std::size_t i = 0; i < effects.puffs.size();) // in rows of one form
    {
        const int solid = effects.puffs[i].solid;
        // Resetting the count keeps the list's memory for the next row and frame.
        for (puffs.count = 0; i < effects.puffs.size() && effects.puffs[i].solid == solid; ++i)
            puffs.Add() = effects.puffs[i].instance;
        solids.Draw(solid, Lighting::Plain, puffs, SolidPainter::Pass::Puffs);
    }
    glDisable(GL_CULL_FACE);

    line.Use();
    DrawTriangles(effects.corners);
    DrawSigns(effects.signs);
    if (!effects.glows.empty())
    {
        // Adding gives the same sum in any order, so glows need no sorting; the target's alpha
        // stays as it is.
        glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); // light is never opaque
        glow.Use();
        glBindVertexArray(glowArrays);
        glBindBuffer(GL_ARRAY_BUFFER, glowValues);
        glBufferData(GL_ARRAY_BUFFER, effects.glows.size() * sizeof(Effects::Glow), effects.glows.data(),
                     GL_STREAM_DRAW);
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<int>(effects.glows.size()));
    }
}

void EffectPainter::DrawTriangles(const std::vector<Effects::Corner>& corners) const
{
    // Lets Draw pass empty lists without checking.
    if (corners.empty())
        return;
    glBindVertexArray(lineArrays);
    glBindBuffer(GL_ARRAY_BUFFER, lineCorners);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Effects::Corner)),
                 corners.data(), GL_STREAM_DRAW);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<int>(corners.size()));
}

void EffectPainter::DrawSigns(const std::vector<Effects::Sign>& signs)
{
    glActiveTexture(GL_TEXTURE0 + GlProgram::Picture);
    // Without a sampler object on the unit, each texture's own filtering and edges apply.
    glBindSampler(GlProgram::Picture, 0);
    for (const Effects::Sign& sign : signs)
    {
        (sign.picture ? picture : letter).Use();
        if (sign.picture)
            textures.Bind(*sign.picture);
        else
            atlas.Bind();
        // Each sign is drawn on its own, since the next may need another program or texture on the
        // same unit.
        DrawTriangles(sign.corners);
    }
}
