/*
 * Gathers what shaders need to know about one camera's frame: air, mirror, grading, lamps, main
 * light and view. The constructor fills it in steps whose order matters, because spare fourth
 * components carry unrelated values and later steps overwrite what earlier ones put there. It also
 * fills the caller's Lighting with the lamps' places and the shadow map's size and matrix. The
 * main light takes one of two paths: a sun gets a parallel shadow view, any other kind one that
 * starts at its place.
 */
#include "engine/render/painters/FrameValues.h"

#include "engine/render/Camera.h"
#include "engine/render/Daylight.h"
#include "engine/render/Downwash.h"
#include "engine/render/Light.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Terrain.h"
#include "engine/render/Water.h"
#include "engine/render/Wind.h"
#include "engine/scene/Active.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Screen.h"

#include <algorithm>
#include <cmath>

namespace
{
Vector4 Join(const Vector3& v, float w)
{
    return {v.x, v.y, v.z, w};
}

// Flattens a direction to the ground plane. The lower bound avoids dividing by zero when looking
// straight up or down; the result is then close to zero instead of one long.
Vector3 GetLevel(const Vector3& direction)
{
    const Vector3 level{direction.x, 0, direction.z};
    return level * (1 / std::max(Length(level), 1e-3f));
}
} // namespace

int FrameValues::GetShadowSize()
{
    return Screen::hasCard ? 2048 : 1536;
}

FrameValues::FrameValues(const Camera& camera, const View& view, Lighting& lighting)
{
    const Light* const main = Light::FindMain();
    ShadowView& shadow = lighting.shadow;
    shadow.range = camera.GetShadowRange();
    // Size 0 stands for no shadow map; the matrix is filled in all the same when there is a main
    // light.
    shadow.size = main && main->shadows && shadow.range > 0 ? GetShadowSize() : 0;
    // Comes first: FillMirror reads the sky colours set here, and FillGrading and the main light's
    // step replace some of the fourth components.
    FillAir();
    FillMirror(view.eye.position);
    FillGrading(view.allowsGlare);
    FillLamps(view, main, lighting);
    if (main && main->kind != LightKind::Sun)
        FillFlare(view, *main, shadow);
    else if (main)
        FillSun(view, *main, shadow);
    else
        sun = {0, 1, 0, 0};

    toScreen = view.toScreen;
    eye = Join(view.eye.position, static_cast<float>(Time::now));
    wind = Join(Wind::Get(), 0);
    rotor = Downwash::Find(view.eye.position);
    rays[0] = Join(view.rays.x, 0);
    rays[1] = Join(view.rays.y, 0);
    rays[2] = Join(view.rays.z, view.clearing);
}

void FrameValues::FillAir()
{
    const RenderSettings& settings = GetActive<RenderSettings>();
    const Daylight day = Daylight::Find();
    constexpr float atSeaLevel = 0.55f; // of the density, on top of it
    const float density = settings.fog ? settings.fogDensity : 0;
    fromSides = Join(day.fromSides, 0);
    // Above and below are kept as differences from the sides, so they have to be added to
    // fromSides to get the colours back.
    towardsAbove = Join(day.fromAbove - day.fromSides, 1);
    towardsBelow = Join(day.fromBelow - day.fromSides, 0);
    haze = Join(day.haze, density);
    hazeSun = Join(day.hazeTowardsSun, settings.fogMode == FogMode::Haze ? density * atSeaLevel : 0);
    zenith = Join(day.zenith, day.stars);
    horizon = Join(day.horizon, day.sunSize);
    underfoot = Join(day.underfoot, day.cloudShade);
    if (settings.fogMode == FogMode::Linear && settings.fog)
    {
        const float length = std::max(settings.fogEndDistance - settings.fogStartDistance, 1e-3f);
        // A distance times x plus y runs from 0 at the start to 1 at the end: for 50 and 150 this
        // gives 0.01 and -0.5.
        hazeLine = {1 / length, -settings.fogStartDistance / length, 0, 0};
    }
    else
        hazeCurve = {settings.fogMode == FogMode::Exponential ? 1.0f : 0,
                     settings.fogMode == FogMode::Haze ? 1.0f : 0,
                     settings.fogMode == FogMode::ExponentialSquared ? 1.0f : 0, 0};
    // Has to follow the branch, as the linear case sets z to 0.
    hazeLine.z = Water::GetSeaLevel();
}

