#pragma once

#include "engine/scene/Behaviour.h"

#include <vector>

class Picture;

/// A camera that takes small pictures of things for lists.
class AssetPreviewTextureRenderer : public Behaviour
{
public:
    static constexpr int PREVIEW_TEXTURE_DIMENSIONS = 128;

    void Awake() override { instance = *this; }
    void OnDestroy() override;

    Ref<Picture> Render(GameObject& model); // turns it, and puts it elsewhere

    static inline Ref<AssetPreviewTextureRenderer> instance;

private:
    std::vector<Ref<Picture>> pictures;
};
