/*
 * Gives the records for a map's surroundings their field names, and puts the minimap camera and
 * the water level back into a scene. The Describe methods pair names with members, and the CopyTo
 * methods write a filled record to live objects. Pathfinding graphs and cover points stay Base64
 * text until GetGraphs or GetList decodes them through one shared helper.
 */
#include "mapfiles/records/Surroundings.h"

#include "core/WaterLevel.h"
#include "editor/BiomeContainer.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "mapfiles/MapDescriptorException.h"
#include "mapfiles/UtilsIO.h"
#include "ui/MinimapCamera.h"

#include <stdexcept>

namespace
{
// Empty text is an error here rather than an empty result. Both callers wrap whatever is thrown in
// an exception of their own.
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

// The minimap moves first, because its camera is looked up beneath it and the height is read
// afterwards. A position of zero leaves the minimap where the scene has it. A Camera has to exist
// there, since it is used at once.
void MinimapCameraDataV1::CopyTo(MinimapCamera& minimap) const
{
    constexpr float lowest = 300, usual = 399, depth = 200; // metres
    if (!position.IsZero())
        position.CopyTo(minimap.GetTransform());
    Camera& camera = *minimap.GetGameObject().FindInChildren<Camera>(true);
    Vector3 place = camera.GetTransform().GetPosition();
    // A camera at 120 is raised to 399, while one at 300 or above keeps its height; x and z stay.
    if (place.y < lowest)
        camera.GetTransform().SetPosition({place.x, usual, place.z});
    // Both planes depend on the final height, so the correction has to come before. At 399 the far
    // plane is 400 and the near plane 200, which for a camera looking straight down covers heights
    // from -1 to 199.
    camera.farClipPlane = camera.GetTransform().GetPosition().y + 1;
    camera.nearClipPlane = camera.farClipPlane - depth;
    camera.fieldOfView = fieldOfView;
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

// With version 0 the water stays as the scene has it, whatever waterLevel holds.
void WorldDataV1::CopyTo(const BiomeContainer& container) const
{
    if (serializedVersion == 0)
        return;
    Log("Setting water level");
    container.waterLevel->GetTransform().SetPosition({0, waterLevel, 0});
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

// Returns the decoded bytes, not graphs yet. The first cause stays nested in the new exception:
// empty data gives InvalidPathfinding with the message from Unpack inside.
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

// Works like GetGraphs, but with its own kind of exception, so that callers can tell which part of
// the map failed.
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
