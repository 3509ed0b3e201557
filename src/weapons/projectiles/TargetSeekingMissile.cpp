/*
 * Steers a rocket towards a locked vehicle or, failing that, a point from a tracker. The target
 * must be set before StartTravelling, since PrepareFlight reads it. Update waits for the thruster,
 * lets Steer choose between Cruise and Dive, and leaves the movement to Rocket::Update. The flags
 * diving, missing and isTrackingTarget carry the state between frames. Hit, Explode, OnDisable and
 * the return to the pool all end in DropTracking.
 */
#include "weapons/projectiles/TargetSeekingMissile.h"

#include "core/Extensions.h"
#include "core/ModFailures.h"
#include "engine/math/Random.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float TURN_SPEED = 700, TARGET_ALTITUDE_GAIN = 200, INACCURATE_ACCELERATION_MULTIPLIER = 0.7f,
                DIVE_DISTANCE = 50, VELOCITY_COMPENSATION = 0.3f, AI_PHASE_THROUGH_COLLIDER_DISTANCE = 15;
} // namespace

void TargetSeekingMissile::Describe(Class<TargetSeekingMissile>& type)
{
    type.Field("ejectSpeed", &TargetSeekingMissile::ejectSpeed);
    type.Field("thrusterStartTime", &TargetSeekingMissile::thrusterStartTime);
    type.Field("alwaysTakeDirectPath", &TargetSeekingMissile::alwaysTakeDirectPath);
    type.Field("damage", &TargetSeekingMissile::damage);
    type.Field("divingDamage", &TargetSeekingMissile::divingDamage);
    type.Field("correctionAcceleration", &TargetSeekingMissile::correctionAcceleration);
    type.Field("maxDrift", &TargetSeekingMissile::maxDrift);
    type.Field("driftSpeed", &TargetSeekingMissile::driftSpeed);
}

void TargetSeekingMissile::ClearTrackers()
{
    pointTargetProvider = {};
    SetTrackerTarget({});
}

void TargetSeekingMissile::SetTrackerTarget(const Ref<Vehicle>& vehicle)
{
    currentTarget = vehicle;
    isTrackingTarget = static_cast<bool>(vehicle);
}

void TargetSeekingMissile::DropTracking()
{
    // Clearing the flag first makes repeated calls harmless: the vehicle is told once, however
    // many of the ways out are taken.
    if (std::exchange(isTrackingTarget, false) && currentTarget)
        currentTarget->DropTrackingMissile(*this);
}

// The vehicle goes before the tracker's point. On false, point is left untouched.
bool TargetSeekingMissile::HasTargetPoint(Vector3& point) const
{
    if (isTrackingTarget && currentTarget) // a vehicle that is gone is no target
        point = currentTarget->GetLockPoint().GetPosition();
    else if (pointTargetProvider)
        point = pointTargetProvider->pointTargetLos;
    else
        return false;
    return true;
}

void TargetSeekingMissile::StartTravelling()
{
    Rocket::StartTravelling();
    try
    {
        PrepareFlight();
    }
    catch (const std::exception& error)
    {
        HandleModException(error);
    }
}

void TargetSeekingMissile::PrepareFlight()
{
    const Vector3 facing = GetTransform().GetForward();
    // With ejectSpeed 10 and a shooter moving forward at 20, the missile leaves at 10 + 18 = 28
    // metres per second.
    velocity = facing * ejectSpeed + GetSourceVelocity() * 0.9f;
    noTargetVelocity = facing * configuration.speed;
    thrustStartAction.StartLifetime(thrusterStartTime);
    inaccurateDiveAction.Start();
    cannotMissDiveAction.Stop();
    // A pooled missile still carries the flags of its last flight. isTrackingTarget isn't among
    // them, as it was set for this one.
    diving = thrustEnabled = missing = phaseThroughCollisionsAtStart = false;
    targetAltitude = GetTransform().GetPosition().y + TARGET_ALTITUDE_GAIN;
    if (isTrackingTarget)
    {
        // Taken once at launch: a lock point at height 30 gives a cruising height of 230, even if
        // the vehicle climbs later.
        targetAltitude = currentTarget->GetLockPoint().GetPosition().y + TARGET_ALTITUDE_GAIN;
        currentTarget->AddTrackingMissile(*this);
    }
    if (Vector3 point; HasTargetPoint(point))
        phaseThroughCollisionsAtStart = firedByAI && Length(point - GetTransform().GetPosition()) > 30;
    SetLight(false);
    if (trailParticles)
        trailParticles->Stop();
    driftPhase = Random::Range(0, 10000);
    diving = alwaysTakeDirectPath || (isTrackingTarget && currentTarget->directJavelinPath);
}

