/*
 * Hides the zone's own mesh, ties the zone to a spawn point and picks places to land within it.
 * Awake touches just the zone, while Start searches the world for spawn points and registers the
 * zone with the one it ends up with.
 */
#include "ai/LandingZone.h"

#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "modes/SpawnPoint.h"

#include <algorithm>

void LandingZone::Describe(Class<LandingZone>& type)
{
    type.Field("target", &LandingZone::target);
}

void LandingZone::Awake()
{
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>())
        renderer->SetEnabled(false);
}

void LandingZone::Start()
{
    const std::vector<Ref<SpawnPoint>> points = World::FindAll<SpawnPoint>();
    // A target set beforehand wins, otherwise the nearest spawn point is taken; with no points at
    // all the zone stays without one.
    if (!target && !points.empty())
        target = *std::ranges::min_element(points, {}, [this](const Ref<SpawnPoint>& point) {
            return Distance(point->GetTransform().GetPosition(), GetTransform().GetPosition());
        });
    if (target && target->IsActiveAndEnabled())
        target->AddLandingZone(*this);
}

Vector3 LandingZone::GetLandingPoint() const
{
    // Local coordinates, so the spot lies on a line one unit wide across the transform's middle.
    return GetTransform().TransformPoint({Random::Range(-0.5f, 0.5f), 0, 0});
}
