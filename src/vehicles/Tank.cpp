/*
 * Turns the driver's input into separate torques for a left and a right row of wheels, and makes
 * the visible tracks follow those wheels. The base class runs first in each override, since this
 * code builds on the rigidbody and the state of death that it keeps. Physics steps set the torques
 * and frames move the tracks, but neither happens for a dead tank, whose wheels are left braked.
 * An explosion can also throw off the tower, one physics step after its joint is destroyed.
 */
#include "vehicles/Tank.h"

#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "level/OwnerIndicator.h"
#include "level/UvOffset.h"
#include "soldiers/Actor.h"

#include <algorithm>
#include <cmath>

void Tank::Describe(Class<Tank>& type)
{
    type.Field("maxTorque", &Tank::maxTorque);
    type.Field("driveStiffness", &Tank::driveStiffness);
    type.Field("extraStability", &Tank::extraStability);
    type.Field("trackUvSpeedMultiplier", &Tank::trackUvSpeedMultiplier);
    type.Field("wheelCollidersLeft", &Tank::wheelCollidersLeft);
    type.Field("wheelCollidersRight", &Tank::wheelCollidersRight);
    type.Field("tracksLeft", &Tank::tracksLeft);
    type.Field("tracksRight", &Tank::tracksRight);
    type.Field("trackOffsetLeft", &Tank::trackOffsetLeft);
    type.Field("trackOffsetRight", &Tank::trackOffsetRight);
    type.Field("autoDestroyOnKill", &Tank::autoDestroyOnKill);
    type.Field("towerJoint", &Tank::towerJoint);
    type.Field("towerRigidbody", &Tank::towerRigidbody);
    type.Field("ownerIndicator", &Tank::ownerIndicator);
}

void Tank::Awake()
{
    Vehicle::Awake();
    // Needs the rigidbody that Vehicle::Awake has looked up. With extraStability 1 the centre of
    // mass sinks by a metre, which makes the hull harder to tip over.
    rigidbody->SetCenterOfMass(rigidbody->GetCenterOfMass() - Vector3::up * extraStability);
}

void Tank::OnDriverEntered()
{
    Vehicle::OnDriverEntered();
    if (ownerIndicator)
        ownerIndicator->SetOwner(Driver()->team);
}

void Tank::DriverExited()
{
    Vehicle::DriverExited();
    // -1 takes the place of a team number once nobody drives.
    if (ownerIndicator)
        ownerIndicator->SetOwner(-1);
}

void Tank::FixedUpdate()
{
    Vehicle::FixedUpdate();
    // Vehicle::FixedUpdate may have let the tank burn to death just now. Going on would overwrite
    // the brakes that Die has set.
    if (dead)
        return;
    // These values hold without a driver, while burning, or when there is no input: no torque and
    // some brake, so that the tank comes to rest.
    float left = 0, right = 0, brake = 3, stiffness = 1;
    engine.targetPitch = 0;
    if (HasDriver() && !burning)
    {
        const auto [x, y] = GetDriverController().CarInput();
        driverInput = {x, y, 0, 0};
        if (x != 0 || y != 0)
        {
            // With y = 1 and x = 0.5 the left side gets the full 7000 and the right side half of
            // it, 3500, so the tank curves to the right. With x alone the two sides get opposite
            // signs and it turns on the spot.
            left = ClampUnit(y + x) * maxTorque;
            right = ClampUnit(y - x) * maxTorque;
            stiffness = driveStiffness;
            brake = 0;
        }
        // With a driver the target is at least 0.7, and a combined input of 0.3 already brings it
        // to 1.
        engine.targetPitch = Clamp01(std::abs(y) + std::abs(x) + 0.7f);
    }
    Drive(wheelCollidersLeft, left, brake, stiffness);
    Drive(wheelCollidersRight, right, brake, stiffness);
}

void Tank::Drive(const Wheels& side, float motor, float brake, float stiffness)
{
    for (const Ref<WheelCollider>& wheel : side)
    {
        wheel->motorTorque = motor;
        wheel->brakeTorque = brake;
        wheel->forwardStiffness = stiffness;
    }
}

void Tank::Update()
{
    Vehicle::Update();
    if (dead)
        return;
    MoveTrack(tracksLeft, wheelCollidersLeft, trackOffsetLeft);
    MoveTrack(tracksRight, wheelCollidersRight, trackOffsetRight);
}

/// A track follows the first two wheels of its side.
void Tank::MoveTrack(const Ref<Transform>& track, const Wheels& side, const Ref<UvOffset>& texture) const
{
    // Height and lean both come from two wheels, and side[1] below needs the second one to exist.
    if (!track || !texture || side.size() < 2)
        return;
    constexpr float wheelHeight = 0.4f, trackHeight = 0.5f, wheelDistance = 5.2f; // metres
    const WheelCollider &front = *side[0], &back = *side[1];
    const auto lift = [&](const WheelCollider& wheel) {
        // Measured in the tank's own space, so a slope under the whole tank doesn't count as lift,
        // only the travel of the wheel against the hull.
        return GetTransform().InverseTransformPoint(wheel.GetWorldPosition()).y - wheelHeight;
    };
    const Vector3 place = track->GetLocalPosition();
    track->SetLocalPosition({place.x, (lift(front) + lift(back)) / 2 + trackHeight, place.z});
    // If the front wheel sits 0.52 metres higher than the back one, atan2(0.52, 5.2) is about 5.7
    // degrees and the lean is -5.7. The track then lies at -95.7 degrees about x, against -90 when
    // both wheels are level.
    const float lean = std::atan2(lift(front) - lift(back), wheelDistance) * -degreesPerRadian;
    track->SetLocalRotation(Quaternion::Euler({lean - 90, 0, 0}));
    // Revolutions per minute times radius is only proportional to the road speed, so
    // trackUvSpeedMultiplier also has to carry the change of units.
    const float speed = (front.GetRpm() * front.radius + back.GetRpm() * back.radius) / 2;
    texture->IncrementOffset({speed * trackUvSpeedMultiplier * Time::delta, 0});
}

void Tank::Die(Ref<Actor> killer)
{
    Vehicle::Die(killer);
    for (const Ref<Transform>& part : autoDestroyOnKill)
        Destroy(part->GetGameObject());
    // FixedUpdate returns early for a dead tank, so these strong brakes aren't replaced by the
    // weak ones it uses.
    Drive(wheelCollidersLeft, 0, 100, 1);
    Drive(wheelCollidersRight, 0, 100, 1);
}

void Tank::Explode()
{
    Vehicle::Explode();
    if (!towerJoint)
        return;
    Destroy(*towerJoint);
    StartRoutine(BlowOffTower());
}

Routine Tank::BlowOffTower()
{
    co_await PhysicsStep(); // by then nothing holds it any more
    const Vector3 up = Vector3::up;
    // VelocityChange ignores mass, so these numbers are speeds: the hull hops up at about 3 metres
    // per second, give or take 2, while the tower flies off at about 25, give or take 6.
    rigidbody->AddForce(up * 3 + Random::InsideUnitSphere() * 2, ForceMode::VelocityChange);
    towerRigidbody->AddForce(up * 25 + Random::InsideUnitSphere() * 6, ForceMode::VelocityChange);
    towerRigidbody->AddTorque(Random::InsideUnitSphere() * 10, ForceMode::VelocityChange);
}
