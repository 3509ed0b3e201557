#pragma once

#include "core/TimedAction.h"

class Actor;

/// How a soldier gets into seats, sits there and leaves them.
class ActorSeats
{
public:
    explicit ActorSeats(Actor& actor) : actor(actor) {}

    void TakeControls();
    void DrawWeaponAgain();
    void UpdateDirection();

    TimedAction cannotEnterAction{1};

private:
    Actor& actor;
};
