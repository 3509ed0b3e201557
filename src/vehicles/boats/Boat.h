#pragma once

#include "vehicles/Vehicle.h"

/// Floats, drives only in the water, and sinks when it dies.
class Boat : public Vehicle
{
public:
    static void Describe(Class<Boat>& type);

    void Awake() override;
    void FixedUpdate() override;
    void Die(Ref<Actor> killer) override;

    bool IsWatercraft() const override { return true; }
    bool IsInWater() const override;
    void PlayImpactSound(const Vector3& position) override;

    float floatAcceleration = 15, sinkingFloatAcceleration = 9; // metres per second squared
    float sinkingMaxTorque = 5;
    float floatDepth = 0.5f; // metres for the full lift
    float speed = 5;         // metres per second squared at full throttle
    float reverseMultiplier = 0.5f, turnSpeed = 5;
    float stability = 1; // metres of the centre of mass below the origin
    bool requireDeepWater = false;

    bool inWater = false;

private:
    float Sink(); // gives what still lifts it
    void Drive();
    void PushOff();
    bool IsAground() const;

    std::vector<Ref<Transform>> floatingSamplers;
    TimedAction sinkAction{0}, inWaterAction{2}, comeToRestAction{3};
    Vector3 sinkTorque;
    bool isSinking = false;
};
