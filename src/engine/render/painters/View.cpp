/*
 * Judges whether spheres matter to a camera, a shadow map or lamps, and how many pixels they
 * cover, so that painters can save detail and light.
 */
#include "engine/render/painters/View.h"

#include "engine/scene/GameObject.h"

#include <algorithm>
#include <cmath>

bool View::Sees(const Vector3& middle, float radius) const
{
    // A sphere is rejected only if it lies wholly behind one plane, so some just outside a corner
    // still pass. The planes need normals of length 1.
    for (const Vector4& plane : planes)
        if (plane.x * middle.x + plane.y * middle.y + plane.z * middle.z + plane.w < -radius)
            return false;
    return true;
}

bool View::Sees(const Component& component) const
{
    return layers.Has(component.GetGameObject().GetLayer());
}

float View::GetPixels(const Vector3& middle, float radius) const
{
    // The lower limit avoids a division by zero at the eye.
    return isOrthographic ? radius * pixels : radius * pixels / std::max(Length(middle - eye.position), 0.1f);
}

Vector3 View::GetViewpoint() const
{
    constexpr float farAway = 1e5f;
    return isOrthographic ? eye.position - eye.z * farAway : eye.position;
}

float ShadowView::GetPixels(const Vector3& middle, float radius) const
{
    if (size == 0)
        return 0;
    const Vector4 place = toMap * middle;
    if (reach > 0 && place.w > reach + radius)
        return 0;
    const float edge = place.w + (range > 0 ? radius / range : radius * 1.3f);
    if (std::fabs(place.x) > edge || std::fabs(place.y) > edge)
        return 0;
    // A map of 2048 pixels with a range of 64 metres has 2048 * 0.5 / 64 = 16 pixels per metre.
    const float pixels =
        static_cast<float>(size) * (range > 0 ? 0.5f / range : 0.42f / std::max(place.w, 1.0f));
    return radius * pixels;
}

int Lighting::GetKind(const Vector3& middle, float radius) const
{
    const bool isLit = std::ranges::any_of(
        lamps, [&](const Vector4& lamp) { return Length(middle - lamp.GetVector()) < lamp.w + radius; });
    return (shadow.GetPixels(middle, radius) > 0 ? Shadows : 0) | (isLit ? Lamps : 0);
}