void FrameValues::FillMirror(const Vector3& place)
{
    const ReflectionProbe* const probe = ReflectionProbe::Find(place);
    // Cube map order: +x, -x, +y, -y, +z, -z, so the zenith is third and the ground fourth. A
    // probe's colours have to be in the same order.
    const Vector4 sky[] = {horizon, horizon, zenith, underfoot, horizon, horizon};
    for (int i = 0; i < 6; ++i)
        mirror[i] = probe ? Join(probe->seen[i], 0) : sky[i];
}

/// Temperature and tint weigh the three colours, hue and saturation mix them.
void FrameValues::FillGrading(bool allowsGlare)
{
    const ColorGrading usual;
    const ColorGrading& own = GetActive<RenderSettings>().grading;
    const ColorGrading& grade = RenderQuality::correctsColors ? own : usual;
    constexpr float usualSaturation = 1.1f, usualContrast = 0.35f;
    const float warm = grade.temperature / 100, green = -grade.tint / 100;
    // Neutral settings give 1 each; a temperature of 100 gives red 1.5 and blue 0.4, a tint of 100
    // gives green 0.6.
    const float balance[] = {1 + warm * 0.5f, 1 + green * 0.4f, 1 - warm * 0.6f};
    const float saturation = std::max(usualSaturation * (1 + grade.saturation * 0.0042f), 0.0f);
    const float turn = grade.hueShift / degreesPerRadian, cosine = std::cos(turn), sine = std::sin(turn);
    // A rotation about the gray axis; 0.57735 is one over the root of three. Each row sums to 1,
    // so grays keep their tone. At 120 degrees same and next are 0 and last is 1, which merely
    // swaps the colours round.
    const float same = (1 + 2 * cosine) / 3, next = (1 - cosine) / 3 - sine * 0.57735f,
                last = (1 - cosine) / 3 + sine * 0.57735f;
    const float hue[3][3] = {{same, next, last}, {last, same, next}, {next, last, same}};
    constexpr float brightness[] = {0.3f, 0.6f, 0.1f};
    for (int row = 0; row < 3; ++row)
    {
        float* const values = &grading[row].x;
        for (int column = 0; column < 3; ++column)
        {
            float gray = 0;
            for (int i = 0; i < 3; ++i)
                gray += brightness[i] * hue[i][column];
            // Rows are the resulting colours, columns the incoming ones. Saturation 0 makes all
            // rows alike, which is gray; above 1 it drives them apart. Balance goes by column, so
            // it weighs colours before they are mixed.
            values[column] = (gray + (hue[row][column] - gray) * saturation) * balance[column];
        }
    }
    fromSides.w = std::max(usualContrast + (grade.contrast - usual.contrast) / 100, 0.0f);
    // Every 50 steps above the default double the light.
    towardsAbove.w = std::exp2((grade.brightness - usual.brightness) / 50);
    // Takes the scene's own settings even when colours aren't corrected. The second factor is 1 at
    // the default threshold and reaches 0 one above it.
    hazeCurve.w = std::sqrt(std::max(own.bloomIntensity, 0.0f)) *
                  std::max(1 + usual.bloomThreshold - own.bloomThreshold, 0.0f);
    if (!allowsGlare)
        hazeCurve.w = std::min(hazeCurve.w, 1.0f);
    if (!RenderQuality::hasGlare)
        hazeCurve.w = 0;
}

