#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Particles;
class SoundBank;
class Vehicle;

/// Lifts the bow of a fast hull out of the water. The hull's section is an ellipse.
class WaterPlaning : public Behaviour
{
public:
    static void Describe(Class<WaterPlaning>& type);

    void Awake() override;
    void FixedUpdate() override;

    float width = 3, height = 2;    // metres, half the axes of the section
    float maxAngle = 120;           // degrees
    float floatDepth = 0.5f;        // metres for the full lift
    float speedThreshold = 7;       // metres per second
    float accelerationPerSpeed = 1; // for each metre per second beyond

    // When it strikes a wave
    Ref<Particles> highImpactParticles;
    Ref<SoundBank> highImpactSoundBank;
    float highImpactAccelerationThreshold = 5; // metres per second squared
    float minTimeBetweenHighImpactSounds = 0.3f;

private:
    Vector3 GetLowestPoint() const;
    void Splash();

    Ref<Vehicle> vehicle;
    TimedAction highImpactCooldown{0.3f};
};
