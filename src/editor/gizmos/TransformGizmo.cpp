/*
 * Gives gizmo parts a drag scale from the gizmo's position, never negative, and tells whether a
 * selected part is one that follows the ground.
 */
#include "editor/gizmos/TransformGizmo.h"

#include "editor/gizmos/ScreenSize.h"
#include "editor/gizmos/TransformGizmoPart.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

float TransformGizmo::InputSensitivity() const
{
    return std::abs(ScaleWithDistance::Measure(GetTransform().GetPosition(), 0.001f, 0.034f));
}

bool TranslateGizmo::IsFollowingGround() const
{
    return std::ranges::any_of(
        parts, [](const auto& part) { return part->IsSelected() && ::IsA<FollowGroundGizmoPart>(*part); });
}
