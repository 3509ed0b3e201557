#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"

class Actor;

/// How a soldier glides down.
class ActorParachute
{
public:
    explicit ActorParachute(Actor& actor) : actor(actor) {}

    void ResetCountdown(); // he has ground below him
    void Update();
    void Control();
    void Sway();

    Vector3 velocity;
    TimedAction canUseAction{1}, deployAction{1}, stunAction{4};

private:
    bool Glide(const Vector3& step); // whether he has landed

    Actor& actor;
};
