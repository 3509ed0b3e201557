/*
 * Steers a plane by turning what the pilot wants into yaw, throttle, roll and pitch. Fly goes
 * through the cases by urgency: wait, take off, evade a collision, fly a dogfight maneuver, and
 * else head for the destination. The first that applies decides the input. It shares the pilot's
 * timers: it obeys the take-off and the attack run, and stops the run when the ground comes too
 * near. Negative pitch is nose up throughout.
 */
#include "ai/mind/BotPlane.h"

#include "ai/mind/BotPilot.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "level/WaterLevel.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

void BotPlane::StartSeated()
{
    steeringMultiplier = Random::Range(1, 2);
    turnDistance = Random::Range(250, 350);
    // This lifetime has two uses: how far ahead IsOnCollisionCourse looks, and how long he then
    // evades.
    collisionCourseAction = TimedAction(Random::Range(2, 3));
    maneuverAction.Stop();
}

Vector4 BotPlane::Fly(BotPilot& pilot)
{
    constexpr float PLANE_MIN_ATTACK_CANCEL_EXTRAPOLATION_TIME = 2, PLANE_MIN_ATTACK_CANCEL_HEIGHT = 15;
    // Asked before the take-off, whose timer is kept running while he waits. Once the waiting
    // ends, he goes straight ahead at full throttle until that timer is done.
    if (pilot.isWaiting)
        return {0, -1, 0, 0};
    if (!pilot.takeOffAction.TrueDone())
        return {0, 1, 0, 0};

    const float height = GetHeight(pilot);
    // At 60 metres and sinking 25 a second, 10 are left in two seconds, so the run ends. FlyTo
    // then no longer dives and pulls up to cruising height.
    if (height + PLANE_MIN_ATTACK_CANCEL_EXTRAPOLATION_TIME * GetVehicle().Velocity().y <
        PLANE_MIN_ATTACK_CANCEL_HEIGHT)
        pilot.attackRunAction.Stop();

    const bool hasTarget = bot.HasSpottedTarget(),
               isDogfight = hasTarget && bot.target->IsSeated() &&
                            bot.target->GetTargetType() == TargetType::AirFastMover;
    const Vector3 destination = FindDestination(pilot);
    // Not tested again during an evasion, which thus runs its full time. Evade needs only the
    // destination, so losing the target meanwhile does no harm.
    if (hasTarget && collisionCourseAction.TrueDone() && IsOnCollisionCourse())
        collisionCourseAction.Start();
    if (!collisionCourseAction.TrueDone())
        return Evade(pilot, destination);

    // Forced maneuvers wait for the attack run to end. MeetTarget starts their timer too, so a new
    // target isn't met with one at once.
    if ((isDogfight && maneuverAction.TrueDone() && IsBeingChased(pilot)) ||
        (hasTarget && pilot.attackRunAction.TrueDone() && forceManeuverAction.TrueDone()))
        PickManeuver();
    return ClampUnit(isDogfight && !maneuverAction.TrueDone() ? FlyManeuver(pilot, height)
                                                              : FlyTo(pilot, destination, height));
}

/// Above what lies ahead, else above what will soon lie below.
float BotPlane::GetHeight(BotPilot& pilot) const
{
    constexpr float PLANE_HEIGHT_EXTRAPOLATION_TIME = 3; // seconds
    const Vehicle& vehicle = GetVehicle();
    const Vector3 place = vehicle.GetTransform().GetPosition(),
                  way = vehicle.Velocity() * PLANE_HEIGHT_EXTRAPOLATION_TIME;
    // Looks as far along the nose as he flies in 3 seconds: 300 metres at 100 a second. If he's at
    // 200 metres and the ray hits a slope at 180, his height counts as 20 and he climbs in time.
    const auto ahead = Physics::Raycast({place, vehicle.GetTransform().GetForward()}, Length(way),
                                        Layer::Scenery | Layer::Air);
    // The place ahead has its own memory, soon, as sharing here would mix up the heights of two
    // places.
    return place.y - (ahead ? std::max(ahead->point.y, WaterLevel::GetHeight())
                            : pilot.GetGround(place + way, pilot.soon));
}

