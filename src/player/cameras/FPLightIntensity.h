#pragma once

#include "engine/math/Color.h"
#include "engine/render/Camera.h"

class Light;

/// Keeps the sun off the player's weapon while he stands in the shade.
class FPLightIntensity : public Component, public CameraListener
{
public:
    void OnPreCull() override;
    void OnPostRender() override;

    bool isInShadow = false;

private:
    Ref<Light> sunlight;
    Color originalColor;
};