void FrameValues::FillLamps(const View& view, const Light* main, Lighting& lighting)
{
    const Daylight& day = Daylight::GetNow();
    std::vector<const Light*> near;
    EachActive<Light>([&](const Light& light) {
        if (&light != main && light.kind != LightKind::Sun && light.IsLit() &&
            view.layers.Has(light.cullingMask) && view.Sees(light.GetTransform().GetPosition(), light.range))
            near.push_back(&light);
    });
    // Measured in ranges, not metres: a lamp 40 away that reaches 80 counts as 0.5 and comes
    // before one 10 away that reaches 10. Those beyond mostLamps are dropped.
    std::ranges::sort(near, {}, [&](const Light* light) {
        return Length(light->GetTransform().GetPosition() - view.eye.position) / light->range;
    });
    const int count = std::min<int>(mostLamps, static_cast<int>(near.size()));
    for (int i = 0; i < count; ++i)
    {
        const Light& light = *near[i];
        // Cosine of half the cone: 60 degrees give 0.866. Other lamps get -1, which no direction
        // falls below.
        const float cosine =
            light.kind == LightKind::Spot ? std::cos(light.spotAngle / 2 / degreesPerRadian) : -1;
        lamps[i] = Join(light.GetTransform().GetPosition(), light.range);
        lampColors[i] = Join(light.GetLight() * day.lampStrength, cosine);
        lampAims[i] = Join(light.GetTransform().GetForward(), 0);
        // Appends only, so the caller has to pass a list without lamps of an earlier frame.
        lighting.lamps.push_back(lamps[i]);
    }
}

/// A light with a place: it shines less the farther things are, and its map covers all around it.
void FrameValues::FillFlare(const View& view, const Light& flare, ShadowView& shadow)
{
    // The map looks from the light towards a point ahead of the eye. This needs shadow.range
    // before it is set to 0 below.
    const Vector3 at = flare.GetTransform().GetPosition(),
                  middle = view.eye.position + GetLevel(view.eye.z) * (shadow.range * 0.35f);
    sun = Join(at, 1);
    sunColor = Join(flare.GetLight(), flare.range);
    shadow.toMap = Matrix4::Perspective(100, 1, 4, 320) * Matrix4::Looking(LookingAlong(middle - at, at));
    shadow.source = at;
    shadow.range = 0;
    shadow.reach = flare.range * 2.5f; // beyond that it hardly shines
    hazeLine.w = flare.shadowBias * 0.8f;
}

void FrameValues::FillSun(const View& view, const Light& light, ShadowView& shadow)
{
    const Vector3 direction = light.GetTransform().GetForward();
    sun = Join(-direction, 0);
    sunColor = Join(light.GetLight(), 0);

    // The lower bound keeps the texel above 0, as snapping divides by it. A range of 512 on a map
    // of 2048 gives texels of 0.5.
    const float range = std::max(shadow.range, 1.0f), texel = 2 * range / static_cast<float>(GetShadowSize());
    // Shifted forward, so most of the map covers what lies ahead and 0.18 of the range stays
    // behind the eye.
    Vector3 middle = view.eye.position + GetLevel(view.eye.z) * (range * 0.82f);
    if (const Terrain* const terrain = FindActive<Terrain>())
        middle.y = Lerp(middle.y, terrain->GetHeight(middle.x, middle.z), 0.7f);
    Matrix eye = LookingAlong(direction);
    const auto snap = [&](const Vector3& axis) { // or edges would crawl when the eye moves
        // Rounds down to whole texels: with texels of 0.5, 10.7 becomes 10.5. Only the map's two
        // axes need it; movement along the light doesn't shift the pixels.
        return axis * (std::floor(Dot(middle, axis) / texel) * texel);
    };
    eye.position = snap(eye.x) + snap(eye.y) + eye.z * Dot(middle, eye.z);
    shadow.toMap = Matrix4::Orthographic(range, range, -260 - range, 260 + range) * Matrix4::Looking(eye);
    shadow.source = middle - direction * 1e5f;
    // Grows with the texel, since a coarser map misjudges depth by more.
    hazeLine.w = light.shadowBias * texel * 4;
}
