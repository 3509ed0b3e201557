/*
 * Tells whether a position lies in a box that ways avoid, and hides the box's mesh unless the
 * battle generates its navigation cache.
 */
#include "ai/ways/AvoidanceBox.h"

#include "battle/CurrentBattle.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

#include <cmath>

void AvoidanceBox::Describe(Class<AvoidanceBox>& type)
{
    type.Field("applyToAllTypes", &AvoidanceBox::applyToAllTypes);
    type.Field("type", &AvoidanceBox::type);
    type.Field("penalty", &AvoidanceBox::penalty);
    type.Field("unwalkable", &AvoidanceBox::unwalkable);
}

void AvoidanceBox::Awake()
{
    const bool showsWays = CurrentBattle::instance && CurrentBattle::instance->generateNavCache;
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>(); renderer && !showsWays)
        renderer->SetEnabled(false);
}

bool AvoidanceBox::Contains(const Vector3& position) const
{
    // In the box's own space its sides lie at 0.5, whatever its turn or size: 1.8 metres from the
    // middle of a 4 metre side becomes 0.45, inside.
    const Vector3 inside = GetTransform().InverseTransformPoint(position);
    return std::abs(inside.x) < 0.5f && std::abs(inside.y) < 0.5f && std::abs(inside.z) < 0.5f;
}
