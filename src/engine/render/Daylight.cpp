/*
 * Works out the light of the moment from the scene's settings, sky material and main light, and
 * keeps it for the whole picture. Find fills the sky first, then the ambient light, which in
 * skybox mode is mixed from that sky, and last what depends on both, such as lamps and darkness.
 * Update stores the result in one shared value; GetNow and GetSunlight read it, so before the
 * first Update they meet only the defaults.
 */
#include "engine/render/Daylight.h"

#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Terrain.h"
#include "engine/render/painters/Clouds.h"
#include "engine/scene/Active.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float skyStrength = 1.35f; // the sky shines more than paper can

Daylight now;

float GetBrightness(const Vector3& light)
{
    return Dot(light, {0.3f, 0.6f, 0.1f});
}

/// A low sun shines through so much air that only red is left of it.
Vector3 Redden(const Vector3& light, float evening, const Vector3& left)
{
    // Evening 0 leaves the light as it is, 1 multiplies it by what is left. A share above 1
    // strengthens: {2, 0.5, 0.41} doubles red and halves green.
    return light * Lerp(Vector3{1, 1, 1}, left, evening);
}

void FindSky(Daylight& day, const Material& sky, const Vector3& sun, float height, const Color& fog)
{
    const auto get = [&](const char* property, const Color& usual) {
        return ToLight(sky.HasProperty(property) ? sky.GetColor(property) : usual);
    };
    const auto number = [&](const char* property, float usual) {
        return sky.HasProperty(property) ? sky.GetFloat(property) : usual;
    };
    constexpr float usualExposure = 1.3f;
    // The usual tint of 0.5 becomes 0.25 as light, so the 4 brings it back to 1, and the usual
    // exposure cancels out: an unchanged sky gets just skyStrength.
    const Vector3 light = get("_SkyTint", {0.5f, 0.5f, 0.5f, 1}) *
                          (4 * skyStrength * number("_Exposure", usualExposure) / usualExposure);
    // The floor of 0.1 keeps a sun at or below the horizon from dividing by zero or turning the
    // air negative.
    const float air = number("_AtmosphereThickness", 1) / std::max(height, 0.1f);
    const float disc = number("_SunSize", 0.04f);
    const float shine = Clamp01(GetBrightness(sun)); // the moon is too weak for an evening
    // With a thickness of 1, evening begins below a height of 1 / 2.2 = 0.45 and is complete at 1
    // / 4 = 0.25.
    const float evening = SmoothStep(0, 1, (air - 2.2f) / 1.8f) * shine;
    day.zenith = Redden(get("_Zenith", {0.211f, 0.502f, 0.826f, 1}) * light, evening, {2, 0.5f, 0.41f});
    day.horizon = Redden(get("_Horizon", {0.577f, 0.816f, 0.981f, 1}) * light, evening, {1.9f, 0.55f, 0.31f});
    day.underfoot = get("_GroundColor", {0.37f, 0.35f, 0.34f, 1});
    day.haze = Redden(ToLight(fog) * skyStrength, evening, {1.07f, 0.43f, 0.35f});
    day.sunSize = 0.375f * disc * disc;
    // All stars show up to a zenith brightness of 0.03, none from 0.09 on.
    day.stars = 1 - SmoothStep(0, 1, (GetBrightness(day.zenith) - 0.03f) / 0.06f);
}

// Needs the zenith, horizon and underfoot that FindSky has set. Trilight has no branch, as it
// takes the three colours as they are.
void FindAmbient(Daylight& day, const RenderSettings& settings)
{
    const float strength = settings.ambientIntensity;
    day.fromAbove = ToLight(settings.ambientSkyColor) * strength;
    day.fromSides = ToLight(settings.ambientEquatorColor) * strength;
    day.fromBelow = ToLight(settings.ambientGroundColor) * strength;
    if (settings.ambientMode == AmbientMode::Flat)
        day.fromSides = day.fromBelow = day.fromAbove;
    if (settings.ambientMode == AmbientMode::Skybox)
    {
        day.fromAbove = Lerp(day.zenith, day.horizon, 0.4f) * (0.8f * strength);
        day.fromBelow = day.underfoot * (GetBrightness(day.fromAbove) * 3 * strength);
        day.fromSides = (day.fromAbove + day.fromBelow) * 0.5f;
    }
}
} // namespace

Vector3 ToLight(const Color& color)
{
    return {color.r * color.r, color.g * color.g, color.b * color.b};
}

Daylight Daylight::Find()
{
    static const Material& clearDay = *new Material;
    const RenderSettings& settings = GetActive<RenderSettings>();
    const Light* const sun = Light::FindMain();
    const bool isHigh = sun && sun->kind == LightKind::Sun;
    const float height = isHigh ? -sun->GetTransform().GetForward().y : 1;
    const Vector3 shine = isHigh ? sun->GetLight() : Vector3();

    Daylight day;
    FindSky(day, settings.skybox ? *settings.skybox : clearDay, shine, height, settings.fogColor);
    FindAmbient(day, settings);
    // Never zero, as it divides below: a brightest channel of 3 is scaled by 0.5, so that the haze
    // stays within 1.5.
    const float brightest = std::max({shine.x, shine.y, shine.z, 1e-3f});
    const float veil = Clamp01(GetBrightness(shine)); // the moon hardly lights the air
    day.hazeTowardsSun = isHigh ? shine * (std::min(0.81f, 1.5f / brightest) * veil * veil) : day.haze;

    const float onGround = GetBrightness(day.fromAbove) + GetBrightness(shine) * std::max(height, 0.0f);
    // Lamps keep full strength up to 0.22 on the ground, have 0.59 at 1 and never fall below 0.25.
    day.lampStrength = std::clamp(1.12f - 0.53f * onGround, 0.25f, 1.0f);
    day.isDark = onGround < 1;
    day.hasSun = isHigh;
    if (isHigh)
        day.sunlightDirection = sun->GetTransform().GetForward();
    // Clouds cast no shade while the sun is below 0.3, and their full shade from 0.5 on.
    if (const Clouds* const clouds = FindActive<Clouds>())
        day.cloudShade = clouds->shade * SmoothStep(0, 1, (height - 0.3f) / 0.2f);
    return day;
}

void Daylight::Update()
{
    now = Find();
}

const Daylight& Daylight::GetNow()
{
    return now;
}

float Daylight::GetSunlight(const Vector3& place)
{
    constexpr float cloudHeight = 150;
    const float shade = now.cloudShade;
    if (place.y > cloudHeight)
        return 1;
    const Terrain* const terrain = FindActive<Terrain>();
    const float pastHills = terrain ? terrain->GetSunlight(place) : 1;
    if (shade == 0)
        return pastHills;
    // The same waves as clouded() in the shaders.
    const float drift = static_cast<float>(Time::now) * 0.012f, x = place.x * 0.011f + drift,
                z = place.z * 0.011f + drift;
    // Waves up to 0.05 are clear sky, from 0.5 on full cloud: a shade of 0.6 then lets 0.4
    // through.
    const float waves =
        std::sin(x + 1.7f * std::sin(z * 0.8f)) * std::sin(z * 1.2f - 1.3f * std::sin(x * 0.7f));
    return pastHills * (1 - shade * SmoothStep(0, 1, (waves - 0.05f) / 0.45f));
}
