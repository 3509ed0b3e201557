/*
 * Moves a helicopter by accelerations, so its mass does not matter to them. Each physics step
 * measures the altitude, adds lift from airspeed, and then, with a driver, turns his input into
 * rotor lift and steering torques. GetLiftDirection and GetLift supply the direction and strength
 * of the rotor's lift; GetLift relies on the altitude taken earlier in the same step.
 */
#include "vehicles/flying/Helicopter.h"

#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"
#include "vehicles/flying/Altitude.h"

#include <algorithm>
#include <cmath>

void Helicopter::Describe(Class<Helicopter>& type)
{
    type.Field("rotorForce", &Helicopter::rotorForce);
    type.Field("manouverability", &Helicopter::manouverability);
    type.Field("extraForceWhenStopping", &Helicopter::extraForceWhenStopping);
    type.Field("controlWhenBurning", &Helicopter::controlWhenBurning);
    type.Field("groundEffectAcceleration", &Helicopter::groundEffectAcceleration);
    type.Field("aerodynamicLift", &Helicopter::aerodynamicLift);
    type.Field("flightAltitudeMultiplier", &Helicopter::flightAltitudeMultiplier);
}

void Helicopter::Awake()
{
    Vehicle::Awake();
    rigidbody->maxAngularVelocity = 1.5f;
    rigidbody->sleepThreshold = 0.05f;
}

void Helicopter::Update()
{
    Vehicle::Update();
    // No scenery within three metres below counts as flying. Once dead, the last answer stays.
    if (!dead)
        isAirborne = !Physics::IsBlocked(GetTransform().GetPosition(),
                                         GetTransform().GetPosition() - Vector3::up * 3, Layer::Scenery);
}

void Helicopter::FixedUpdate()
{
    Vehicle::FixedUpdate();
    if (dead || (!HasDriver() && rigidbody->IsSleeping()))
        return;
    altitude = GetAltitude(*this);
    const Vector3 up = GetTransform().GetUp();
    // The axis points about 8.5 degrees above the nose. Flying backwards makes the airspeed
    // negative, and so the lift too; 30 metres per second gives 0.9 by default.
    const float airspeed = Dot(Normalize(GetTransform().GetForward() + up * 0.15f), rigidbody->GetVelocity());
    if (HasDriver() || std::abs(airspeed) > 0.1f) // or it would never fall asleep on the ground
        rigidbody->AddForce(up * (airspeed * aerodynamicLift), ForceMode::Acceleration);
    // Cleared before the return, so that an empty seat does not keep the last driver's input.
    driverInput = {};
    if (!HasDriver())
        return;

    driverInput = ClampUnit(GetDriverController().HelicopterInput()) * engine.power;
    const Vector3 direction = GetLiftDirection();
    const float lift = GetLift(direction, driverInput.y);
    // A fire leaves 30 percent of the lift and no steering, since this returns before the torque.
    if (burning)
    {
        rigidbody->AddForce(direction * (lift * 0.3f), ForceMode::Acceleration);
        return;
    }
    constexpr float manouverabilityScale = 0.35f;
    rigidbody->AddForce(direction * lift, ForceMode::Acceleration);
    rigidbody->AddRelativeTorque(Vector3(driverInput.w, driverInput.x, -driverInput.z) *
                                     (manouverability * manouverabilityScale),
                                 ForceMode::Acceleration);
}

/// A little forwards, and a little less upwards than the body, so that a leaning helicopter moves more.
Vector3 Helicopter::GetLiftDirection() const
{
    const Vector3 lift = Normalize(GetTransform().GetUp() + GetTransform().GetForward() * 0.05f);
    // For a level body y shrinks from 0.999 to 0.949 while the forward part stays at 0.05, which
    // leans the lift about 3 degrees forwards.
    return Normalize(lift - Vector3::up * (lift.y * 0.05f));
}

float Helicopter::GetLift(const Vector3& direction, float throttle) const
{
    constexpr float groundEffectMaxAltitude = 20, groundEffectAltitudeGain = 0.1f, sink = 0.5f;
    // Moving straight against the lift makes the last argument 1, so by default the throttle then
    // counts 1.3 times.
    const float stopping =
        Lerp(0, extraForceWhenStopping, -Dot(direction, Normalize(rigidbody->GetVelocity())));
    // At full throttle and nearly upright this is 0.5 at 15 metres and 1 from about 10 metres
    // down. Above 20 metres, or with the throttle at or below zero, there is none.
    const float groundEffect = Clamp01(std::max(throttle, 0.0f) * direction.y *
                                       (groundEffectMaxAltitude - altitude) * groundEffectAltitudeGain);
    // The lift cancels gravity but for the sink: with gravity at -9.81, zero throttle gives 9.31,
    // and a level helicopter slowly settles.
    return groundEffect * groundEffectAcceleration + (stopping + 1) * throttle * rotorForce -
           Physics::gravity.y - sink;
}

void Helicopter::StartBurning(Ref<Actor> damageSource)
{
    Vehicle::StartBurning(damageSource);
    randomBurningTorque = Random::InsideUnitSphere() * 0.005f + Vector3::up * 0.025f;
}
