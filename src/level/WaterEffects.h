#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Camera;
class Particles;
class Rigidbody;

// Small things that feel the water.

/// Rings where a body moves through the surface.
class WaterRipples : public Behaviour
{
public:
    static void Describe(Class<WaterRipples>& type);

    void Awake() override;
    void Update() override;

    float speedThreshold = 2; // metres per second

private:
    float GetSpeed();

    Vector3 last; // where it was a frame ago
    Ref<Rigidbody> rigidbody;
    Ref<Particles> particles;
    TimedAction emitParticleAction{1};
};

/// Tints the whole screen while its camera is under water.
class UnderwaterCamera : public Behaviour
{
public:
    void LateUpdate() override;
};

/// Stays only if it begins in water; or out of it.
class DeactivateUnderwater : public Behaviour
{
public:
    static void Describe(Class<DeactivateUnderwater>& type);

    void Start() override;

    bool invert = false;
};
