#pragma once

#include "engine/scene/Component.h"

#include <string>

class Material;

/// Passes the finished picture of the camera beside it through a program from content/shaders/effects. The
/// material hands all its named values to that program.
class ImageEffect : public Component
{
public:
    static void Describe(Class<ImageEffect>& type);

    virtual void PreparePicture() {} // last chance to change the values

    std::string program;
    Ref<Material> material;
};

/// Blurs what is nearer or farther than the focus.
class DepthOfField : public ImageEffect
{
public:
    static void Describe(Class<DepthOfField>& type);

    void OnEnable() override;
    void OnDestroy() override;
    void PreparePicture() override;

    float focalDistance = 10; // metres
    float focalLength = 0.5f; // 0 to 2: how soon things blur
    float aperture = 0.5f;    // 0 to 1: how much
};