Vector3 BotPlane::FindDestination(const BotPilot& pilot) const
{
    const Vector3 ahead = GetVehicle().GetTransform().GetPosition() + bot.FacingDirection();
    const Vector3 wanted =
        bot.HasSpottedTarget() ? pilot.FindAimPoint() : bot.GetFlightTarget().value_or(ahead);
    // An aim point that isn't finite would spoil each angle worked out from it, so he flies
    // straight on instead.
    return std::isfinite(Length(wanted)) ? wanted : ahead;
}

bool BotPlane::IsOnCollisionCourse() const
{
    constexpr float PLANE_COLLISION_COURSE_PASS_DISTANCE = 30; // metres
    const float seconds = collisionCourseAction.lifetime;
    // His own way is a whole line, the target's only the point it reaches after 0.8 of the time.
    const Vector3 place = GetVehicle().GetTransform().GetPosition(), way = GetVehicle().Velocity() * seconds,
                  there = bot.target->Position() + bot.target->Velocity() * (0.8f * seconds);
    // At 100 metres a second over 2 seconds, somebody standing 150 metres ahead and 20 aside is
    // nearest at a share of 0.75. He'd pass at 20 metres, which is under 30, so he evades.
    const float share = SMath::LineSegmentVsPointClosestT(place, place + way, there);
    return Distance(place + way * share, there) < PLANE_COLLISION_COURSE_PASS_DISTANCE;
}

bool BotPlane::IsBeingChased(const BotPilot& pilot) const
{
    constexpr float PLANE_BEING_CHASED_DOT = 0.2f, behind = -0.3f;
    const Vehicle& vehicle = GetVehicle();
    const Transform& body = vehicle.GetTransform();
    // Both fly roughly the same way, within 78 degrees, and the aim point lies more than 107
    // degrees off the nose.
    return Dot(Normalize(bot.target->Velocity()), Normalize(vehicle.Velocity())) > PLANE_BEING_CHASED_DOT &&
           Dot(Normalize(pilot.FindAimPoint() - body.GetPosition()), body.GetForward()) < behind;
}

/// Over to the side on which the other will pass, and up.
Vector4 BotPlane::Evade(const BotPilot& pilot, const Vector3& destination) const
{
    constexpr float PLANE_MAX_ROLL = 40; // degrees
    const Vector3 local = GetVehicle().GetTransform().InverseTransformPoint(destination);
    const float roll = pilot.GetAngles().z;
    // Within about 26 degrees of level, upright or upside down. Only then does he use yaw.
    const bool isLevel = 1 - std::abs(std::cos(roll / degreesPerRadian)) < 0.1f;
    // With the destination to the right he yaws by -1 and banks towards 40, the signs FlyTo has
    // for a turn to the left. The clamp keeps the pitch nose up: half for a destination above,
    // full for one below.
    return {isLevel ? Sign(-local.x) : 0, 0,
            ClampUnit(-20 * DeltaAngle(roll, PLANE_MAX_ROLL * Sign(local.x))),
            std::clamp(Sign(local.y), -1.0f, -0.5f)};
}

/// Brings him to the height at which he likes to fly: up quickly, down gently.
float BotPlane::GetCruisingPitch(float height, bool isTurning) const
{
    constexpr float PLANE_MIN_PITCH = -30, PLANE_MAX_PITCH = 15; // degrees
    // If he likes 200 metres, that's 160 in a turn and 120 with a target; the turn goes first.
    const float share = isTurning                ? 0.8f
                        : bot.HasSpottedTarget() ? 0.6f
                                                 : 1,
                climb = bot.GetFlightHeight() * share - height;
    // 10 metres too low gives 10 degrees nose up, 20 metres too high only 8 degrees down.
    return std::clamp(climb > 0 ? -climb : -0.4f * climb, PLANE_MIN_PITCH, PLANE_MAX_PITCH);
}

