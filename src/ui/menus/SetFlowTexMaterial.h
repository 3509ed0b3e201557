#pragma once

#include "engine/math/Vector2.h"
#include "engine/ui/Graphic.h"

class Texture;

/// A gleam that runs across the image beside it, again and again.
class SetFlowTexMaterial : public Graphic
{
public:
    static void Describe(Class<SetFlowTexMaterial>& type);

    SetFlowTexMaterial() { raycastTarget = false; }
    void Draw(CanvasPen& pen) override;

    Ref<Texture> flowTex;
    Color tintCol;
    float speed = 2; // images a second
    Vector2 tiling{1, 1};
    float amScale = 0.05f; // of its strength that never goes
    float width = 1;       // of the gleam, in images
};
