/*
 * Picks a scene's sun and answers whether a place lies in its light. UpdateSceneLight has to run
 * first, as IsInSunlight uses the light that it stored.
 */
#include "core/GameManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"

void GameManager::UpdateSceneLight()
{
    const RenderSettings& settings = RenderSettings::Get();
    sceneAmbientColor = Lerp(settings.ambientGroundColor, settings.ambientSkyColor, 0.5f);

    sceneSunlight = {};
    EachActive<Light>([&](Light& light) {
        // Only a sun brighter than 0 counts, and of equally bright ones the first stays.
        if (light.kind == LightKind::Sun && light.intensity > (sceneSunlight ? sceneSunlight->intensity : 0))
            sceneSunlight = light;
    });
    if (sceneSunlight)
    {
        const float strength = sceneSunlight->intensity;
        sceneSunlightColor = sceneSunlight->color * Color{strength, strength, strength, 1};
    }
}

bool GameManager::IsInSunlight(const Vector3& position)
{
    const Ref<Light> sun = instance->sceneSunlight;
    // Looks against the direction of the sunlight: a hit in the mask within 9999 means shade.
    // Without a sun each place counts as lit.
    return !sun || !Physics::Raycast({position, -sun->GetTransform().GetForward()}, 9999, SUNLIGHT_RAY_MASK);
}
