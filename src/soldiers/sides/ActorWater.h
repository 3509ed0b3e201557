#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"

class Actor;

/// How a soldier wades, swims and drifts.
class ActorWater
{
public:
    explicit ActorWater(Actor& actor) : actor(actor) {}

    void Sample();
    void UpdateSwimming();
    void Hit(bool wasImmersed);
    void MoveRagdoll();

    TimedAction swimmingAction{0.15f}, recentlyInWaterAction{1};

private:
    Vector3 GetSamplePosition() const;
    void ClimbAshore();
    void Float();

    Actor& actor;
    float waterDepth = 0; // metres
    TimedAction preventRagdollAction{1}, splashCooldownAction{1},
        heldBelowAction{4}; // by a hull, say, while he lies in the water
};
