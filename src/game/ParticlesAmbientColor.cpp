/*
 * Tints the particles on the same object once, from the ambient and sun colours that
 * GameManager::UpdateSceneLight gathers. Start launches Tint, which waits for that light and then
 * passes both particle colours through Blend. Blend scales the colour it is given, so a second run
 * would tint the tint.
 */
#include "game/ParticlesAmbientColor.h"

#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"

#include <algorithm>

void ParticlesAmbientColor::Describe(Class<ParticlesAmbientColor>& type)
{
    type.Field("minAmbienceColor", &ParticlesAmbientColor::minAmbienceColor);
    type.Field("weight", &ParticlesAmbientColor::weight);
    type.Field("ambientIntensity", &ParticlesAmbientColor::ambientIntensity);
    type.Field("sunlightIntensity", &ParticlesAmbientColor::sunlightIntensity);
    type.Field("useSunlightRaycast", &ParticlesAmbientColor::useSunlightRaycast);
}

void ParticlesAmbientColor::Start()
{
    StartRoutine(Tint());
}

Color ParticlesAmbientColor::Blend(const Color& color) const
{
    const GameManager& game = *GameManager::instance;
    const bool isLit = !useSunlightRaycast || GameManager::IsInSunlight(GetTransform().GetPosition());
    const Color &around = game.sceneAmbientColor, &least = minAmbienceColor;
    const Color ambient{std::max(around.r, least.r), std::max(around.g, least.g), std::max(around.b, least.b),
                        around.a};
    const Color light =
        ambient * ambientIntensity + game.sceneSunlightColor * (isLit ? sunlightIntensity : 0);
    // With grey ambience 0.2, a sun of 0.8, both intensities 1 and weight 0.5, a white particle
    // stays white in the sun and drops to 0.6 in shade, halfway between 1 and 0.2.
    return Lerp(color, color * light, weight);
}

Routine ParticlesAmbientColor::Tint()
{
    if (!GameManager::IsIngame())
        co_await NextFrame();
    co_await Seconds(0.1f); // levels get their light just after their things have started
    auto& particles = GetComponent<Particles>();
    particles.color = Blend(particles.color);
    particles.endColor = Blend(particles.endColor);
}