/// What lies too near to turn in he leaves behind first, and comes back to.
Vector4 BotPlane::FlyTo(BotPilot& pilot, const Vector3& destination, float height)
{
    constexpr float PLANE_MAX_ROLL = 40, PLANE_U_TURN_DOT = 0.5f;
    const Transform& body = GetVehicle().GetTransform();
    const Vector3 way = destination - body.GetPosition(), flat = ToGround(way), angles = pilot.GetAngles();
    // More than 60 degrees off the nose and within his turning distance. The heading is then
    // reversed by 180 degrees until he's far enough away to come round.
    const bool isTurning = Dot(Normalize(flat), Normalize(ToGround(body.GetForward()))) < PLANE_U_TURN_DOT &&
                           Length(flat) < turnDistance;
    ReloadInTurn(isTurning);

    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    const bool attacks = pilot.IsAttacking(), dives = attacks && weapon && !weapon->isBomb;
    // Only guns need the nose on the target. With bombs he stays at cruising pitch and lets the
    // aim point lead him over it.
    const float pitch = dives ? -BotPilot::GetElevation(way) : GetCruisingPitch(height, isTurning),
                strength = dives ? 4 : steeringMultiplier,
                turn = DeltaAngle(angles.y, BotPilot::GetHeading(way) + (isTurning ? 180 : 0)),
                bank = std::clamp(-turn, -PLANE_MAX_ROLL, PLANE_MAX_ROLL);
    // These are errors in degrees times a strength, far beyond what controls take; ClampUnit in
    // Fly brings them back.
    return {3 * strength * turn, attacks ? 0.0f : 1.0f, -3 * strength * DeltaAngle(angles.z, bank),
            -6 * strength * DeltaAngle(pitch, angles.x)};
}

void BotPlane::ReloadInTurn(bool isTurning)
{
    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    // Restarting the timer outside a turn means that only 3 seconds of unbroken turning bring a
    // reload.
    if (!isTurning)
        turnReloadAction.Start();
    else if (turnReloadAction.TrueDone() && weapon && !weapon->AmmoFull())
        weapon->InstantlyReload();
}

void BotPlane::PickManeuver()
{
    maneuver = static_cast<Maneuver>(Random::RangeInt(0, 5));
    // The id keeps bots that pick at the same moment from jinking alike. The fraction comes from
    // the time alone and decides the side: a seed of 1147.88 gives 1, as 0.88 is over a half.
    maneuverSeed =
        static_cast<float>(std::fmod(Time::now * 3333, 10000)) + static_cast<float>(bot.GetId() % 10000);
    maneuverAction.Start();
    forceManeuverAction.Start();
}

Vector4 BotPlane::FlyManeuver(const BotPilot& pilot, float height)
{
    using enum Maneuver;
    const Vector3 angles = pilot.GetAngles();
    // Full throttle without yaw, steering towards the given pitch and roll.
    const auto hold = [&](float pitch, float roll) {
        constexpr float strength = 30;
        return Vector4{0, 1, -3 * strength * DeltaAngle(angles.z, roll),
                       -10 * strength * DeltaAngle(pitch, angles.x)};
    };
    // Overwrites the maneuver itself, so he goes on climbing even when he's high enough again,
    // until another is picked.
    if (GetVehicle().Velocity().y * 3 + height < 15)
        maneuver = SpiralUp;
    const float seed = maneuverSeed, side = Sign(seed - std::floor(seed) - 0.5f);
    switch (maneuver)
    {
    case Break: {
        Vector4 input = hold(0, 90 * side);
        // Nearly level and banked less than 60 degrees, he pushes the nose down until the roll has
        // built up.
        if (std::abs(angles.x) < 10 && std::cos(angles.z / degreesPerRadian) > 0.5f)
            input.w = 1;
        return input;
    }
    case GunsDefense: {
        // Each axis reads the noise at another place, so yaw, roll and pitch flip independently of
        // one another.
        const float later = seed + static_cast<float>(Time::now);
        return {Sign(Noise(later, later) - 0.5f), 1, Sign(Noise(later, seed) - 0.5f),
                Sign(Noise(seed, later) - 0.5f)};
    }
    case SpiralUp:
        return hold(-40, 60 * side);
    case SpiralDown:
        return hold(30, 90 * side);
    default:
        // The seed serves as a roll angle here and DeltaAngle wraps it: 1147.88 is about 68
        // degrees. After the pull upwards he holds full pitch, up or down by the side.
        return maneuverAction.Ratio() < 0.6f ? hold(-90, seed) : Vector4{0, 1, 0, side};
    }
}
