/*
 * Sets a level to day or night, and changes its light for goggles and back. StartGame applies one
 * half and then notes the ambient mode and the strength of each active light. The member
 * atmosphere keeps the plain values while RenderSettings holds what is shown: ApplyNightvision
 * works from the plain ones, and ResetAtmosphere applies them again. StartGame therefore has to
 * come before both.
 */
#include "level/TimeOfDay.h"

#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/ModFailures.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/LevelColorGrading.h"
#include "level/ReflectionProber.h"

#include <utility>

void Atmosphere::Describe(Class<Atmosphere>& type)
{
    type.Field("sky", &Atmosphere::sky);
    type.Field("equator", &Atmosphere::equator);
    type.Field("ground", &Atmosphere::ground);
    type.Field("fogDensity", &Atmosphere::fogDensity);
    type.Field("fog", &Atmosphere::fog);
    type.Field("skyboxMaterial", &Atmosphere::skyboxMaterial);
}

Atmosphere Atmosphere::FromRenderSettings()
{
    const RenderSettings& scene = RenderSettings::Get();
    // The values go by position, and the density of the fog stands before its colour. The skybox
    // is the scene's own material, not a copy.
    return {scene.ambientSkyColor,    scene.ambientEquatorColor,
            scene.ambientGroundColor, scene.fogDensity,
            scene.fogColor,           scene.skybox};
}

void Atmosphere::InstantiateSkyboxMaterial()
{
    // OnDestroy destroys this material, so it has to be a copy and not the one the level shares.
    if (skyboxMaterial)
        skyboxMaterial = skyboxMaterial->Copy();
}

void TimeOfDay::Describe(Class<TimeOfDay>& type)
{
    type.Field("editorDayAtmosphere", &TimeOfDay::editorDayAtmosphere);
    type.Field("nightAtmosphere", &TimeOfDay::nightAtmosphere);
    type.Field("isMapEditorScene", &TimeOfDay::isMapEditorScene);
}

void TimeOfDay::Awake()
{
    instance = *this;
    if (isMapEditorScene)
        InstantiateSkyboxes();
}

void TimeOfDay::InstantiateSkyboxes()
{
    // The first call finds false and goes on; later ones stop here. Otherwise the copies would be
    // copied again and the first ones lost to OnDestroy.
    if (std::exchange(skyboxesInstantiated, true))
        return;
    editorDayAtmosphere.InstantiateSkyboxMaterial();
    nightAtmosphere.InstantiateSkyboxMaterial();
}

void TimeOfDay::OnDestroy()
{
    // Without the flag the materials are not copies and must be left alone.
    if (skyboxesInstantiated)
        for (const Atmosphere* own : {&editorDayAtmosphere, &nightAtmosphere})
            if (own->skyboxMaterial)
                DestroyNow(*own->skyboxMaterial);
}

Ref<Light> TimeOfDay::FindLight(const char* half, bool alsoWhenOff) const
{
    const Transform* const child = GetTransform().FindChild(half);
    return child ? child->GetGameObject().FindInChildren<Light>(alsoWhenOff) : nullptr;
}

bool TimeOfDay::IsDay() const
{
    const Transform* const day = GetTransform().FindChild("Day");
    // Asks for the object's own switch, whatever its parents are. A level without a Day object
    // does not count as day.
    return day && day->GetGameObject().IsActiveSelf();
}

void TimeOfDay::SwitchTo(bool day)
{
    // A half that the level lacks is passed over.
    for (const auto& [half, isOn] : {std::pair{"Day", day}, {"Night", !day}})
        if (Transform* const child = GetTransform().FindChild(half))
            child->GetGameObject().SetActive(isOn);
}

void TimeOfDay::StartGame()
{
    const bool isNight = CurrentBattle::GameParameters().nightMode;
    if (isNight)
        ApplyNight();
    else
        ApplyDay(isMapEditorScene ? editorDayAtmosphere : Atmosphere::FromRenderSettings());
    RenderSettings& scene = RenderSettings::Get();
    scene.grading = LevelColorGrading::instance ? LevelColorGrading::instance->GetPresetData(isNight)
                                                : LevelColorGrading::GetDefaultPreset(isNight);
    // Read after the half has been applied: at night this is Trilight, and taking goggles off then
    // leads back to that.
    defaultAmbience = scene.ambientMode;
    lights.clear();
    // Only active lights are found, so this has to follow the switch between the halves. The
    // strengths noted here are the base for goggles.
    EachActive<Light>([&](Light& light) { lights.push_back({light, light.intensity}); });
    try
    {
        // Comes after the lights are noted, as the probes are rendered with night vision on and
        // then off again.
        ReflectionProber::instance->SetupProbes();
    }
    catch (const std::exception& error) // a mod's level may have none
    {
        HandleModException(error);
    }
    constexpr float shadowBias = 0.35f;
    // Either light may be missing, and one of another kind keeps its own bias.
    for (const Ref<Light>& light : {GetSunlight(), GetMoonlight()})
        if (light && light->kind == LightKind::Sun)
            light->shadowBias = shadowBias;
}

