#pragma once

#include "engine/render/Gl.h"

/// What the main light sees, as depths.
class ShadowMap
{
public:
    ShadowMap();
    void Begin() const; // empties it; what is drawn from now on goes there
    void End() const;
    void Bind() const; // so that all programs can read it

private:
    GlHandle texture{GlHandle::Texture}, target{GlHandle::Framebuffer};
};
