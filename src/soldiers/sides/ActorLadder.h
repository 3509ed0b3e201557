#pragma once

#include "core/TimedAction.h"

class Actor;

/// How a soldier climbs ladders.
class ActorLadder
{
public:
    explicit ActorLadder(Actor& actor) : actor(actor) {}

    void Climb();
    void UpdateAnimation();
    float GetMargin() const; // metres from an end within which he may get off

    float smoothInput = 0;
    TimedAction justExitedAction{0.5f};

private:
    Actor& actor;
};
