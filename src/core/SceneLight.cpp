#include "core/GameManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/Sky.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"

namespace
{
Color ToColor(const Vector3& light)
{
    return {light.x, light.y, light.z, 1};
}
} // namespace

void GameManager::UpdateSceneLight()
{
    const Sky& sky = GetActive<Sky>();
    sceneAmbientColor = ToColor((sky.lightFromAbove + sky.lightFromBelow) / 2);

    sceneSunlight = {};
    float strongest = 0;
    EachActive<Light>([&](Light& light) {
        if (light.kind == LightKind::Sun && light.intensity > strongest)
        {
            strongest = light.intensity;
            sceneSunlight = light;
        }
    });
    if (sceneSunlight)
        sceneSunlightColor = ToColor(sceneSunlight->color * sceneSunlight->intensity);
}

bool GameManager::IsInSunlight(const Vector3& position)
{
    const Ref<Light> sun = instance->sceneSunlight;
    return !sun || !Physics::Raycast({position, -sun->GetTransform().GetForward()}, 9999, SUNLIGHT_RAY_MASK);
}
