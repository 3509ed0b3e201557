#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// A drop of blood that flies until it meets the ground, and then waits for the next wound. Whoever makes it
/// gives it its speed.
class BloodParticle : public Behaviour
{
public:
    static constexpr float LAUNCH_SPEED = 2, LAUNCH_SPEED_SECRET = 8; // the latter with bloody explosions

    static void Describe(Class<BloodParticle>&) {}

    void OnEnable() override;
    void Update() override;

    Vector3 velocity;
    int team = 0;

private:
    double expires = 0; // game time
};
