#pragma once

#include "engine/math/Vector3.h"

struct Color;

/// What the scene's settings, its sky and its sun come to, as linear light: 1 is a white sheet at noon.
struct Daylight
{
    static Daylight Find();          // as it is at this moment
    static void Update();            // before each picture
    static const Daylight& GetNow(); // as it was then
    /// The share of sunlight that clouds and hills let through to a place.
    static float GetSunlight(const Vector3& place);

    Vector3 fromAbove, fromSides, fromBelow; // ambient
    Vector3 haze, hazeTowardsSun;
    Vector3 zenith, horizon, underfoot; // the sky
    float stars = 0;
    Vector3 sunlightDirection; // none: it has no direction
    float sunSize = 0;         // of its disc: 1 minus the cosine of its half angle
    float lampStrength = 1;    // how far lamps and flashes light their surroundings
    float cloudShade = 0;      // darkness below clouds
    bool isDark = false;       // windows and street lamps are lit
    bool hasSun = false;       // or a moon
};

Vector3 ToLight(const Color& color);
