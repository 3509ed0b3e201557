/*
 * Keeps a bot's aircraft going from boarding to attack, for planes and helicopters alike.
 * StartSeated settles the kind of aircraft and has to run before the rest. Think then refreshes
 * the slow decisions (on the ground, waiting, attacking, stuck), and Update turns them into one
 * control vector in input, which AiActorController hands out below. The steering code gets the
 * pilot itself, since it reads these flags and timers and, in a plane, may also end an attack run.
 */
#include "ai/mind/BotPilot.h"

#include "ai/mind/BotDriver.h"
#include "ai/mind/BotHelicopter.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Time.h"
#include "level/WaterLevel.h"
#include "soldiers/Seat.h"
#include "vehicles/flying/Helicopter.h"
#include "vehicles/flying/Plane.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

void BotPilot::StartSeated()
{
    const Vehicle& vehicle = GetVehicle();
    input = {};
    // Starts the count for WatchGround afresh, or time from an earlier flight would count towards
    // being stuck.
    lastFlight = Time::now;
    isWaiting = isLow = false;
    attackRunAction.Stop();
    if (const auto* const aircraft = dynamic_cast<const Plane*>(&vehicle))
    {
        fliesPlane = true;
        // A multiplier of 0.5 makes this 65 to 150 metres.
        flightHeight = aircraft->flightAltitudeMultiplier * Random::Range(130, 300);
        takeOffAction.StartLifetime(9);
        plane.StartSeated();
    }
    else if (const auto* const helicopter = dynamic_cast<const Helicopter*>(&vehicle))
    {
        fliesPlane = false;
        flightHeight = helicopter->flightAltitudeMultiplier * Random::Range(40, 80);
        takeOffAction.StartLifetime(2);
    }
}

void BotPilot::MeetTarget()
{
    // A run belongs to one target. Its cooldown goes on, so the new target doesn't bring a new run
    // at once.
    attackRunAction.Stop();
    plane.MeetTarget();
}

void BotPilot::Update()
{
    input = fliesPlane ? plane.Fly(*this) : FlyHelicopter(bot, *this);
}

void BotPilot::Think()
{
    constexpr float legs = 3; // metres
    const Vector3 place = GetVehicle().GetTransform().GetPosition();
    // Has to come before WatchPassengers, which waits only on the ground.
    isOnGround = Physics::IsBlocked(place, place - Vector3::up * legs, Layer::Scenery);
    WatchPassengers();
    StartAttackRun();
    WatchGround(); // he may get out
}

/// A helicopter that hangs in a tree never gets off the ground again.
void BotPilot::WatchGround()
{
    constexpr float longest = 60, moved = 5, low = 10; // seconds, metres: passengers take up to a minute
    const Vector3 place = GetVehicle().GetTransform().GetPosition();
    // lastPlace moves only when the clock is reset, so slow drifting adds up: steps of one metre
    // reset it on the sixth.
    if (fliesPlane || Distance(place, lastPlace) > moved || place.y - GetGround(place, here) > low)
    {
        lastFlight = Time::now;
        lastPlace = place;
    }
    else if (Time::now - lastFlight > longest)
    {
        // Without this he'd be reported again at each thought, not once a minute.
        lastFlight = Time::now;
        GetVehicle().stuck = true;
        if (bot.squad)
            bot.squad->ContinueOnFoot();
    }
}

/// Those who were shot out of it high in the air are not worth a crash.
void BotPilot::WatchPassengers()
{
    isWaiting = isOnGround && bot.squad && bot.squad->ShouldWaitForPassengers(GetVehicle());
    if (!isWaiting)
        return;
    // Restarted at each thought while he waits, so the take-off begins to run out only when the
    // waiting is over.
    takeOffAction.Start();
    isLow = false;
}

void BotPilot::StartAttackRun()
{
    constexpr float helicopterRun = 4, planeRun = 8; // seconds
    if (!IsArmed() || !bot.HasSpottedTarget() || !attackRunAction.TrueDone() ||
        !attackRunCooldownAction.TrueDone() || !IsInPosition())
        return;
    // Run and cooldown start together. With a cooldown of 8 seconds a helicopter attacks for 4 and
    // pauses for 4, while a plane may go in again as soon as it's in position.
    attackRunAction.StartLifetime(fliesPlane ? planeRun : helicopterRun);
    attackRunCooldownAction.Start();
    if (bot.squad)
        bot.squad->OnAirAttack();
}