void TimeOfDay::ApplyDay(const Atmosphere& dayAtmosphere)
{
    SwitchTo(true);
    SetCurrentAtmosphere(dayAtmosphere);
}

void TimeOfDay::ApplyNight()
{
    SwitchTo(false);
    // The night brings colours for sky, equator and ground, and this mode uses all three. ApplyDay
    // leaves the scene's mode as it is.
    RenderSettings::Get().ambientMode = AmbientMode::Trilight;
    SetCurrentAtmosphere(nightAtmosphere);
}

void TimeOfDay::SetCurrentAtmosphere(const Atmosphere& value)
{
    atmosphere = value;
    ApplyAtmosphere(atmosphere);
    // Elsewhere the level's own fog switch stays as it was, and only colour and density change.
    if (isMapEditorScene)
        RenderSettings::Get().fog = atmosphere.fogDensity > 0;
}

void TimeOfDay::ApplyAtmosphere(const Atmosphere& atmosphere)
{
    RenderSettings& scene = RenderSettings::Get();
    scene.ambientSkyColor = atmosphere.sky;
    scene.ambientEquatorColor = atmosphere.equator;
    scene.ambientGroundColor = atmosphere.ground;
    scene.fogColor = atmosphere.fog;
    scene.fogDensity = atmosphere.fogDensity;
    // An atmosphere without a sky leaves the present one in place.
    if (!atmosphere.skyboxMaterial)
        return;
    static Ref<Material> shown; // goggles change its colours
    // Each call shows a fresh copy, which is also how the tint from goggles disappears. The scene
    // gets the new one before the old one is destroyed, so it is not left with a dead material.
    const Ref<Material> last = std::exchange(shown, atmosphere.skyboxMaterial->Copy());
    scene.skybox = shown;
    if (last)
        DestroyNow(*last);
}

void TimeOfDay::ApplyNightvision()
{
    constexpr float amount = 0.1f, extraExposure = 1.1f, lightBase = 0.2f, lightMultiplier = 2, haze = 0.8f;
    BlendAtmosphereColor({0, 1, 0, 1}, amount, extraExposure);
    if (ReflectionProber::instance)
        ReflectionProber::instance->SwitchToNightVision();
    RenderSettings& scene = RenderSettings::Get();
    // Unlike the colours and lights, this is taken from what is shown. ResetAtmosphere has to come
    // between two calls, or 0.8 would become 0.64 of the density.
    scene.fogDensity *= haze;
    scene.ambientMode = AmbientMode::Trilight;
    for (const KnownLight& known : lights)
        if (known.light)
            known.light->intensity = lightMultiplier * known.intensity + lightBase;
}

void TimeOfDay::BlendAtmosphereColor(const Color& target, float amount, float extraExposure)
{
    RenderSettings& scene = RenderSettings::Get();
    const auto expose = [&](const Color& color) {
        const float strength = 1 + extraExposure;
        // With an amount of 0.1 and a strength of 2.1, a grey of 0.5 gets 0.945 in red and blue
        // and 1.155 in green.
        return Lerp(color, target, amount) * Color{strength, strength, strength, strength};
    };
    scene.ambientSkyColor = expose(atmosphere.sky);
    scene.ambientEquatorColor = expose(atmosphere.equator);
    scene.ambientGroundColor = expose(atmosphere.ground);
    // The fog is tinted but not brightened.
    scene.fogColor = Lerp(atmosphere.fog, target, amount);
    if (!scene.skybox || !atmosphere.skyboxMaterial || !scene.skybox->HasProperty("_SkyTint"))
        return;
    // Read from the untouched material and written to the shown copy, so that tint and exposure do
    // not build up.
    const Material& original = *atmosphere.skyboxMaterial;
    scene.skybox->SetColor("_SkyTint", Lerp(original.GetColor("_SkyTint"), target, amount));
    scene.skybox->SetFloat("_Exposure", original.GetFloat("_Exposure") + extraExposure);
}

void TimeOfDay::ResetAtmosphere()
{
    // Brings back colours, fog and an untinted sky in one go. The probe, the ambient mode and the
    // lights are not part of an atmosphere and follow one by one.
    SetCurrentAtmosphere(atmosphere);
    if (ReflectionProber::instance)
        ReflectionProber::instance->Reset();
    RenderSettings::Get().ambientMode = defaultAmbience;
    for (const KnownLight& known : lights)
        if (known.light)
            known.light->intensity = known.intensity;
}
