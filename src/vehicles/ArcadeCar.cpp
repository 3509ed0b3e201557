/*
 * Drives a car as one rigid body, pushed at its wheels and below its centre of mass. FixedUpdate
 * sets the order: it lets an empty car fall asleep, updates the wheels, lets the driver push and
 * steer, then picks the centre of mass and applies ground friction or air drag. applyBrakes passes
 * from the driver's branch or the empty one to ApplyFriction, so it must be set before that. Timed
 * actions bridge short moments, such as a hop, a drift or the wait for reverse gear.
 */
#include "vehicles/ArcadeCar.h"

#include "core/SoundBank.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"
#include "vehicles/CarWheel.h"
#include "vehicles/boats/FloatingRigidbody.h"

#include <algorithm>
#include <cmath>

void Describe(Enum<ReverseTurnType>& type)
{
    type.Value("ReverseSpeed", ReverseTurnType::ReverseSpeed);
    type.Value("ReverseThrottle", ReverseTurnType::ReverseThrottle);
    type.Value("Never", ReverseTurnType::Never);
}

void ArcadeCar::Describe(Class<ArcadeCar>& type)
{
    type.Field("acceleration", &ArcadeCar::acceleration);
    type.Field("reverseAcceleration", &ArcadeCar::reverseAcceleration);
    type.Field("accelerationTipAmount", &ArcadeCar::accelerationTipAmount);
    type.Field("frictionTipAmount", &ArcadeCar::frictionTipAmount);
    type.Field("speedTurnTorque", &ArcadeCar::speedTurnTorque);
    type.Field("baseTurnTorque", &ArcadeCar::baseTurnTorque);
    type.Field("reverseTurnType", &ArcadeCar::reverseTurnType);
    type.Field("slideDrag", &ArcadeCar::slideDrag);
    type.Field("brakeDrag", &ArcadeCar::brakeDrag);
    type.Field("driftByBrake", &ArcadeCar::driftByBrake);
    type.Field("isAmphibious", &ArcadeCar::isAmphibious);
    type.Field("brakeDriftMinSpeed", &ArcadeCar::brakeDriftMinSpeed);
    type.Field("driftingSlip", &ArcadeCar::driftingSlip);
    type.Field("driftDuration", &ArcadeCar::driftDuration);
    type.Field("extraStability", &ArcadeCar::extraStability);
    type.Field("groundDrag", &ArcadeCar::groundDrag);
    type.Field("groundAngularDrag", &ArcadeCar::groundAngularDrag);
    type.Field("groundSteeringDrag", &ArcadeCar::groundSteeringDrag);
    type.Field("airDrag", &ArcadeCar::airDrag);
    type.Field("airAngularDrag", &ArcadeCar::airAngularDrag);
    type.Field("downforcePerSpeed", &ArcadeCar::downforcePerSpeed);
    type.Field("suspensionShiftSounds", &ArcadeCar::suspensionShiftSounds);
    type.Field("brakeSounds", &ArcadeCar::brakeSounds);
}

void ArcadeCar::Awake()
{
    Vehicle::Awake();
    StartSettleAction();
    floatPhysics = FindComponent<FloatingRigidbody>();
    centerOfMassAir = rigidbody->GetCenterOfMass();
    // The lower centre makes the car harder to tip over: with extraStability 0.5, a centre at
    // height 0.2 goes to -0.3.
    centerOfMassGrounded = centerOfMassAir - Vector3{0, extraStability, 0};
    driftAction.lifetime = driftDuration;
    rigidbody->sleepThreshold = 0.05f;
    // A random start, so that cars which appear together needn't all update the same wheels in the
    // same step.
    wheelUpdateBaseIndex = Random::RangeInt(0, 2);
}

void ArcadeCar::FixedUpdate()
{
    Vehicle::FixedUpdate();
    if (dead || rigidbody->IsSleeping()) // pushing would keep it awake for ever
        return;
    constexpr float trembling = 2; // metres per second, between the walls where it got stuck
    // The wait starts anew while somebody is inside or the car is fast. Once it runs out, an empty
    // car is put to sleep even if it still moves a little.
    if (!IsEmpty() || Length(cachedVelocity) > trembling)
        comeToRestAction.Start();
    else if (comeToRestAction.TrueDone())
        return rigidbody->Sleep();

    UpdateWheels();
    const auto touching =
        std::ranges::count_if(wheels, [](const Ref<CarWheel>& wheel) { return wheel->isTouchingGround; });
    // Three wheels must touch. The action goes on for a while after that, so a short hop still
    // counts as standing on the ground.
    if (touching > 2)
        isStableGroundedAction.Start();
    const bool isStable = !isStableGroundedAction.TrueDone(), floats = Floats();
    if (HasDriver())
    {
        if (isStable || (floats && isAmphibious))
            Drive();
        UpdateEngine();
    }
    else
        applyBrakes = ramExitAction.TrueDone();

    // One touching wheel is enough for the lower centre. Only a car wholly in the air turns about
    // its real one.
    rigidbody->SetCenterOfMass(isStable || floats || touching > 0 ? centerOfMassGrounded : centerOfMassAir);
    // On water neither ground friction nor air drag is set here, and the push downwards is left
    // out too.
    if (floats)
        return;
    if (isStable)
        ApplyFriction();
    else
        UseAirDrag();
    const Vector3& speed = cachedLocalVelocity;
    rigidbody->AddRelativeForce({0, -std::abs(speed.z) * Normalize(speed).z * downforcePerSpeed, 0},
                                ForceMode::Acceleration);
}

