#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

/// Gives the particles beside it a touch of the level's light.
class ParticlesAmbientColor : public Behaviour
{
public:
    static void Describe(Class<ParticlesAmbientColor>& type);

    void Start() override;

    Color minAmbienceColor{0.05f, 0.05f, 0.05f, 1};
    float weight = 1; // of all that
    float ambientIntensity = 1, sunlightIntensity = 1;
    bool useSunlightRaycast = false; // none of the sun where something hides it

private:
    Routine Tint();
    Color Blend(const Color& color) const;
};
