#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"

class Actor;

/// How a soldier climbs what is too high for a step.
class ActorObstacles
{
public:
    explicit ActorObstacles(Actor& actor) : actor(actor) {}

    void Climb(const Vector3& target);
    void Move() const;

    Vector3 flatWay;
    TimedAction action{0.6f}, cooldownAction{0.8f}, animationAction{0.9f};

private:
    void PlayAnimation();

    Actor& actor;
    Vector3 start;
    float rise = 0; // metres
    TimedAction animationCooldown{0.7f};
};
