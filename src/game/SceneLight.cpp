/*
 * Sums up a level's light as one ambient colour and one sun, which ParticlesAmbientColor blends
 * in. OnLevelConstructed has UpdateSceneLight gather both; IsInSunlight then uses the stored sun.
 */
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"

namespace
{
Color Scale(const Color& color, float strength)
{
    return {color.r * strength, color.g * strength, color.b * strength, 1};
}

Color GetAmbientColor(const RenderSettings& scene)
{
    const Color &above = scene.ambientSkyColor, &sides = scene.ambientEquatorColor,
                &below = scene.ambientGroundColor;
    if (scene.ambientMode == AmbientMode::Flat)
        return Scale(above, 1);
    // The mean of three colours, times the intensity: reds of 0.6, 0.3 and 0.3 at intensity 1 give
    // 0.4.
    return Scale({above.r + sides.r + below.r, above.g + sides.g + below.g, above.b + sides.b + below.b},
                 scene.ambientIntensity / 3);
}
} // namespace

void GameManager::UpdateSceneLight()
{
    sceneAmbientColor = GetAmbientColor(RenderSettings::Get());
    sceneSunlight = {};
    float strongest = 0;
    EachActive<Light>([&](Light& light) {
        // Starting from 0 and asking for more means that a sun of no intensity never counts, and
        // that of two equals the first stays.
        if (light.kind == LightKind::Sun && light.intensity > strongest)
        {
            strongest = light.intensity;
            sceneSunlight = light;
        }
        if (IsIngame())
            light.cullingMask = light.cullingMask & ~Layer::Studio;
    });
    if (sceneSunlight)
        sceneSunlightColor = Scale(sceneSunlight->color, sceneSunlight->intensity);
}

bool GameManager::IsInSunlight(const Vector3& position)
{
    const Ref<Light> sun = instance->sceneSunlight;
    // The ray runs from the position against the light's direction; a level without a sun counts
    // as lit.
    return !sun || !Physics::Raycast({position, -sun->GetTransform().GetForward()}, 9999, Layers::lifeless);
}
