/*
 * Ties landing zones to spawn points when they start, and picks random points on a zone's line. A
 * helicopter zone takes the nearest spawn point, a plain one only if no target is set; without any
 * spawn point neither is entered anywhere.
 */
#include "ai/ways/LandingZone.h"

#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "places/SpawnPoint.h"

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

namespace
{
Ref<SpawnPoint> FindNearest(const Vector3& place)
{
    const std::vector<Ref<SpawnPoint>> points = World::FindAll<SpawnPoint>();
    const auto nearest = std::ranges::min_element(points, {}, [&](const Ref<SpawnPoint>& point) {
        return Distance(point->GetTransform().GetPosition(), place);
    });
    // For an empty list min_element gives the end, which must not be dereferenced.
    return nearest == points.end() ? Ref<SpawnPoint>() : *nearest;
}
} // namespace

void HelicopterLandingZone::Start()
{
    if (const Ref<SpawnPoint> point = FindNearest(GetTransform().GetPosition()))
        point->helicopterLandingZones.emplace_back(GetGameObject());
}

void LandingZone::Start()
{
    if (!target)
        target = FindNearest(GetTransform().GetPosition());
    if (target && target->IsActiveAndEnabled())
        target->AddLandingZone(*this);
}

Vector3 LandingZone::GetLandingPoint() const
{
    // An object scaled to 20 along x yields points up to 10 to either side.
    return GetTransform().TransformPoint({Random::Range(-0.5f, 0.5f), 0, 0});
}
