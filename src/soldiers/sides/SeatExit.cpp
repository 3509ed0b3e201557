/*
 * Looks for a spot where somebody can stand after leaving a seat. The constructor measures from
 * the seat: the usual way out, the height of chest and knees, and the vehicle's own colliders,
 * which most casts leave out. Find then tries the usual place, next the places around the vehicle
 * in order of their detour, and at last whatever lies above or below the seat. FindGround yields
 * the feet for a place, and HasRoom and IsWithinReach judge them.
 */
#include "soldiers/sides/SeatExit.h"

#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Maths.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float drop = 4, farthest = 7, kneeHeight = 0.5f, wadingDepth = 1; // metres
constexpr LayerMask ground = Layers::walkable;

bool Swims(const Vector3& feet)
{
    float depth = 0;
    // FindGround sets a swimmer's feet exactly wadingDepth below the surface, so without this
    // margin a small wave would make him count as standing.
    return WaterLevel::IsInWater(feet, depth) && depth > wadingDepth - 0.2f; // there are waves
}
} // namespace

SeatExit::SeatExit(const Seat& seat) : hull(seat.vehicle->GetGameObject().FindAllInChildren<Collider>())
{
    const Transform& place = seat.GetTransform();
    usual = place.GetPosition() + place.TransformVector(seat.exitOffset);
    chest = place.GetPosition() + Vector3{0, 0.5f, 0};
    const auto below = Physics::Raycast({chest, -Vector3::up}, drop, ground, hull);
    hasGround = below.has_value();
    // With no ground within reach below, the chest serves for both lines in IsWithinReach.
    knees = hasGround ? below->point + Vector3{0, kneeHeight, 0} : chest;
}

Vector3 SeatExit::Find() const
{
    if (const auto feet = FindGround(usual); feet && !Swims(*feet) && HasRoom(*feet) && IsWithinReach(*feet))
        return *feet;
    for (const Place& place : ListPlaces())
        if (HasRoom(place.feet) && IsWithinReach(place.feet))
            return place.feet;
    if (!hasGround)
        return usual; // he jumps
    // The hull isn't left out here, so he may end up on top of the vehicle itself.
    const auto top = Physics::Raycast({chest + Vector3{0, drop, 0}, -Vector3::up}, drop * 2, ground);
    return top && HasRoom(top->point) && !Physics::IsBlocked(chest, top->point, Layer::Scenery, hull)
               ? top->point
               : usual;
}

/// The nearest first.
std::vector<SeatExit::Place> SeatExit::ListPlaces() const
{
    constexpr int directions = 24;
    constexpr float ring = 0.5f, climb = 2, water = 4; // metres; how much worse than a way of one
    std::vector<Place> places;
    // The rings run from 1 to 6.5 metres, twelve of them with 24 places each.
    for (float away = 2 * ring; away < farthest; away += ring)
        for (int i = 0; i < directions; ++i)
        {
            const float angle = 2 * pi * static_cast<float>(i) / directions;
            const Vector3 aside = chest + Vector3{std::cos(angle), 0, std::sin(angle)} * away;
            const auto feet = FindGround(aside);
            if (!feet)
                continue;
            // A dry, level place 7 metres off beats one that is 3 metres off, half a metre higher
            // and in the water: 3 + 2 * 0.5 + 4 = 8.
            places.push_back({*feet, Length(ToGround(*feet - usual)) +
                                         climb * std::abs(feet->y + kneeHeight - knees.y) +
                                         (Swims(*feet) ? water : 0)});
        }
    std::ranges::sort(places, {}, &Place::detour);
    return places;
}

std::optional<Vector3> SeatExit::FindGround(const Vector3& place) const
{
    // The ray starts at chest height, so ground higher than that isn't found.
    const Vector3 above{place.x, chest.y, place.z};
    const auto hit = Physics::Raycast({above, -Vector3::up}, drop, ground, hull);
    const Vector3 bottom = hit ? hit->point : above - Vector3{0, drop, 0};
    float depth = 0;
    // With the bottom at -3 and the surface at 0, his feet are placed at -1. The slope of the
    // bottom doesn't matter then.
    if (WaterLevel::IsInWater(bottom, depth) && depth > wadingDepth)
        return bottom + Vector3{0, depth - wadingDepth, 0}; // he swims
    constexpr float steepest = 0.7f;                        // nobody stands on it
    // An upward part of 0.7 in the normal means a slope of about 45 degrees.
    return hit && hit->normal.y > steepest ? std::optional(bottom) : std::nullopt;
}

/// The lowest part may stand in a slope.
bool SeatExit::HasRoom(const Vector3& feet) const
{
    constexpr float radius = 0.38f;
    // The round ends reach from 0.37 to 1.73 above the feet.
    return !Physics::Check(Probe::Capsule(feet + Vector3{0, 0.75f, 0}, feet + Vector3{0, 1.35f, 0}, radius),
                           Layers::solid);
}

/// Neither a wall nor a hedge stands between, however low it is.
bool SeatExit::IsWithinReach(const Vector3& feet) const
{
    // The upper line runs level or rises, but never slopes down, so lower ground beside the
    // vehicle doesn't block it. The lower one catches what the first passes over.
    return !Physics::IsBlocked(chest, {feet.x, std::max(chest.y, feet.y + 0.5f), feet.z}, Layers::solid,
                               hull) &&
           !Physics::IsBlocked(knees, feet + Vector3{0, kneeHeight, 0}, Layers::solid, hull);
}
