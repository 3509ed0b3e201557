#pragma once

#include "vehicles/Vehicle.h"

class FloatingRigidbody;
class SoundBank;

enum class ReverseTurnType
{
    ReverseSpeed,    // steering turns round in reverse gear
    ReverseThrottle, // whenever the throttle is negative
    Never
};
void Describe(Enum<ReverseTurnType>& type);

/// A ground vehicle on sprung wheels, pushed and turned by direct forces: jeeps, quads, tanks.
class ArcadeCar : public Vehicle
{
public:
    ArcadeCar() { topSpeed = 10; }
    static void Describe(Class<ArcadeCar>& type);

    void Awake() override;
    void FixedUpdate() override;
    void Die(Ref<Actor> killer) override;
    bool CanTurnTowards(const Vector3& way) const override;
    bool IsAmphibious() const override { return isAmphibious; }
    bool IsInWater() const override;

    bool IsChangingGears() const { return !changeGearAction.TrueDone(); }
    bool IsInReverseGear() const { return inReverseGear; }
    void ChangeGear(bool forwardGear);
    void StartSettleAction();
    void EndSettleAction();

    float acceleration = 8, reverseAcceleration = 4;              // metres per second squared
    float accelerationTipAmount = 0.3f, frictionTipAmount = 0.1f; // metres below the centre of mass
    float speedTurnTorque = 0.3f, baseTurnTorque = 3;
    ReverseTurnType reverseTurnType = ReverseTurnType::ReverseSpeed;
    float slideDrag = 5, brakeDrag = 0.5f; // metres per second squared for each metre per second
    bool driftByBrake = true, isAmphibious = false;
    float brakeDriftMinSpeed = 5, driftingSlip = 0.5f, driftDuration = 1.5f;
    float extraStability = 0; // metres that the centre of mass is lowered on the ground
    float groundDrag = 0.1f, groundAngularDrag = 3, groundSteeringDrag = 0;
    float airDrag = 0, airAngularDrag = 0.1f;
    float downforcePerSpeed = 0.15f;
    Ref<SoundBank> suspensionShiftSounds, brakeSounds;

    bool inReverseGear = false;

protected:
    void OnDriverEntered() override;
    void OnPlayerEntered() override;
    void OnPlayerExited() override;

private:
    bool Floats() const;
    void UpdateWheels();
    void PlayHighLoad(float load);
    void Drive();
    bool ShouldBrake(float throttle, float steer);
    void PlayBrakes();
    float Shift(float throttle);
    void Steer(float steer, float throttle);
    void UpdateEngine();
    void UseAirDrag();
    void ApplyFriction();
    void PushBelowCenter(const Vector3& push, float depth);

    bool applyBrakes = true, justSpawnedSettling = false;
    Vector3 centerOfMassGrounded, centerOfMassAir;
    Ref<FloatingRigidbody> floatPhysics;
    int wheelUpdateBaseIndex = 0;
    float loudestLoad = 0;
    TimedAction isStableGroundedAction{0.1f}, driftAction{1.5f}, justSpawnedSettleAction{2};
    TimedAction changeGearAction{0.5f}, changeToReverseTimeoutAction{0.2f};
    TimedAction highSuspensionLoadCooldown{0.6f}, ramExitAction{1}, comeToRestAction{3};
};