bool ArcadeCar::Floats() const
{
    return floatPhysics && floatPhysics->IsWaterDragApplied();
}

bool ArcadeCar::IsInWater() const
{
    // Without a FloatingRigidbody the base class decides, whereas Floats says no.
    return floatPhysics ? floatPhysics->IsWaterDragApplied() : Vehicle::IsInWater();
}

/// Wheels take turns when the player isn't there to feel it.
void ArcadeCar::UpdateWheels()
{
    const int turns = playerIsInside ? 1 : 2;
    // With two turns and four wheels, one step updates wheels 0 and 2, the next 1 and 3. With the
    // player inside there is one turn, and each step updates all of them.
    wheelUpdateBaseIndex = (wheelUpdateBaseIndex + 1) % turns;
    for (std::size_t i = wheelUpdateBaseIndex; i < wheels.size(); i += turns)
        wheels[i]->UpdateWheel();
    float highestLoad = 0;
    // Every touching wheel pushes in each step, also one that wasn't updated in this one: it
    // repeats its last acceleration. Otherwise the car would sag and jerk between turns.
    for (const Ref<CarWheel>& wheel : wheels)
        if (wheel->isTouchingGround)
        {
            rigidbody->AddForceAtPosition(wheel->acceleration, wheel->touchGroundWorldPoint,
                                          ForceMode::Acceleration);
            highestLoad = std::max(highestLoad, wheel->suspensionLoad);
        }
    constexpr float highSuspensionLoad = 0.4f; // on a road it stays below 0.35
    // A load of 0.6 gives 0.2 * 1.5 + 0.5 = 0.8; one just over the limit starts at 0.5. A car that
    // hardly moves makes no such sound.
    if (highestLoad > highSuspensionLoad && Length(cachedVelocity) > 0.5f)
        PlayHighLoad((highestLoad - highSuspensionLoad) * 1.5f + 0.5f);
}

void ArcadeCar::Drive()
{
    const Vector2 input = GetDriverController().CarInput();
    const float steer = std::clamp(input.x, -1.0f, 1.0f), throttle = std::clamp(input.y, -1.0f, 1.0f);
    driverInput = {steer, throttle, 0, 0};
    applyBrakes = ShouldBrake(throttle, steer);
    PlayBrakes();
    // Restarted in each step that brakes hard enough, so the drift lasts for driftDuration after
    // the last of them.
    if (driftByBrake && applyBrakes && std::abs(cachedLocalVelocity.z) > brakeDriftMinSpeed)
        driftAction.Start();
    // The engine doesn't push during a gear change, but the car can still be steered.
    const float push = IsChangingGears() ? 0 : Shift(throttle);
    PushBelowCenter(GetTransform().GetForward() * push, accelerationTipAmount);
    Steer(steer, throttle);
}

void ArcadeCar::PushBelowCenter(const Vector3& push, float depth)
{
    // A push below the centre also tilts the car: speeding up lifts the nose, braking dips it, and
    // sliding sideways leans the body. At depth 0 it wouldn't tilt.
    rigidbody->AddForceAtPosition(push, rigidbody->GetWorldCenterOfMass() - GetTransform().GetUp() * depth,
                                  ForceMode::Acceleration);
}

bool ArcadeCar::ShouldBrake(float throttle, float steer)
{
    if (GetDriverController().ForceStopVehicle())
        return true;
    // While rolling, throttle against the motion means braking: at -3 metres per second, a
    // throttle of 1 brakes first.
    if (std::abs(cachedLocalVelocity.z) > 0.5f)
        return Sign(throttle) != Sign(cachedLocalVelocity.z);
    // Near a standstill the car holds itself when the throttle is let go. One that turns on the
    // spot must have its steering let go as well, or the brakes would work against the turn.
    return std::abs(throttle) < 0.05f && (!tankTurning || std::abs(steer) < 0.05f);
}

