/*
 * Moves a map's surroundings between live scene objects and plain records. From reads the scene
 * into a record, CopyTo writes a record back, and Describe ties the fields to the names they are
 * stored under. Several records carry a serializedVersion: From writes 1, while 0, the default,
 * means that values are missing, and CopyTo then leaves parts of the scene alone or resets them.
 * Navigation graphs and cover points stay packed as text until they are asked for, and a failure
 * there becomes a map error with its cause nested inside.
 */
#include "maps/records/Surroundings.h"

#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "level/WaterLevel.h"
#include "maps/MapDescriptorException.h"
#include "maps/UtilsIO.h"
#include "maps/ground/BiomeContainer.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>
#include <stdexcept>

namespace
{
// An empty string is refused before decoding, so a record without data ends in an exception for
// the caller to wrap, not in an empty result.
std::string Unpack(const std::string& data)
{
    if (data.empty())
        throw std::runtime_error("No bytes found in Base64 encoded data string.");
    return UtilsIO::Base64Decode(data);
}
} // namespace

void MinimapCameraDataV1::Describe(Class<MinimapCameraDataV1>& type)
{
    type.Field("position", &MinimapCameraDataV1::position);
    type.Field("fieldOfView", &MinimapCameraDataV1::fieldOfView);
}

MinimapCameraDataV1 MinimapCameraDataV1::From(const MinimapCamera& minimap)
{
    // The position is that of the minimap object itself, but the field of view belongs to a camera
    // found among its children. One must exist, since the result is used without a test; CopyTo
    // looks it up in the same way.
    return {PositionDataV1::From(minimap.GetTransform()),
            minimap.GetGameObject().FindInChildren<Camera>(true)->fieldOfView};
}

void MinimapCameraDataV1::CopyTo(MinimapCamera& minimap) const
{
    constexpr float lowest = 300, usual = 399, depth = 200; // metres
    // A position of zero counts as not given, and the minimap then stays where the scene has it.
    if (!position.IsZero())
        position.CopyTo(minimap.GetTransform());
    Camera& camera = *minimap.GetGameObject().FindInChildren<Camera>(true);
    Vector3 place = camera.GetTransform().GetPosition();
    // The height is read after the move above, which may carry the camera along. At 120 it is
    // below 300 and becomes 399, with x and z kept; at exactly 300 it stays.
    if (place.y < lowest)
        camera.GetTransform().SetPosition({place.x, usual, place.z});
    // For a camera looking straight down, the far plane lies one metre below height 0. From 399
    // the planes are at 400 and 200, so heights from 199 down to -1 are drawn. As the camera is at
    // least 300 up by now, the near plane is never closer than 101.
    camera.farClipPlane = camera.GetTransform().GetPosition().y + 1;
    camera.nearClipPlane = camera.farClipPlane - depth;
    // A perspective view must stay below 180 degrees. A 0 passes through unchanged, so ask IsValid
    // before copying.
    camera.fieldOfView = std::min(fieldOfView, 179.0f);
}

void SceneryCameraDataV1::Describe(Class<SceneryCameraDataV1>& type)
{
    type.Field("transform", &SceneryCameraDataV1::transform);
}

void WorldDataV1::Describe(Class<WorldDataV1>& type)
{
    type.Field("waterLevel", &WorldDataV1::waterLevel);
    type.Field("serializedVersion", &WorldDataV1::serializedVersion);
}

WorldDataV1 WorldDataV1::From(const BiomeContainer& container)
{
    // The 1 is what makes CopyTo apply the level, even one of 0.
    return {container.waterLevel->GetTransform().GetPosition().y, 1};
}

void WorldDataV1::CopyTo(const BiomeContainer& container) const
{
    // Without a version, a level of 0 can't be told from one that was never stored, so the scene
    // keeps its water.
    if (serializedVersion == 0)
        return;
    Log("Setting water level");
    // Only the height comes from the record; x and z are given as 0.
    PositionDataV1{{Vector3{0, waterLevel, 0}}}.CopyTo(container.waterLevel->GetTransform());
}

