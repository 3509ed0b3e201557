#pragma once

#include "engine/render/painters/SolidPainter.h"
#include "engine/render/painters/TextureCard.h"

#include <memory>

class Material;

/// Draws what takes more than coloured triangles: textures, skeletons, glass, shine.
class SurfacePainter
{
public:
    SurfacePainter();

    void DrawOpaque(Batches& batches, SolidPainter& solids);
    void DrawClear(Batches& batches, SolidPainter& solids); // from far to near, with blending on
    void DrawShadows(const Batches& batches, SolidPainter& solids);

private:
    using Special = Batches::Special;

    void Draw(std::span<const Special> alike, SolidPainter& solids);
    const GlProgram& UseProgram(const Material& material, bool isBent);
    void UseMaterial(const GlProgram& program, const Material& material);
    void UseSkin(const std::vector<Matrix>& skin) const;

    std::unique_ptr<GlProgram> programs[3][2]; // by shader; the second ones bend
    GlProgram bentCaster;
    GlHandle skinValues{GlHandle::Buffer}, sampler{GlHandle::Sampler}, white{GlHandle::Texture};
    TextureCard textures;
};
