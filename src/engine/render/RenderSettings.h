#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"

class Light;
class Material;

enum class AmbientMode
{
    Skybox, // follows from the sky
    Trilight,
    Flat // the sky's colour from all sides
};
void Describe(Enum<AmbientMode>& type);

enum class FogMode
{
    Haze, // clear nearby, thicker at sea level
    Linear,
    Exponential,
    ExponentialSquared
};
void Describe(Enum<FogMode>& type);

/// Corrects the colours of the whole picture. Most values run from -100 to 100.
struct ColorGrading
{
    static void Describe(Class<ColorGrading>& type);

    float temperature = 0, tint = 0, hueShift = 0, saturation = 0;
    float brightness = -3, contrast = 10;
    float bloomIntensity = 1, bloomThreshold = 0.9f; // of the shine around lights
};

/// What lights a scene beside its lamps: the light from all sides, the air, the sky. The defaults are a clear
/// noon.
class RenderSettings : public Component
{
public:
    static void Describe(Class<RenderSettings>& type);

    /// The scene's own; a scene without any gets them now.
    static RenderSettings& Get();

    AmbientMode ambientMode = AmbientMode::Trilight;
    Color ambientSkyColor{0.6f, 0.735f, 0.917f, 1}, ambientEquatorColor{0.592f, 0.663f, 0.768f, 1},
        ambientGroundColor{0.583f, 0.583f, 0.583f, 1};
    float ambientIntensity = 1;

    bool fog = true;
    FogMode fogMode = FogMode::Haze;
    Color fogColor{0.655f, 0.852f, 0.981f, 1};
    float fogDensity = 0.0011f;                        // per metre
    float fogStartDistance = 0, fogEndDistance = 1000; // of linear fog

    Ref<Material> skybox; // none: a clear day
    Ref<Light> sun;       // none: the strongest light with shadows
    ColorGrading grading;
};