void TimeOfDayDataV1::Describe(Class<TimeOfDayDataV1>& type)
{
    type.Field("sunlight", &TimeOfDayDataV1::sunlight);
    type.Field("moonlight", &TimeOfDayDataV1::moonlight);
    type.Field("sunlightPitch", &TimeOfDayDataV1::sunlightPitch);
    type.Field("sunlightDirection", &TimeOfDayDataV1::sunlightDirection);
    type.Field("moonlightPitch", &TimeOfDayDataV1::moonlightPitch);
    type.Field("moonlightDirection", &TimeOfDayDataV1::moonlightDirection);
    type.Field("daySkyLight", &TimeOfDayDataV1::daySkyLight);
    type.Field("dayEquatorLight", &TimeOfDayDataV1::dayEquatorLight);
    type.Field("dayGroundLight", &TimeOfDayDataV1::dayGroundLight);
    type.Field("dayFogLight", &TimeOfDayDataV1::dayFogLight);
    type.Field("dayFogDensity", &TimeOfDayDataV1::dayFogDensity);
    type.Field("nightSkyLight", &TimeOfDayDataV1::nightSkyLight);
    type.Field("nightEquatorLight", &TimeOfDayDataV1::nightEquatorLight);
    type.Field("nightGroundLight", &TimeOfDayDataV1::nightGroundLight);
    type.Field("nightFogLight", &TimeOfDayDataV1::nightFogLight);
    type.Field("nightFogDensity", &TimeOfDayDataV1::nightFogDensity);
    type.Field("serializedVersion", &TimeOfDayDataV1::serializedVersion);
}

TimeOfDayDataV1 TimeOfDayDataV1::From(const TimeOfDay& timeOfDay)
{
    TimeOfDayDataV1 data;
    // A light that is absent leaves its colour and angles in the record at their defaults.
    const auto readLight = [](const Ref<Light>& light, ColorDataV1& color, float& pitch, float& direction) {
        if (!light)
            return;
        constexpr float steps = 1000; // a degree; finer ones would drift whenever a map is saved
        // Scaling comes before rounding: 12.34567 degrees become 12345.67, then 12346, and are
        // stored as 12.346. The third angle is dropped, and CopyTo puts 0 in its place.
        const Vector3 angles = light->GetTransform().GetRotation().GetEuler() * steps;
        color = light->color;
        pitch = static_cast<float>(RoundToInt(angles.x)) / steps;
        direction = static_cast<float>(RoundToInt(angles.y)) / steps;
    };
    readLight(timeOfDay.GetSunlight(true), data.sunlight, data.sunlightPitch, data.sunlightDirection);
    readLight(timeOfDay.GetMoonlight(true), data.moonlight, data.moonlightPitch, data.moonlightDirection);
    // The day is read from the editor's day atmosphere, the same one that CopyTo writes, so saving
    // and loading meet in one place.
    const Atmosphere &day = timeOfDay.editorDayAtmosphere, &night = timeOfDay.nightAtmosphere;
    data.daySkyLight = day.sky;
    data.dayEquatorLight = day.equator;
    data.dayGroundLight = day.ground;
    data.dayFogLight = day.fog;
    data.dayFogDensity = day.fogDensity;
    data.nightSkyLight = night.sky;
    data.nightEquatorLight = night.equator;
    data.nightGroundLight = night.ground;
    data.nightFogLight = night.fog;
    data.nightFogDensity = night.fogDensity;
    data.serializedVersion = 1;
    return data;
}

// Version 0 still sets the colours of both lights and of the night, but keeps the lights'
// rotations and the day's colours, and clears the fog density of both day and night.
void TimeOfDayDataV1::CopyTo(TimeOfDay& timeOfDay) const
{
    const bool isOld = serializedVersion == 0;
    const auto setLight = [&](const Ref<Light>& light, const ColorDataV1& color, float pitch,
                              float direction) {
        if (!light)
            return;
        light->color = color.ToColor();
        // The angles of an old record are mere defaults and would overwrite the rotation the scene
        // gave the light.
        if (!isOld)
            light->GetTransform().SetRotation(Quaternion::Euler({pitch, direction, 0}));
    };
    setLight(timeOfDay.GetSunlight(true), sunlight, sunlightPitch, sunlightDirection);
    setLight(timeOfDay.GetMoonlight(true), moonlight, moonlightPitch, moonlightDirection);
    const auto setAir = [&](Atmosphere& air, const ColorDataV1& sky, const ColorDataV1& equator,
                            const ColorDataV1& ground, const ColorDataV1& fog, float fogDensity) {
        air.sky = sky.ToColor();
        air.equator = equator.ToColor();
        air.ground = ground.ToColor();
        air.fog = fog.ToColor();
        // Density is held between 0 and 1: a stored 1.7 becomes 1, and -0.5 becomes 0.
        air.fogDensity = Clamp01(fogDensity);
    };
    setAir(timeOfDay.nightAtmosphere, nightSkyLight, nightEquatorLight, nightGroundLight, nightFogLight,
           isOld ? 0 : nightFogDensity);
    if (isOld)
        timeOfDay.editorDayAtmosphere.fogDensity = 0;
    else
        setAir(timeOfDay.editorDayAtmosphere, daySkyLight, dayEquatorLight, dayGroundLight, dayFogLight,
               dayFogDensity);
}

