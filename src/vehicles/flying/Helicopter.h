#pragma once

#include "vehicles/Vehicle.h"

/// Flies on a lift along its own up direction, and turns by direct torques.
class Helicopter : public Vehicle
{
public:
    static void Describe(Class<Helicopter>& type);

    void Awake() override;
    void Update() override;
    void FixedUpdate() override;
    void StartBurning(Ref<Actor> damageSource) override;
    bool IsAircraft() const override { return true; }
    bool ShouldBeAvoided() const override { return !isAirborne && Vehicle::ShouldBeAvoided(); }

    float rotorForce = 5;                // metres per second squared at full throttle
    float manouverability = 1;           // of the controls
    float extraForceWhenStopping = 0.3f; // share of the lift while moving against it
    float controlWhenBurning = 0.1f;
    float groundEffectAcceleration = 2; // metres per second squared
    float aerodynamicLift = 0.03f;      // for each metre per second
    float flightAltitudeMultiplier = 1; // for bots

    float altitude = 0; // metres
    bool isAirborne = false;
    Vector3 randomBurningTorque;

private:
    Vector3 GetLiftDirection() const;
    float GetLift(const Vector3& direction, float throttle) const;
};
