/*
 * Gets a car out of tight spots by trying out in thought where it could roll. Think first tests
 * the direct arc to the target. If that is blocked, Plan collects arcs that can be driven, ranks
 * them by the distance that would remain, and keeps one as bend, gear and length, which Steer
 * turns into wheel and throttle. A gear of 0 means that no maneuver is under way. StartSeated must
 * come first, since all tests rest on the width, the turning radius and the list of passable
 * colliders that it sets.
 */
#include "ai/mind/BotManeuver.h"

#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float step = 1.25f; // metres between two looks
}

void BotManeuver::StartSeated()
{
    const Vehicle& vehicle = GetVehicle();
    passable = vehicle.GetGameObject().FindAllInChildren<Collider>(true);
    for (const Ref<TerrainCollider>& ground : World::FindAll<TerrainCollider>())
        passable.emplace_back(ground);
    halfWidth = vehicle.avoidanceSize.x / 2;
    // A car 5 metres long gets a radius of 4.5. One with tank turning gets 2.5 whatever its
    // length.
    radius = vehicle.tankTurning ? 2.5f : 1.5f + 0.6f * vehicle.avoidanceSize.y;
    gear = 0;
    place = {};
}

/// He only begins when the law of the road leads him into something, and ends as soon as it doesn't.
void BotManeuver::Think(const Vector3& target)
{
    constexpr float room = 0.2f, moved = 0.3f, elsewhere = 5; // metres
    const Vehicle& vehicle = GetVehicle();
    const Pose pose = GetPose();
    const float speed = vehicle.LocalVelocity().z;
    // The arc is used up by the distance driven: 3 metres per second over 0.1 seconds take 0.3
    // off. The exchange stores the new time in the same step, so no stretch counts twice.
    left -= std::abs(speed) * static_cast<float>(Time::now - std::exchange(lastLook, Time::now));
    if (std::abs(speed) > moved)
        patienceAction.Start();
    const bool isBlocked = IsActive() && patienceAction.TrueDone(), isDone = IsActive() && left <= 0;
    // An arc backwards is driven to its end even if the way ahead becomes free meanwhile.
    // Otherwise he would stop after the first bit of room and be stuck again.
    if (gear < 0 && !isBlocked && !isDone)
        return;
    if (IsWayFree(pose, target, room) && !isBlocked)
    {
        gear = 0;
        return;
    }
    if (IsActive() && !isBlocked && !isDone)
        return;
    // Failures only count near the place where they happened. Once he is more than 5 metres from
    // it, he starts afresh.
    if (Distance(pose.place, place) > elsewhere)
    {
        place = pose.place;
        tries = 0;
        blocked.clear();
    }
    // This comes after the clearing, so the arc that has just failed stays barred even at a new
    // place.
    if (isBlocked)
        blocked.emplace_back(bend, gear);
    ++tries;
    Plan(bot.GetPointOnWay(10));
}

Vector2 BotManeuver::Steer() const
{
    constexpr float pace = 3.5f; // metres per second
    const Vehicle& vehicle = GetVehicle();
    // The wanted turning rate follows from speed and radius: 3.5 metres per second on a radius of
    // 5 with full bend make 0.7 radians per second. What is missing from that goes to the wheel,
    // and the gear flips it, because in reverse the same wheel turns the car the other way.
    const float speed = vehicle.LocalVelocity().z,
                turn = speed * bend / radius - vehicle.LocalAngularVelocity().y;
    return {ClampUnit(6 * gear * turn), ClampUnit(gear * pace - speed)};
}

BotManeuver::Pose BotManeuver::GetPose() const
{
    const Transform& body = GetVehicle().GetTransform();
    const Vector3 ahead = body.GetForward();
    // Heading 0 looks along z and grows towards x, hence x before z. Roll and IsFree use sine for
    // x and cosine for z to match.
    return {body.GetPosition(), std::atan2(ahead.x, ahead.z)};
}

