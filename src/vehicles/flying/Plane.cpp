/*
 * Flies a plane by its velocity in its own axes. Each physics step reads altitude and stick, waits
 * for the engine's timer, works the landing gear, and has MeetAir turn speed and angle of attack
 * into a Flow, which Brake may change before it becomes one force and one torque. A driver's entry
 * starts the timers for the engine and for the slow return of lift. A fire replaces some of the
 * flight values, and they come back when it ends.
 */
#include "vehicles/flying/Plane.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"
#include "vehicles/flying/Altitude.h"

#include <cmath>

namespace
{
constexpr float landingPhysicsAltitude = 10; // metres

std::string ToText(const Vector3& value)
{
    return TypeFor(TypeTag<Vector3>()).ToText(&value);
}
} // namespace

void Plane::Describe(Class<Plane>& type)
{
    type.Field("liftVsAngleOfAttack", &Plane::liftVsAngleOfAttack);
    type.Field("controlVsAngleOfAttack", &Plane::controlVsAngleOfAttack);
    type.Field("thruster", &Plane::thruster);
    type.Field("baseLift", &Plane::baseLift);
    type.Field("acceleration", &Plane::acceleration);
    type.Field("accelerationThrottleUp", &Plane::accelerationThrottleUp);
    type.Field("accelerationThrottleDown", &Plane::accelerationThrottleDown);
    type.Field("throttleEngineAudioPitchControl", &Plane::throttleEngineAudioPitchControl);
    type.Field("autoPitchTorqueGain", &Plane::autoPitchTorqueGain);
    type.Field("perpendicularDrag", &Plane::perpendicularDrag);
    type.Field("pitchSensitivity", &Plane::pitchSensitivity);
    type.Field("yawSensitivity", &Plane::yawSensitivity);
    type.Field("rollSensitivity", &Plane::rollSensitivity);
    type.Field("liftGainTime", &Plane::liftGainTime);
    type.Field("controlWhenBurning", &Plane::controlWhenBurning);
    type.Field("flightAltitudeMultiplier", &Plane::flightAltitudeMultiplier);
    type.Field("landingGearActivationObjects", &Plane::landingGearActivationObjects);
}

void Plane::OnDriverEntered()
{
    Vehicle::OnDriverEntered();
    engineOnAction.Start();
    liftGainAction.StartLifetime(liftGainTime);
}

void Plane::FixedUpdate()
{
    Vehicle::FixedUpdate();
    if (dead || (!HasDriver() && rigidbody->IsSleeping()))
        return;
    altitude = GetAltitude(*this);
    // GetAltitude counts from a metre above the lock point, so this means more than two metres
    // below that point.
    isAirborne = altitude > 3;
    driverInput = HasDriver() ? ClampUnit(GetDriverController().AirplaneInput()) : Vector4();
    airbrake = driverInput.y < -0.3f;
    // StartEngine reads the airbrake, so that must be set before. Until the engine runs, the step
    // ends here, without gear, lift, thrust or steering.
    if (!StartEngine())
        return;
    const bool landing = (!HasDriver() || airbrake) && altitude < 50;
    UpdateGear(landing);
    // Brake must come after MeetAir, because it overwrites the drag along z and the thrust that
    // MeetAir has filled in.
    Flow flow = MeetAir(landing);
    Brake(flow, landing);

    const Transform& body = GetTransform();
    const Vector3 force =
        body.TransformDirection(flow.drag) +
        (thruster ? *thruster : body).GetForward() * (flow.thrust * GetThrustAcceleration()) +
        body.GetUp() * flow.lift;
    // The doubling covers drag, thrust and lift alike: a thrust acceleration of 12 at full engine
    // power pushes with 24.
    rigidbody->AddForce(force * 2, ForceMode::Acceleration);
    const Vector4 stick = driverInput * flow.control;
    const Vector3 torque{flow.pitchMoment + stick.w * pitchSensitivity, stick.x * yawSensitivity,
                         stick.z * rollSensitivity * -2};
    rigidbody->AddRelativeTorque(torque, ForceMode::Acceleration);
    if (HasDriver() && GetDriverController().IsPlayer()) // for whoever tunes a plane by flying it
    {
        Log(ToText(torque));
        Log("force" + ToText(force));
    }
}

/// Whoever holds the brake stays where he is.
bool Plane::StartEngine()
{
    // Holding the brake restarts the timer in each step, so it cannot run out until he lets go.
    // Once it is done, the brake no longer holds the engine back.
    if (engineOnAction.TrueDone())
        return true;
    if (HasDriver() && airbrake)
        engineOnAction.Start();
    return false;
}