SkyParametersDataV1 SkyParametersDataV1::From(const Material& sky)
{
    // The values fill the struct in the order of its fields. The first three are all floats, so a
    // swap would compile and quietly mix up exposure, thickness and sun size.
    return {sky.GetFloat("_Exposure"), sky.GetFloat("_AtmosphereThickness"), sky.GetFloat("_SunSize"),
            sky.GetColor("_SkyTint"), sky.GetColor("_GroundColor")};
}

void SkyParametersDataV1::CopyTo(Material& sky) const
{
    sky.SetFloat("_SunSize", sunSize);
    sky.SetFloat("_AtmosphereThickness", thickness);
    sky.SetFloat("_Exposure", exposure);
    sky.SetColor("_SkyTint", tint.ToColor());
    sky.SetColor("_GroundColor", ground.ToColor());
}

void SkyParametersDataV1::Describe(Class<SkyParametersDataV1>& type)
{
    type.Field("exposure", &SkyParametersDataV1::exposure);
    type.Field("thickness", &SkyParametersDataV1::thickness);
    type.Field("sunSize", &SkyParametersDataV1::sunSize);
    type.Field("tint", &SkyParametersDataV1::tint);
    type.Field("ground", &SkyParametersDataV1::ground);
}

void AtmosphereDataV1::Describe(Class<AtmosphereDataV1>& type)
{
    type.Field("colorGradingPreset", &AtmosphereDataV1::colorGradingPreset);
    type.Field("serializedVersion", &AtmosphereDataV1::serializedVersion);
    type.Field("day", &AtmosphereDataV1::day);
    type.Field("night", &AtmosphereDataV1::night);
}

void AstarDataV1::Describe(Class<AstarDataV1>& type)
{
    type.Field("data", &AstarDataV1::data);
}

void CoverPointsDataV1::Describe(Class<CoverPointsDataV1>& type)
{
    type.Field("data", &CoverPointsDataV1::data);
}

// Both atmospheres must have a skybox material, as each is read without a test. Day comes before
// night, in the order of the fields.
AtmosphereDataV1 AtmosphereDataV1::From(const LevelColorGrading& grading, const TimeOfDay& timeOfDay)
{
    return {static_cast<int>(grading.preset), 1,
            SkyParametersDataV1::From(*timeOfDay.editorDayAtmosphere.skyboxMaterial),
            SkyParametersDataV1::From(*timeOfDay.nightAtmosphere.skyboxMaterial)};
}

void AtmosphereDataV1::CopyTo(LevelColorGrading& grading, TimeOfDay& timeOfDay) const
{
    // The preset is stored as a plain number, so giving the presets other numbers would change
    // what saved maps look like. An old record gets the default preset and leaves both skies
    // untouched.
    grading.preset = serializedVersion == 0 ? ColorGradingPreset::Default
                                            : static_cast<ColorGradingPreset>(colorGradingPreset);
    if (serializedVersion == 0)
        return;
    // This must precede the two copies: they look up skyboxMaterial only afterwards, and so write
    // into whatever this call leaves there.
    timeOfDay.InstantiateSkyboxes();
    day.CopyTo(*timeOfDay.editorDayAtmosphere.skyboxMaterial);
    night.CopyTo(*timeOfDay.nightAtmosphere.skyboxMaterial);
}

// The try covers the whole body, so empty data and bad Base64 alike leave as InvalidPathfinding,
// with the first error nested. A map that has no graphs fails here too; look at data first where
// that is allowed.
std::string AstarDataV1::GetGraphs() const
try
{
    return Unpack(data);
}
catch (const std::exception&)
{
    std::throw_with_nested(MapDescriptorException::InvalidPathfinding(
        "Unable to decompress or deserialize AstarPath data from descriptor."));
}

// Works as GetGraphs does, but with an error of its own kind, so that a caller can tell which of
// the two packed parts failed.
std::string CoverPointsDataV1::GetList() const
try
{
    return Unpack(data);
}
catch (const std::exception&)
{
    std::throw_with_nested(MapDescriptorException::InvalidCoverPoints(
        "Unable to decompress or deserialize cover points from descriptor."));
}