/// None: there the ground is too steep, too deep below the water, or missing, as beside a bridge.
std::optional<BotManeuver::Pose> BotManeuver::Roll(const Pose& from, float bend, float metres) const
{
    constexpr float steepest = 0.75f, ford = 0.8f; // metres up or down for each metre; deep
    // The arc is replaced by a straight step along the heading halfway through it: with radius 5
    // and full bend, 1.25 metres turn him by 0.25 radians, and the step points at 0.125. Negative
    // metres roll backwards, but zero isn't allowed, since the side vector is divided by them.
    const float turn = bend * metres / radius, middle = from.heading + turn / 2,
                change = std::abs(metres) * steepest;
    const Vector3 way = Vector3(std::sin(middle), 0, std::cos(middle)) * metres,
                  side = Vector3(way.z, 0, -way.x) * (halfWidth / metres);
    float height = 0;
    // Both sides of the vehicle must find ground within the allowed slope, which for a step of
    // 1.25 metres is 0.94 up or down. The new height is the mean of the two.
    for (const Vector3& wheel : {from.place + way + side, from.place + way - side})
    {
        const auto ground =
            Physics::Raycast({wheel + Vector3::up * change, -Vector3::up}, 2 * change, Layer::Scenery);
        if (!ground)
            return {};
        height += ground->point.y / 2;
    }
    const Vector3 place(from.place.x + way.x, height, from.place.z + way.z);
    if (!GetVehicle().IsAmphibious() && WaterLevel::IsInWater(place + Vector3::up * ford))
        return {};
    return Pose{place, from.heading + turn};
}

/// About how far he still has to drive, turning included.
float BotManeuver::GetCost(const Pose& pose, const Vector3& goal) const
{
    const Vector3 way = ToGround(goal - pose.place);
    // The remainder picks the shorter way round: 350 degrees to the right become 10 to the left. A
    // quarter turn on a radius of 5 then counts as about 7.9 metres.
    const float turn = std::remainder(std::atan2(way.x, way.z) - pose.heading, 2 * pi);
    return Length(way) + radius * std::abs(turn);
}

float BotManeuver::GetGround(const Vector3& below) const
{
    constexpr float above = 1.5f; // metres
    const auto ground =
        Physics::Raycast({below + Vector3::up * above, -Vector3::up}, 2 * above, Layer::Scenery);
    return ground ? ground->point.y : below.y;
}

/// He imagines the vehicle there, lying on what is below its ends.
bool BotManeuver::IsFree(const Pose& pose, float margin) const
{
    constexpr float low = 0.8f, high = 1.4f; // metres above the ground, so that a crest stays below
    const Vehicle& vehicle = GetVehicle();
    // The two ends lie 0.4 of the length before and behind the middle, and their difference in
    // height tilts the box like the vehicle on a slope.
    const Vector3 reach =
        Vector3(std::sin(pose.heading), 0, std::cos(pose.heading)) * (0.4f * vehicle.avoidanceSize.y);
    const float front = GetGround(pose.place + reach), back = GetGround(pose.place - reach);
    const Quaternion lie = Quaternion::LookRotation(reach * 2 + Vector3::up * (front - back));
    const Vector3 up = lie * Vector3::up, place(pose.place.x, (front + back) / 2, pose.place.z);
    const Vector3 half{halfWidth + margin, (high - low) / 2, vehicle.avoidanceSize.y / 2 + margin};
    Ref<Collider> found[8];
    const int count = Physics::Overlap(Probe::Box(place + up * ((low + high) / 2), half, lie), found,
                                       Layers::solid, passable);
    // Nothing found means free. Of what is found, only vehicles that needn't be avoided are let
    // through.
    return std::all_of(found, found + count, [](const Ref<Collider>& thing) {
        const Ref<Vehicle> other = thing->GetGameObject().FindInParents<Vehicle>();
        return other && !other->ShouldBeAvoided();
    });
}

