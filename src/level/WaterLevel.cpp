/*
 * Answers where the water is: an endless sea at one height, and boxes of water that register
 * themselves at their start. The static questions go through instance, which Awake sets. Points
 * are tested against the sea first and then against the boxes, after being shifted by a wave; rays
 * meet the flat surfaces, without waves. The boxes' matrices and top planes are stored when they
 * register.
 */
#include "level/WaterLevel.h"

#include "engine/render/Grain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr Vector3 middleOfTop{0, 0.5f, 0};

/// Instead of the surface, the questions rise and sink.
Vector3 Rock(const Vector3& position)
{
    // Noise from 0 to 1 moves the point by at most 0.15 metres up or down. The scroll starts again
    // at 10000, after 20000 seconds, so that the float keeps its fine steps in a long session.
    constexpr float amplitude = 0.3f, frequency = 0.3f, scrollSpeed = 0.5f, repeat = 10000;
    const auto scroll = static_cast<float>(std::fmod(scrollSpeed * Time::now, repeat));
    const float wave = grain::Noise(position.x * frequency + scroll, position.z * frequency) - 0.5f;
    return position + Vector3::up * (wave * amplitude);
}

RaycastHit MakeHit(const Ray& ray, float distance)
{
    RaycastHit hit;
    hit.point = ray.GetPoint(distance);
    hit.normal = Vector3::up;
    hit.distance = distance;
    return hit;
}

bool IsWithin(float a)
{
    return -0.5f < a && a < 0.5f;
}
} // namespace

void WaterVolume::Start()
{
    WaterLevel::RegisterWaterVolume(*this);
}

void WaterLevel::Describe(Class<WaterLevel>& type)
{
    type.Field("height", &WaterLevel::height).Unsaved();
}

void WaterLevel::Awake()
{
    instance = *this;
    height = GetTransform().GetPosition().y;
    plane = EndlessPlane::Through(GetTransform().GetPosition(), Vector3::up);
}

float WaterLevel::GetHeight()
{
    // Minus infinity puts any place above the water, so callers need no test of their own.
    return instance ? instance->height : -infinity;
}

bool WaterLevel::IsInWater(const Vector3& position)
{
    float depth;
    return IsInWater(position, depth);
}

bool WaterLevel::IsInWater(const Vector3& position, float& depth)
{
    const Vector3 point = Rock(position);
    // When the answer is no, depth stays negative: the distance down to the sea, or minus infinity
    // without one.
    depth = GetHeight() - point.y;
    if (depth >= 0)
        return true;
    if (!instance)
        return false;
    // The first volume that holds the point gives the depth, even where volumes overlap.
    for (const KnownVolume& known : instance->waterVolumes)
    {
        const Vector3 inside = known.worldToLocal * point;
        if (!known.volume || !IsWithin(inside.x) || !IsWithin(inside.y) || !IsWithin(inside.z))
            continue;
        depth = known.volume->GetTransform().TransformPoint(middleOfTop).y - point.y;
        return true;
    }
    return false;
}

std::optional<RaycastHit> WaterLevel::Raycast(const Ray& ray, float maxDistance)
{
    float distance;
    // Only rays that start at or above the sea and don't point upwards can meet a surface from
    // above.
    if (ray.origin.y < GetHeight() || ray.direction.y > 0 || !instance ||
        !instance->plane.Raycast(ray, distance))
        return {};
    std::optional<RaycastHit> hit = VolumeRaycast(ray);
    // A volume wins only if it is nearer. With a volume at 4 metres and the sea at 9 the hit is at
    // 4, and a maxDistance of 3 then gives none.
    if (!hit || hit->distance >= distance)
        hit = MakeHit(ray, distance);
    return hit->distance <= maxDistance ? hit : std::nullopt;
}

std::optional<RaycastHit> WaterLevel::VolumeRaycast(const Ray& ray)
{
    std::optional<RaycastHit> nearest;
    if (!instance)
        return nearest;
    for (const KnownVolume& known : instance->waterVolumes)
    {
        float distance;
        if (!known.volume || !known.top.Raycast(ray, distance) || (nearest && distance >= nearest->distance))
            continue;
        const Vector3 inside = known.worldToLocal * ray.GetPoint(distance);
        // The top plane has no edges, so the crossing is tested against the box. Its y is 0.5
        // there, which IsWithin would refuse, so y is left out.
        if (IsWithin(inside.x) && IsWithin(inside.z))
            nearest = MakeHit(ray, distance);
    }
    return nearest;
}

void WaterLevel::RegisterWaterVolume(WaterVolume& volume)
{
    const Transform& place = volume.GetTransform();
    std::vector<KnownVolume>& volumes = instance->waterVolumes;
    // A volume may come twice, from the pathfinding scan and from its own Start; the second time
    // changes nothing. The instance must be set by then.
    if (std::ranges::none_of(volumes, [&](const KnownVolume& known) { return known.volume == Ref(volume); }))
        volumes.push_back(
            {volume, Inverse(place.GetWorld()),
             EndlessPlane::Through(place.TransformPoint(middleOfTop), place.TransformVector(Vector3::up))});
}

void WaterLevel::ForceFindWaterVolumesForPathfinding()
{
    instance = World::Find<WaterLevel>();
    if (!instance)
        return;
    // Emptied first, so that a repeated scan measures the volumes anew where they stand now.
    instance->waterVolumes.clear();
    for (const Ref<WaterVolume>& volume : World::FindAll<WaterVolume>())
        RegisterWaterVolume(*volume);
}
