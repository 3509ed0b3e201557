#pragma once

#include "maps/records/Places.h"

// What a map has once: its cameras, light, air and water, and the ways through it.

class BiomeContainer;
class LevelColorGrading;
class Material;
class MinimapCamera;
class TimeOfDay;

struct MinimapCameraDataV1
{
    static void Describe(Class<MinimapCameraDataV1>& type);
    static MinimapCameraDataV1 From(const MinimapCamera& minimap);
    bool IsValid() const { return fieldOfView > 0; }
    void CopyTo(MinimapCamera& minimap) const;

    PositionDataV1 position;
    float fieldOfView = 0; // degrees; 0: the map doesn't say
};

struct SceneryCameraDataV1
{
    static void Describe(Class<SceneryCameraDataV1>& type);
    bool IsValid() const { return !transform.IsZero(); }

    PositionRotationDataV1 transform; // all zero: the map doesn't say
};

struct WorldDataV1
{
    static void Describe(Class<WorldDataV1>& type);
    static WorldDataV1 From(const BiomeContainer& container);
    void CopyTo(const BiomeContainer& container) const;

    float waterLevel = 0;
    int serializedVersion = 0; // 0: older than this record
};

struct TimeOfDayDataV1
{
    static void Describe(Class<TimeOfDayDataV1>& type);
    static TimeOfDayDataV1 From(const TimeOfDay& timeOfDay);
    void CopyTo(TimeOfDay& timeOfDay) const;

    ColorDataV1 sunlight, moonlight;
    float sunlightPitch = 0, sunlightDirection = 0, moonlightPitch = 0, moonlightDirection = 0; // degrees
    ColorDataV1 daySkyLight, dayEquatorLight, dayGroundLight, dayFogLight;
    float dayFogDensity = 0;
    ColorDataV1 nightSkyLight, nightEquatorLight, nightGroundLight, nightFogLight;
    float nightFogDensity = 0;
    int serializedVersion = 0; // 0: only what the night is like
};

struct SkyParametersDataV1
{
    static void Describe(Class<SkyParametersDataV1>& type);
    static SkyParametersDataV1 From(const Material& sky);
    void CopyTo(Material& sky) const;

    float exposure = 0, thickness = 0, sunSize = 0;
    ColorDataV1 tint, ground;
};

struct AtmosphereDataV1
{
    static void Describe(Class<AtmosphereDataV1>& type);
    static AtmosphereDataV1 From(const LevelColorGrading& grading, const TimeOfDay& timeOfDay);
    void CopyTo(LevelColorGrading& grading, TimeOfDay& timeOfDay) const;

    int colorGradingPreset = 0;
    int serializedVersion = 0; // 0: older than this record
    SkyParametersDataV1 day, night;
};

/// Navigation graphs, packed; empty if the map has none.
struct AstarDataV1
{
    static void Describe(Class<AstarDataV1>& type);
    std::string GetGraphs() const;

    std::string data;
};

/// The list of cover points, packed.
struct CoverPointsDataV1
{
    static void Describe(Class<CoverPointsDataV1>& type);
    std::string GetList() const;

    std::string data;
};