/// Along the arc that leads from his heading through the goal.
bool BotManeuver::IsWayFree(const Pose& from, const Vector3& goal, float margin) const
{
    constexpr float farthest = 8;
    const Vector3 way = ToGround(goal - from.place);
    const float distance = std::min(Length(way), farthest),
                turn = std::remainder(std::atan2(way.x, way.z) - from.heading, 2 * pi);
    if (GetVehicle().tankTurning)
    {
        // A tank turns on the spot first, so its corners are tested at three stages of the turn,
        // and then the straight roll.
        for (const float share : {0.35f, 0.7f, 1.0f})
            if (!IsFree({from.place, from.heading + turn * share}, margin))
                return false;
        return CanRoll({from.place, from.heading + turn}, 0, distance, margin);
    }
    // A goal more than about a quarter turn aside can't be reached by one forward arc, so it
    // counts as blocked.
    if (std::abs(turn) > 1.6f)
        return false;
    // This is the curve of the circle that touches his heading and passes through the goal. With
    // the goal 10 metres away at 0.5 radians and a radius of 5, it is about 0.48 of the tightest
    // turn.
    const float curve = std::clamp(2 * std::sin(turn) * radius / std::max(Length(way), 0.1f), -1.0f, 1.0f);
    return CanRoll(from, curve, distance, margin);
}

bool BotManeuver::CanRoll(const Pose& from, float bend, float metres, float margin) const
{
    std::optional<Pose> pose = from;
    // Whole steps are taken, so 8 metres are tested as seven steps, up to 8.75. The starting pose
    // itself isn't tested.
    for (float gone = 0; gone < metres; gone += step)
        if (pose = Roll(*pose, bend, step); !pose || !IsFree(*pose, margin))
            return false;
    return true;
}

void BotManeuver::Plan(const Vector3& goal)
{
    constexpr std::size_t looks = 8;
    std::vector<Arc> arcs;
    AddArcs(goal, arcs);
    // Only now, because AddArcs compares with the gear he was in. If there are no arcs, he is left
    // without a maneuver.
    gear = 0;
    if (arcs.empty())
        return;
    std::ranges::sort(arcs, {}, &Arc::cost);
    // Each test of the onward way takes many physics queries, so only the eight cheapest arcs get
    // one. If none leads on, the cheapest of all is taken and he looks again at its end.
    const auto end = arcs.begin() + static_cast<std::ptrdiff_t>(std::min(arcs.size(), looks));
    const auto best =
        std::find_if(arcs.begin(), end, [&](const Arc& arc) { return IsWayFree(arc.end, goal, 0); });
    const Arc& chosen = best == end ? arcs.front() : *best;
    bend = chosen.bend;
    gear = chosen.gear;
    left = chosen.length;
    patienceAction.Start();
}

/// All places to which he could roll with the wheel held still.
void BotManeuver::AddArcs(const Vector3& goal, std::vector<Arc>& arcs) const
{
    constexpr float farthest = 8, shortest = 2, tight = -0.15f; // metres
    constexpr float backwards = 2, otherGear = 2;               // metres that they are worse
    for (const float direction : {1.0f, -1.0f})
        for (const float curve : {0.0f, -0.5f, 0.5f, -1.0f, 1.0f})
        {
            if (std::ranges::find(blocked, std::pair(curve, direction)) != blocked.end())
                continue;
            std::optional<Pose> pose = GetPose();
            for (float gone = step; gone <= farthest; gone += step)
            {
                pose = Roll(*pose, curve, direction * step);
                // The box is a little smaller than the vehicle here, so that one which already
                // touches a wall can still roll away from it. An obstacle ends this curve, but the
                // shorter arcs before it stay in the list.
                if (!pose || !IsFree(*pose, tight))
                    break;
                // Five metres backwards cost 4.5 more than the same ahead, and a change of
                // direction another 2, which keeps him from rocking to and fro.
                if (gone >= shortest)
                    arcs.push_back({curve, direction, gone, *pose,
                                    GetCost(*pose, goal) + (direction < 0 ? backwards + gone / 2 : 0) +
                                        (gear == -direction ? otherGear : 0)});
            }
        }
}
