/*
 * Drives a vehicle through wheel colliders: Update turns the driver's input into torques and a
 * steering angle, and LateUpdate puts the visible wheels where the colliders are. An empty car is
 * held by brake torque, set in Awake and when the driver leaves, and released when a driver
 * enters. Update leaves the wheels alone without a driver, so that torque lasts.
 */
#include "vehicles/Car.h"

#include "engine/physics/Rigidbody.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"

#include <cmath>

namespace
{
constexpr float parkedTorque = 120; // newton metres
}

void Car::WheelConfiguration::Describe(Class<WheelConfiguration>& type)
{
    type.Field("collider", &WheelConfiguration::collider);
    type.Field("motor", &WheelConfiguration::motor);
    type.Field("steer", &WheelConfiguration::steer);
}

void Car::Describe(Class<Car>& type)
{
    type.Field("extraStability", &Car::extraStability);
    type.Field("maxTorque", &Car::maxTorque);
    type.Field("maxSteer", &Car::maxSteer);
    type.Field("turningRadius", &Car::turningRadius);
    type.Field("wheels", &Car::wheels);
}

void Car::Awake()
{
    Vehicle::Awake();
    // Counts from the present centre, so a second call would lower it again. A low centre makes
    // the car harder to roll over.
    rigidbody->SetCenterOfMass(rigidbody->GetCenterOfMass() - Vector3::up * extraStability);
    SetTorques(0, parkedTorque);
}

void Car::OnDriverEntered()
{
    Vehicle::OnDriverEntered();
    SetTorques(0, 0);
}

/// The engine stays on.
void Car::DriverExited()
{
    // The motor torque has to be cleared here too, or the last throttle would keep pulling against
    // the brakes.
    SetTorques(0, parkedTorque);
}

void Car::SetTorques(float motor, float brake)
{
    for (const WheelConfiguration& wheel : wheels)
    {
        wheel.collider->motorTorque = motor;
        wheel.collider->brakeTorque = brake;
    }
}

void Car::Update()
{
    Vehicle::Update();
    if (dead)
        return;
    engine.targetPitch = HasDriver() ? 0.5f : 0;
    if (!HasDriver() || burning)
        return;
    const Vector2 input = GetDriverController().CarInput();
    driverInput = {ClampUnit(input.x), ClampUnit(input.y), 0, 0};
    constexpr float steerRate = 5;
    // Going from centre to full lock takes 0.2 seconds whatever maxSteer is: 40 degrees at 200
    // degrees a second.
    steerAngle = MoveTowards(steerAngle, driverInput.x * maxSteer, maxSteer * steerRate * Time::delta);
    for (const WheelConfiguration& wheel : wheels)
    {
        // With several motor wheels the last in the list decides the pitch. Wheels without a motor
        // get no brake torque here.
        if (wheel.motor)
            engine.targetPitch = Drive(*wheel.collider, driverInput.y);
        if (wheel.steer)
            wheel.collider->steerAngle = steerAngle;
    }
}

/// Brakes as long as the wheel turns the other way. Gives the pitch of the engine.
float Car::Drive(WheelCollider& wheel, float throttle) const
{
    constexpr float minBrakeRpm = 10, brakeTorque = 300;
    const float rpm = wheel.GetRpm();
    wheel.motorTorque = throttle * maxTorque;
    // The margin of 10 rpm lets a nearly still wheel change direction without the brakes cutting
    // in.
    const bool brakes = (throttle < 0 && rpm > minBrakeRpm) || (throttle > 0 && rpm < -minBrakeRpm);
    wheel.brakeTorque = brakes ? brakeTorque : 0;
    return brakes ? 0.5f : 0.5f + (throttle > 0 ? 0.6f : 0.2f) * std::abs(throttle);
}

void Car::LateUpdate()
{
    // Wheels without a child have nothing to show and are skipped.
    for (const WheelConfiguration& wheel : wheels)
        if (const auto& models = wheel.collider->GetTransform().GetChildren(); !models.empty())
            models[0]->SetPositionAndRotation(wheel.collider->GetWorldPosition(),
                                              wheel.collider->GetWorldRotation());
}

void Car::Die(Ref<Actor> killer)
{
    Vehicle::Die(killer);
    // The visible wheels are children of the colliders, so they disappear as well.
    for (const WheelConfiguration& wheel : wheels)
        wheel.collider->GetGameObject().SetActive(false);
}

bool Car::CanTurnTowards(const Vector3& way) const
{
    // A point at angle a from straight ahead lies on a circle of radius r if its distance is 2 * r
    // * sin(a). With a radius of 5, a point square to the side must be over 11 metres away, one at
    // 30 degrees over 6. Points nearer than 4 metres pass at any angle.
    const float sine = Length(Cross(Normalize(way), GetTransform().GetForward()));
    return Length(way) < 4 || Length(way) > 2 * turningRadius * sine + 1;
}