void TargetSeekingMissile::Update()
{
    if (isTrackingTarget && currentTarget && currentTarget->CountermeasuresAreActive())
    {
        missing = true;
        DropTracking();
    }
    if (thrustStartAction.TrueDone())
    {
        if (!thrustEnabled)
            StartThrust();
        // Without a target the missile keeps its velocity, and falls only if it has been marked as
        // missing.
        if (Vector3 target; HasTargetPoint(target))
            Steer(target);
        else if (missing)
            velocity += Physics::gravity * Time::delta;
    }
    Rocket::Update();
}

void TargetSeekingMissile::StartThrust()
{
    thrustEnabled = true;
    SetLight(true);
    if (trailParticles)
        trailParticles->Play();
    // Without a vehicle it jumps to full speed along its launch direction; with one, Steer builds
    // the speed up from the ejection velocity.
    if (!isTrackingTarget)
        velocity = noTargetVelocity;
}

void TargetSeekingMissile::Steer(const Vector3& target)
{
    const double sway = Time::now * driftSpeed;
    // The two slightly different rates keep the sway from repeating along one line, and the random
    // phase sets missiles apart. Each axis stays within maxDrift.
    const Vector3 drift(static_cast<float>(std::sin(driftPhase + sway * 0.93)), 0,
                        static_cast<float>(std::sin(driftPhase + sway * 0.87)));
    const Vector3 aim = target - GetTransform().GetPosition() + drift * maxDrift;
    // Has to come before the test of missing, because Dive may set it in this very frame.
    const Vector3 desired = diving ? Dive(aim) : Cruise(aim);
    if (missing)
        velocity += Physics::gravity * Time::delta;
    else
    {
        const bool isAccurate = diving && inaccurateDiveAction.TrueDone();
        // Full correction needs both the dive and the run-out of a timer started at launch. With
        // 200 and a frame of 0.02 s, velocity changes by at most 4 m/s, or 2.8 before that.
        const float acceleration =
            correctionAcceleration * (isAccurate ? 1 : INACCURATE_ACCELERATION_MULTIPLIER);
        velocity = MoveTowards(velocity, desired, acceleration * Time::delta);
    }
    Transform& pose = GetTransform();
    // A forward y below -0.8 means a nose more than about 53 degrees under the horizon; a flatter
    // dive does the ordinary damage.
    configuration.damage = diving && pose.GetForward().y < -0.8f ? divingDamage : damage;
    pose.SetRotation(
        RotateTowards(pose.GetRotation(), Quaternion::LookRotation(velocity), TURN_SPEED * Time::delta));
}

Vector3 TargetSeekingMissile::Cruise(const Vector3& aim)
{
    const Vector3 flat = ToGround(aim);
    if (Length(flat) < DIVE_DISTANCE)
    {
        // Takes effect in the next frame; this one still returns a cruising velocity.
        diving = true;
        cannotMissDiveAction.Start();
    }
    // Added to a flat direction of length 1: at 3 metres or more below the cruising height the
    // path rises at about 72 degrees, at 1 metre below at 45, and above it the flight is level.
    const float climb = std::clamp(targetAltitude - GetTransform().GetPosition().y, 0.0f, 3.0f);
    return Normalize(Normalize(flat) + Vector3(0, climb, 0)) * configuration.speed;
}

Vector3 TargetSeekingMissile::Dive(const Vector3& aim)
{
    if (missing)
        return {};
    if (cannotMissDiveAction.Done() && Dot(velocity, aim) < 0) // it has flown past
    {
        missing = true;
        DropTracking();
    }
    // Leaning against the present direction kills sideways speed sooner: flying level with the
    // target straight below, the result points down and slightly backwards.
    return Normalize(Normalize(aim) - Normalize(velocity) * VELOCITY_COMPENSATION) * configuration.speed;
}

// A bot's missile ignores what it meets near the launcher, provided its target was more than 30
// metres away at launch. Stutter doesn't end the flight, so tracking goes on after it.
Projectile::HitType TargetSeekingMissile::Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
{
    if (isTrackingTarget && !missing && phaseThroughCollisionsAtStart &&
        travelDistance < AI_PHASE_THROUGH_COLLIDER_DISTANCE)
        return HitType::None;
    const HitType result = Rocket::Hit(ray, hit, showHitIndicator);
    if (result == HitType::Stop || result == HitType::StopNoDecal)
        DropTracking();
    return result;
}

bool TargetSeekingMissile::Explode(const Vector3& position, const Vector3& up)
{
    DropTracking();
    return Rocket::Explode(position, up);
}

void TargetSeekingMissile::OnDisable()
{
    DropTracking();
}
