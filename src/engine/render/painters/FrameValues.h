#pragma once

#include "engine/render/painters/View.h"

class Camera;
class Light;

/// The values that all shaders share, in the order in which content/shaders/common.glsl lists them.
struct FrameValues
{
    static constexpr int mostLamps = 4;
    static int GetShadowSize(); // pixels

    /// Everything about this camera's view, its light and its air.
    FrameValues(const Camera& camera, const View& view, Lighting& lighting);

    Matrix4 toScreen, toShadow; // the latter follows when it is known which shadows are drawn
    Vector4 eye, sun, sunColor, fromSides, towardsAbove, towardsBelow, haze, hazeSun, hazeCurve, hazeLine,
        zenith, horizon, underfoot;
    Vector4 grading[3];
    Vector4 lamps[mostLamps], lampColors[mostLamps], lampAims[mostLamps];
    Vector4 rays[3];
    Vector4 mirror[6];
    Vector4 wind, rotor;

private:
    void FillAir();
    void FillMirror(const Vector3& place);
    void FillGrading(bool allowsGlare);
    void FillLamps(const View& view, const Light* main, Lighting& lighting);
    void FillSun(const View& view, const Light& sun, ShadowView& shadow);
    void FillFlare(const View& view, const Light& flare, ShadowView& shadow);
};