void Plane::UpdateGear(bool landing)
{
    // Each timer is restarted while its move is not wanted, so the gear moves only after the wish
    // has lasted the timer's whole length. A short touch of the brake therefore does not drop the
    // gear, and a moment above 20 metres does not fold it.
    const bool isFastAndHigh = altitude > 20 && cachedLocalVelocity.z > 30;
    if (landing || !isFastAndHigh)
        retractLandingGearAction.Start();
    if (!landing)
        extendLandingGearAction.Start();
    if (extendLandingGearAction.TrueDone() && gearsRetracted)
        ExtendLandingGear();
    else if (retractLandingGearAction.TrueDone() && !gearsRetracted)
        RetractLandingGear();
}

void Plane::MoveLandingGear(bool out)
{
    gearsRetracted = !out;
    if (animator)
        animator->SetBool("landing gears", out);
    for (const Ref<GameObject>& gear : landingGearActivationObjects)
        gear->SetActive(out);
}

Plane::Flow Plane::MeetAir(bool landing) const
{
    const Vector3& speed = cachedLocalVelocity;
    // Positive when the air comes from below the nose: sinking at 5 while moving forwards at 50
    // gives about 5.7 degrees.
    const float angleOfAttack = std::atan2(-speed.y, speed.z) * degreesPerRadian;
    const float wing = speed.z * liftVsAngleOfAttack.Evaluate(angleOfAttack);
    // Rises from 0 at 10 metres per second to 1 at 30, so at 20 the wings give half.
    const float flying = InverseLerp(10, 30, speed.z), power = engine.power;

    // The order follows the members of Flow: lift, pitchMoment, control, thrust, drag. Thrust goes
    // with the square of the power, so half power gives a quarter of the thrust but half of the
    // control.
    Flow flow{wing * flying * baseLift,
              wing * autoPitchTorqueGain,
              controlVsAngleOfAttack.Evaluate(angleOfAttack) * power,
              power * power,
              {}};
    float verticalDrag = landing && altitude < landingPhysicsAltitude ? 0.7f : 1;
    if (!HasDriver())
    {
        flow.thrust *= 0.2f;
        flow.lift *= 0.1f;
        verticalDrag = landing ? 0.1f : 1;
    }
    // Squared, so the lift returns gently: halfway through liftGainTime it is a quarter.
    const float gained = liftGainAction.Ratio() * liftGainAction.Ratio();
    flow.pitchMoment *= gained;
    flow.lift *= gained;
    if (burning)
    {
        flow.thrust *= 0.7f;
        flow.lift *= 0.6f;
        flow.control *= controlWhenBurning;
    }
    // In the body's own axes, against the motion. Sideways drag works at any speed, vertical drag
    // only as far as the wings fly; z is left to Brake.
    flow.drag = {-speed.x * perpendicularDrag, -speed.y * flying * verticalDrag * perpendicularDrag, 0};
    return flow;
}

void Plane::Brake(Flow& flow, bool landing)
{
    const float speed = cachedLocalVelocity.z;
    // Away from a landing the airbrake works only above 60 metres per second.
    if (!airbrake || (!landing && speed <= 60))
        return;
    // At 80 in flight this gives -4; at 20 in a landing it gives -2.
    flow.drag.z = -speed * (landing ? 0.1f : 0.05f);
    if (!landing || altitude >= landingPhysicsAltitude || speed <= 0.1f || speed >= 30)
        return;
    // The fixed part keeps slowing the plane when the part that follows speed has almost faded.
    // Restarting the lift timer takes the lift away from the next step on, as MeetAir has already
    // run in this one.
    flow.drag.z -= 0.5f;
    liftGainAction.StartLifetime(liftGainTime);
    flow.thrust = 0;
}

float Plane::GetThrustAcceleration()
{
    if (!HasDriver())
        return acceleration;
    const float throttle = driverInput.y;
    engine.targetPitch = 1 + throttle * throttleEngineAudioPitchControl;
    // With the default values half throttle gives 11, and half throttle down gives 9.
    return Lerp(acceleration, throttle >= 0 ? accelerationThrottleUp : accelerationThrottleDown,
                std::abs(throttle));
}

void Plane::StartBurning(Ref<Actor> damageSource)
{
    // Saved before anything is changed, and only when no fire burns yet; a second call would
    // otherwise store the burning values as the healthy ones.
    if (!burning)
        beforeFire = {rigidbody->drag, rigidbody->angularDrag, acceleration, perpendicularDrag};
    Vehicle::StartBurning(damageSource);
    rigidbody->drag = rigidbody->angularDrag = 0;
    acceleration = 4;
    perpendicularDrag *= 0.1f;
}

void Plane::StopBurning()
{
    // Without a fire, beforeFire holds zeros or the state before an earlier fire, which must not
    // be copied back. The check comes before the call to Vehicle::StopBurning for that reason.
    if (burning)
    {
        rigidbody->drag = beforeFire.drag;
        rigidbody->angularDrag = beforeFire.angularDrag;
        acceleration = beforeFire.acceleration;
        perpendicularDrag = beforeFire.perpendicularDrag;
    }
    Vehicle::StopBurning();
}
