/*
 * Owns one depth texture with its framebuffer and remembers for which camera and light view it was
 * last drawn. IsOld either hands that view back for reuse or notes the new one, after which the
 * caller must draw between Begin and End.
 */
#include "engine/render/painters/ShadowMap.h"

#include "engine/render/Camera.h"
#include "engine/render/painters/FrameValues.h"
#include "engine/ui/Screen.h"

#include <epoxy/gl.h>

#include <algorithm>

ShadowMap::ShadowMap()
{
    glActiveTexture(GL_TEXTURE0 + GlProgram::ShadowMap);
    glBindTexture(GL_TEXTURE_2D, texture);
    const int size = FrameValues::GetShadowSize();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT32F, size, size, 0, GL_DEPTH_COMPONENT, GL_FLOAT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // Reading now yields the result of a comparison with the stored depth, not the depth itself.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    GlClampEdges(GL_TEXTURE_2D);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
}

bool ShadowMap::IsOld(const Camera& camera, ShadowView& shadow)
{
    constexpr float high = 100; // metres
    const bool isHurried = !Screen::hasCard && !camera.target;
    const int lasting = shadow.range > high ? 4 : isHurried ? 2 : 1;
    // At a range of 40 the source may move 10 before the map is redrawn; at 2 the lower limit of 1
    // holds.
    const bool hasMoved = Length(shadow.source - drawn.source) > std::max(shadow.range / 4, 1.0f);
    // With lasting 4 the map serves three more pictures and the fourth redraws it; with 1 every
    // picture does.
    if (drawnFor != camera.GetId() || drawn.range != shadow.range || hasMoved || ++age >= lasting)
    {
        drawn = shadow;
        drawnFor = camera.GetId();
        age = 0;
        return true;
    }
    shadow = drawn;
    return false;
}

void ShadowMap::Begin() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, FrameValues::GetShadowSize(), FrameValues::GetShadowSize());
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the stored depths slightly away from the light, so that surfaces don't shade
    // themselves.
    glPolygonOffset(2, 4);
}

void ShadowMap::End() const
{
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::Bind() const
{
    glActiveTexture(GL_TEXTURE0 + GlProgram::ShadowMap);
    glBindTexture(GL_TEXTURE_2D, texture);
}
