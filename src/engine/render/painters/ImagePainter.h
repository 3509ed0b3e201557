#pragma once

#include "engine/render/Picture.h"
#include "engine/render/painters/Gl.h"
#include "engine/render/painters/TextureCard.h"
#include "engine/scene/Ref.h"

#include <map>
#include <memory>

class Camera;
class ImageEffect;

/// Takes pictures that aren't finished when they have been drawn: those with image effects, and those that
/// are drawn smaller than they are shown.
class ImagePainter
{
public:
    static void BindTarget(const Camera& camera); // the screen or its picture
    bool Begin(const Camera& camera); // false: the picture needs nothing more, and nothing has begun
    void End(const Camera& camera);

private:
    void Pass(const ImageEffect* effect, Picture& from, unsigned depth, const Camera& camera);
    const GlProgram& UseProgram(const std::string& name);
    void UseValues(const GlProgram& program, const class Material& material);

    Ref<Picture> drawn, passed;
    std::map<std::string, std::unique_ptr<GlProgram>> programs;
    GlHandle noArrays{GlHandle::Arrays};
    TextureCard textures;
};
