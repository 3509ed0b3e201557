#pragma once

#include "core/TimedAction.h"

class Actor;

/// How a soldier falls over, lies and gets up.
class ActorFall
{
public:
    static constexpr int RAGDOLL_ANIMATION_LAYER = 2;

    explicit ActorFall(Actor& actor) : actor(actor) {}

    void UpdateLying();
    void UpdateGettingUp();
    void FinishGettingUp();
    void DealDamage(); // if he has fallen far enough

    float startHeight = 0;                        // metres
    bool isDropping = false, isGettingUp = false; // the former: through the air
    TimedAction lyingAction{2}, getupAction{2}, justFellNaturallyAction{2};

private:
    Actor& actor;
    TimedAction stillAction{0.3f};
};
