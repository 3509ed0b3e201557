#pragma once

#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"

class Picture;
class Texture;

/// Lays what another camera sees half transparently over the picture, wherever nothing stands before it.
class PreviewEffect : public ImageEffect, public CameraListener
{
public:
    static constexpr float PREVIEW_ALPHA = 0.6f;

    static void Describe(Class<PreviewEffect>&) {}

    void Awake() override;
    void OnDestroy() override;
    void OnPreCull() override;

    Ref<Camera> previewCamera;

private:
    void Fit(); // the picture to the screen

    Ref<Picture> picture;
    Ref<Texture> depth; // of that picture
};
