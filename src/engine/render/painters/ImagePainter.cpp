/*
 * Redirects a camera's drawing into a picture in between and afterwards brings that to the
 * camera's target through its image effects. Begin decides whether this detour is needed; only if
 * it answers true may End follow, which reads what was drawn meanwhile. Each effect is one pass
 * over the whole picture, and two pictures take turns as source and destination until the last
 * pass goes to the target. Programs are compiled when first used and then kept by name.
 */
#include "engine/render/painters/ImagePainter.h"

#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Material.h"
#include "engine/render/RenderQuality.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Guard.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

namespace
{
std::vector<Ref<ImageEffect>> FindEffects(const Camera& camera)
{
    std::vector<Ref<ImageEffect>> effects = camera.GetGameObject().FindComponents<ImageEffect>();
    std::erase_if(effects, [](const Ref<ImageEffect>& effect) { return !effect->IsActiveAndEnabled(); });
    return effects;
}

/// Makes it anew when the size has changed.
Picture& Fit(Ref<Picture>& picture, const Vector2& size)
{
    // A size of zero, as of a minimised window, still gives a picture of one pixel.
    const int width = std::max(static_cast<int>(size.x), 1), height = std::max(static_cast<int>(size.y), 1);
    // Destroying the picture empties the reference to it, so the next test makes a new one.
    if (picture && (picture->width != width || picture->height != height))
        DestroyNow(*picture);
    if (!picture)
        picture = Picture::Create(width, height);
    return *picture;
}
} // namespace

void ImagePainter::BindTarget(const Camera& camera)
{
    if (camera.target)
        return camera.target->Begin();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y));
}

bool ImagePainter::Begin(const Camera& camera)
{
    // Any other camera adds to what its target already holds, and a picture in between would lack
    // that.
    const bool isWhole = camera.clear == ClearMode::Sky || camera.clear == ClearMode::Color;
    // Only the screen is drawn at a reduced scale; a camera with its own picture keeps that
    // picture's size.
    const float scale = camera.target ? 1 : RenderQuality::scale;
    const std::vector<Ref<ImageEffect>> effects = FindEffects(camera);
    if (!isWhole || (scale == 1 && effects.empty()))
        return false;
    for (const Ref<ImageEffect>& effect : effects)
        Guard(*effect, "PreparePicture", [&] { effect->PreparePicture(); });
    Fit(drawn, camera.GetSize() * scale).Begin();
    return true;
}

void ImagePainter::End(const Camera& camera)
{
    const std::vector<Ref<ImageEffect>> effects = FindEffects(camera);
    // Fetched before the loop, because after the first swap drawn is a picture that holds no depth
    // of the scene.
    const unsigned depth = drawn->GetDepth();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // With three effects the first goes from drawn to passed, the swap makes its result the source
    // of the second, and the third writes to the target. Destinations have the camera's full size,
    // so a smaller drawing is enlarged by the first pass.
    for (std::size_t i = 0; i < effects.size(); ++i)
    {
        if (i + 1 == effects.size())
            BindTarget(camera);
        else
            Fit(passed, camera.GetSize()).Begin();
        Pass(&*effects[i], *drawn, depth, camera);
        std::swap(drawn, passed);
    }
    // Without effects, the drawing was merely made at another scale and needs one plain copy.
    if (effects.empty())
    {
        BindTarget(camera);
        Pass(nullptr, *drawn, depth, camera);
    }
}

const GlProgram& ImagePainter::UseProgram(const std::string& name)
{
    // The lookup creates an empty entry for a new name, which is then filled once.
    std::unique_ptr<GlProgram>& program = programs[name];
    if (!program)
        program = std::make_unique<GlProgram>("image", std::vector<GlProgram::Define>(), "effects/" + name);
    program->Use();
    return *program;
}

/// Its own textures lie in the units that follow those of the programs.
void ImagePainter::UseValues(const GlProgram& program, const Material& material)
{
    for (const auto& [name, value] : material.GetOthers())
        program.Set(name.c_str(), value);
    // Starting behind the fixed units keeps a material's textures from displacing the picture and
    // the depth, which Pass binds afterwards.
    int unit = GlProgram::UnitCount;
    for (const auto& [name, texture] : material.GetTextures())
    {
        program.Set(name.c_str(), unit);
        glActiveTexture(GL_TEXTURE0 + unit++);
        if (texture)
            textures.Bind(*texture);
    }
}

void ImagePainter::Pass(const ImageEffect* effect, Picture& from, unsigned depth, const Camera& camera)
{
    const GlProgram& program = UseProgram(effect ? effect->program : "copy");
    program.Set("clip", Vector2{camera.nearClipPlane, camera.farClipPlane});
    if (effect && effect->material)
        UseValues(program, *effect->material);
    const auto bind = [](GlProgram::TextureUnit unit, unsigned texture) {
        glActiveTexture(GL_TEXTURE0 + unit);
        // A sampler left in this unit by earlier drawing would override the texture's own
        // filtering and wrapping.
        glBindSampler(unit, 0);
        glBindTexture(GL_TEXTURE_2D, texture);
    };
    bind(GlProgram::Picture, from.handle);
    bind(GlProgram::Depth, depth);
    // The core profile draws nothing without a bound vertex array, even though this single
    // triangle takes no attributes from one.
    glBindVertexArray(noArrays);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}
