/*
 * Gives the scene's light, fog and grading settings their names for reading and writing, and finds
 * the active settings or creates them.
 */
#include "engine/render/RenderSettings.h"

#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/scene/Active.h"
#include "engine/scene/GameObject.h"

// Each word stands for one value, so changing a word breaks data that uses it.
void Describe(Enum<AmbientMode>& type)
{
    type.Value("skybox", AmbientMode::Skybox).Value("trilight", AmbientMode::Trilight);
    type.Value("flat", AmbientMode::Flat);
}

void Describe(Enum<FogMode>& type)
{
    type.Value("haze", FogMode::Haze).Value("linear", FogMode::Linear);
    type.Value("exponential", FogMode::Exponential);
    type.Value("exponentialSquared", FogMode::ExponentialSquared);
}

// A record of its own, which RenderSettings includes as its grading field. None of these numbers
// declares a range.
void ColorGrading::Describe(Class<ColorGrading>& type)
{
    type.Field("temperature", &ColorGrading::temperature);
    type.Field("tint", &ColorGrading::tint);
    type.Field("hueShift", &ColorGrading::hueShift);
    type.Field("saturation", &ColorGrading::saturation);
    type.Field("brightness", &ColorGrading::brightness);
    type.Field("contrast", &ColorGrading::contrast);
    type.Field("bloomIntensity", &ColorGrading::bloomIntensity);
    type.Field("bloomThreshold", &ColorGrading::bloomThreshold);
}

void RenderSettings::Describe(Class<RenderSettings>& type)
{
    type.Field("ambientMode", &RenderSettings::ambientMode);
    type.Field("ambientSkyColor", &RenderSettings::ambientSkyColor);
    type.Field("ambientEquatorColor", &RenderSettings::ambientEquatorColor);
    type.Field("ambientGroundColor", &RenderSettings::ambientGroundColor);
    // Multiplies the ambient light in every mode.
    type.Field("ambientIntensity", &RenderSettings::ambientIntensity);
    type.Field("fog", &RenderSettings::fog);
    type.Field("fogMode", &RenderSettings::fogMode);
    // Also colours the haze of the daylight, whether fog is on or not.
    type.Field("fogColor", &RenderSettings::fogColor);
    type.Field("fogDensity", &RenderSettings::fogDensity);
    type.Field("fogStartDistance", &RenderSettings::fogStartDistance);
    type.Field("fogEndDistance", &RenderSettings::fogEndDistance);
    // May stay empty: the daylight then uses a plain material of its own.
    type.Field("skybox", &RenderSettings::skybox);
    type.Field("sun", &RenderSettings::sun);
    type.Field("grading", &RenderSettings::grading);
}

// Always returns settings that can be changed, so callers need no check for a scene without them.
RenderSettings& RenderSettings::Get()
{
    // The search gives a const object; the cast lets callers write to the scene's own settings
    // instead of a copy.
    if (const RenderSettings* const found = FindActive<RenderSettings>())
        return const_cast<RenderSettings&>(*found);
    // Adds an object to the scene, so even a call that only wants to read can change it.
    return GameObject::Create("Render settings").AddComponent<RenderSettings>();
}
