/*
 * Blackens the sun just before this camera renders and gives it its colour back straight after, so
 * other cameras keep their sunlight.
 */
#include "player/cameras/FPLightIntensity.h"

#include "engine/render/Light.h"
#include "game/GameManager.h"

void FPLightIntensity::OnPreCull()
{
    sunlight = isInShadow ? GameManager::instance->sceneSunlight : Ref<Light>();
    if (!sunlight)
        return;
    originalColor = sunlight->color;
    sunlight->color = {0, 0, 0, 1};
}

void FPLightIntensity::OnPostRender()
{
    // Asks sunlight and not isInShadow, which may have changed since OnPreCull.
    if (sunlight)
        sunlight->color = originalColor;
}