/// The target lies ahead, neither too near nor too steeply below.
bool BotPilot::IsInPosition() const
{
    constexpr float HELICOPTER_ATTACK_RANGE = 300, PLANE_START_ATTACK_DOT = 0.85f,
                    PLANE_MAX_ATTACK_ANGLE = 30, PLANE_START_ATTACK_MIN_DISTANCE = 80;
    const Transform& body = GetVehicle().GetTransform();
    const Vector3 way = bot.target->CenterPosition() - body.GetPosition(), flat = ToGround(way);
    // The way isn't normalized, as only the sign counts here: anywhere in the half before the nose
    // will do.
    if (!fliesPlane)
        return Dot(way, body.GetForward()) > 0 && Length(way) < HELICOPTER_ATTACK_RANGE;
    // 0.85 is about 32 degrees to either side. From 100 metres up, a target 200 metres off lies 27
    // degrees below and passes; at 150 metres it's 34 degrees, and he waits.
    return Dot(Normalize(ToGround(body.GetForward())), Normalize(flat)) > PLANE_START_ATTACK_DOT &&
           -GetElevation(way) < PLANE_MAX_ATTACK_ANGLE && Length(flat) > PLANE_START_ATTACK_MIN_DISTANCE;
}

bool BotPilot::IsArmed() const
{
    return bot.actor->seat->HasActiveWeaponNonHorn();
}

bool BotPilot::IsAttacking() const
{
    return IsArmed() && bot.HasSpottedTarget() && !attackRunAction.TrueDone();
}

Vector3 BotPilot::GetAngles() const
{
    const Vector3 angles = GetVehicle().GetTransform().GetRotation().GetEuler();
    // Brings 350 degrees to -10, so that callers can compare with limits on both sides of zero.
    return {DeltaAngle(0, angles.x), DeltaAngle(0, angles.y), DeltaAngle(0, angles.z)};
}

/// Guns don't always point where the nose does.
Vector3 BotPilot::FindAimPoint() const
{
    // There must be a target: callers ask HasSpottedTarget first.
    const Actor &actor = *bot.actor, &target = *bot.target;
    const Vector3 center = target.CenterPosition();
    if (!actor.activeWeapon)
        return center;
    Weapon& weapon = *actor.activeWeapon;
    // A bomb that falls for 3 seconds on somebody who moves at 10 metres a second has to go 30
    // metres ahead of him.
    if (weapon.isBomb)
        return center + target.Velocity() * weapon.DropBombTravelTime(center);
    const Transform& muzzle = weapon.CurrentMuzzle();
    const Vector3 ahead = GetVehicle().GetTransform().GetForward(), shot = muzzle.GetForward();
    // Takes away the part of the shot that points aside from the nose. A gun tilted up by 0.1 hits
    // 20 metres too high at 200 metres, so the nose aims 20 metres lower.
    return center + weapon.GetLead(actor.Position(), target.Position(), target.Velocity()) -
           (shot - ahead * Dot(shot, ahead)) * Distance(muzzle.GetPosition(), center);
}

float BotPilot::GetHeading(const Vector3& way)
{
    // Results run from -90 to 270, so compare them by DeltaAngle and not by subtraction.
    return 90 - std::atan2(way.z, way.x) * degreesPerRadian;
}

float BotPilot::GetElevation(const Vector3& way)
{
    return std::atan2(way.y, Length(ToGround(way))) * degreesPerRadian;
}

/// Beyond the level's end there is nothing at all. There he flies as if the land went on as it is at its
/// edge, or he would come back from within a mountain.
float BotPilot::GetGround(const Vector3& below, Look& last)
{
    constexpr float radius = 1, above = 10, farthest = 999; // metres
    constexpr double pause = 0.2;                           // seconds
    // Within the pause the old height holds even if the place has moved. A memory from later than
    // now, as after a clock that began anew, isn't used.
    if (Time::now < last.at + pause && Time::now >= last.at)
        return last.height;
    last.at = Time::now;
    // Starts 10 metres higher, so that ground which rises a little above the place is still found.
    const auto ground = Physics::Sweep(Probe::Sphere(below + Vector3::up * above, radius), -Vector3::up,
                                       farthest, Layer::Scenery | Layer::Air);
    float height = WaterLevel::GetHeight();
    if (ground)
        height = std::max(height, ground->point.y);
    else if (const Terrain* const land = FindActive<Terrain>())
        height = std::max(height, land->GetHeight(below.x, below.z));
    // A height that isn't finite is dropped and the last good one stays.
    if (std::isfinite(height))
        last.height = height;
    return last.height;
}

bool AiActorController::IsReadyToPickUpPassengers()
{
    // On the ground any seat will do; in flight he has to be low enough.
    return actor->seat && (!flying || driver->pilot.isLow);
}

float AiActorController::GetFlightHeight() const
{
    // A height set in the modifier goes before the one drawn at boarding; zero or less means none
    // is set.
    return modifier.flightHeight > 0 ? modifier.flightHeight : driver->pilot.flightHeight;
}

Vector4 AiActorController::HelicopterInput()
{
    return driver->pilot.input;
}
