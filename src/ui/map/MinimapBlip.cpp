/*
 * Moves a mark over the map by its anchors, with place, angle and visibility asked of virtual
 * getters that a derived blip overrides.
 */
#include "ui/map/MinimapBlip.h"

#include "engine/ui/RectTransform.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>

void MinimapBlip::LateUpdate()
{
    const bool isVisible = IsVisible();
    image->SetEnabled(isVisible);
    if ((!isVisible && !updateTransformWhenInvisible) || !MinimapCamera::instance)
        return;
    RectTransform& place = RectOf(*this);
    const float north = MinimapCamera::instance->GetTransform().GetRotation().GetEuler().y;
    // A map camera at 90 degrees and a thing at 120 give a turn of -30.
    place.SetLocalRotation(Quaternion::Euler({0, 0, north - GetYAngle()}));
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(GetWorldPosition());
    // A point at 1.2 ends at 0.97, so what is off the map waits at its edge.
    const auto clamp = [](float value) { return std::clamp(value, CLAMP_PERCENTAGE, 1 - CLAMP_PERCENTAGE); };
    const Vector2 anchor{clamp(point.x), clamp(point.y)};
    place.SetAnchors(anchor, anchor);
}
