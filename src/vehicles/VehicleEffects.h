#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class AudioSource;
class Downwash;
class Particles;
class Rigidbody;
class Vehicle;

// What is seen, heard and felt of a vehicle's state.

/// Exhaust and wakes: only while the engine runs.
class EnginePoweredParticles : public Behaviour
{
public:
    static void Describe(Class<EnginePoweredParticles>& type);

    void Awake() override;
    void Update() override;

    bool enginePowerControlsEmissionRate = false;

private:
    void Emit(float share);

    Ref<Vehicle> vehicle;
    Ref<Particles> emission;
    float rateOverTime = 0, rateOverDistance = 0;
};

/// The wind of a rotor, too.
class EnginePoweredWind : public Behaviour
{
public:
    static void Describe(Class<EnginePoweredWind>&) {}

    void Awake() override;
    void Update() override;

private:
    Ref<Vehicle> vehicle;
    Ref<Downwash> wind;
    float strongest = 0;
};

/// Wind that grows with the speed.
class SpeedSound : public Behaviour
{
public:
    static void Describe(Class<SpeedSound>& type);

    void Awake() override;
    void Update() override;

    float minSpeed = 5, maxSpeed = 10; // metres per second: silent, and loudest
    float maxVolume = 1;

private:
    Ref<Rigidbody> rigidbody;
    Ref<AudioSource> audio;
};

/// Lets a burning aircraft tumble.
class SpinWhenBurning : public Behaviour
{
public:
    static void Describe(Class<SpinWhenBurning>& type);

    void Awake() override;
    void FixedUpdate() override;

    Vector3 minTorque, maxTorque; // radians per second squared, about its own axes
    bool allowFlipX = false, allowFlipY = false, allowFlipZ = false;

private:
    Ref<Vehicle> vehicle;
    Vector3 torque;
};
