#pragma once

#include "engine/render/painters/Gl.h"
#include "engine/render/painters/View.h"

class Camera;

/// What the main light sees, as depths.
class ShadowMap
{
public:
    ShadowMap();

    /// Whether it has to be drawn anew. From high above, where a picture shows many but small shadows, an
    /// older one serves for some frames, and without a graphics card for two; then it says how that one lies.
    bool IsOld(const Camera& camera, ShadowView& shadow);
    void Begin() const; // empties it; what is drawn from now on goes there
    void End() const;
    void Bind() const; // so that all programs can read it

private:
    ShadowView drawn;
    std::uint64_t drawnFor = 0; // the camera's id
    int age = 0;                // pictures
    GlHandle texture{GlHandle::Texture}, target{GlHandle::Framebuffer};
};