/// The push of the engine. Reverse gear needs the throttle held back for a moment at a near standstill.
float ArcadeCar::Shift(float throttle)
{
    const float speed = cachedLocalVelocity.z;
    const float push = throttle * (throttle > 0 ? acceleration : reverseAcceleration);
    if (!inReverseGear && throttle < 0 && speed < 0.1f)
    {
        if (changeToReverseTimeoutAction.TrueDone())
            ChangeGear(false);
        // Still rolling forwards, the backward push helps to stop the car. Once it rolls
        // backwards, the engine waits for reverse gear.
        return speed < 0 ? 0 : push;
    }
    if (inReverseGear && throttle > 0 && speed > -0.1f)
        ChangeGear(true);
    // Each call that gets here starts the wait for reverse again, so letting go of the throttle
    // for a moment means waiting anew.
    changeToReverseTimeoutAction.Start();
    return push;
}

void ArcadeCar::Steer(float steer, float throttle)
{
    const float speed = std::abs(cachedLocalVelocity.z);
    // Steering grows with speed but no further than at topSpeed.
    float torque = std::min(speed, topSpeed) * speedTurnTorque;
    // Here the base torque comes in with speed: none at a standstill, half of it at 0.25 metres
    // per second. With tankTurning it is there from the start, except during a gear change.
    if (!tankTurning)
        torque += Lerp(0, baseTurnTorque, 2 * speed);
    else if (!IsChangingGears())
        torque += baseTurnTorque;
    // ReverseSpeed turns the steering round by the gear, ReverseThrottle by the sign of the
    // throttle, even while the car still rolls forwards.
    if (reverseTurnType == ReverseTurnType::ReverseSpeed && inReverseGear)
        torque = -torque;
    else if (reverseTurnType == ReverseTurnType::ReverseThrottle)
        torque *= Sign(throttle);
    rigidbody->AddRelativeTorque({0, steer * torque, 0}, ForceMode::Acceleration);
}

void ArcadeCar::ApplyFriction()
{
    constexpr float emptyBrakeDrag = 0.5f;
    rigidbody->drag = groundDrag;
    // A drift weakens the drag on turning: with driftingSlip 0.3, 70 percent of it is left.
    rigidbody->angularDrag = groundAngularDrag * (driftAction.TrueDone() ? 1 : 1 - driftingSlip);

    const Vector3& speed = cachedLocalVelocity;
    const bool settles =
        applyBrakes && std::abs(speed.z) < 0.5f && std::abs(speed.x) < 1 && std::abs(speed.y) < 0.5f;
    // A car that has just appeared is braked whatever was decided above, until its settling time
    // ends.
    if (justSpawnedSettling)
    {
        applyBrakes = true;
        if (justSpawnedSettleAction.TrueDone())
            EndSettleAction();
    }
    // Friction works along the car's own axes: sideways it always resists, lengthways only with
    // the brakes on, so the car rolls freely forwards.
    Vector3 friction{-speed.x * slideDrag, 0, 0};
    if (applyBrakes)
        friction.z = -speed.z * (HasDriver() ? brakeDrag : std::max(brakeDrag, emptyBrakeDrag));
    if (settles)
    {
        rigidbody->drag = 50;
        // Takes away half the speed in each step, whatever the mass, on top of the strong drag.
        rigidbody->AddForce(rigidbody->GetVelocity() * -0.5f, ForceMode::VelocityChange);
    }
    PushBelowCenter(GetTransform().TransformDirection(friction), frictionTipAmount);
    rigidbody->AddRelativeTorque({0, -rigidbody->GetAngularVelocity().y * groundSteeringDrag, 0},
                                 ForceMode::Acceleration);
}

void ArcadeCar::UseAirDrag()
{
    rigidbody->drag = airDrag;
    rigidbody->angularDrag = airAngularDrag;
}

/// A new car sinks onto its wheels without creeping away.
void ArcadeCar::StartSettleAction()
{
    justSpawnedSettleAction.Start();
    comeToRestAction.Start();
    justSpawnedSettling = true;
    // Height and rotation stay free, so the springs can take the weight.
    rigidbody->constraints = FreezePositionX | FreezePositionZ;
}

void ArcadeCar::EndSettleAction()
{
    justSpawnedSettling = false;
    rigidbody->constraints = 0;
}

void ArcadeCar::OnDriverEntered()
{
    Vehicle::OnDriverEntered();
    // A driver may come before the settling time is over; with the position still locked he
    // couldn't drive off.
    EndSettleAction();
    ChangeGear(true);
}

void ArcadeCar::Die(Ref<Actor> killer)
{
    Vehicle::Die(killer);
    EndSettleAction();
    // FixedUpdate returns early for a dead car, so drag and centre of mass get their last values
    // here.
    UseAirDrag();
    rigidbody->SetCenterOfMass(centerOfMassAir);
}

bool ArcadeCar::CanTurnTowards(const Vector3& way) const
{
    const float sine = Length(Cross(Normalize(way), GetTransform().GetForward()));
    return tankTurning || Length(way) < 4 || Length(way) > 3 * sine + 1;
}
