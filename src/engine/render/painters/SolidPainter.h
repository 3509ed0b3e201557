#pragma once

#include "engine/render/painters/Batches.h"
#include "engine/render/painters/LitProgram.h"

#include <span>
#include <vector>

/// Draws primitives and run-time meshes: one instanced call for all that share a geometry.
class SolidPainter
{
public:
    enum class Pass
    {
        Color,
        Shadow,
        Puffs // smoke and dust, already sorted from far to near
    };

    SolidPainter();
    void Draw(const Batches& batches, Pass pass);
    void Draw(int solid, int lighting, const InstanceList& list, Pass pass);

    // With the program that is in use:
    void Draw(int solid, const InstanceList& list);
    void Draw(int solid, std::span<const Batches::Special> specials);

    int drawn = 0, triangles = 0; // since somebody set them to 0

private:
    struct Geometry
    {
        GlHandle arrays{GlHandle::Arrays}, corners{GlHandle::Buffer}, indices{GlHandle::Buffer},
            instances{GlHandle::Buffer}, weights{GlHandle::Buffer};
        unsigned version = 0;
    };

    void Upload(int solid);
    const GlProgram& UseProgram(int solid, int lighting, Pass pass);

    std::vector<Geometry> geometries;
    LitProgram smooth, faceted;
    GlProgram puff, caster;
    InstanceList specials;
};
