#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"

class Actor;

/// Where a soldier turns, and whether he holds up his weapon.
class ActorFacing
{
public:
    explicit ActorFacing(Actor& actor) : actor(actor) {}

    void Update();
    void UpdateAimLayer();
    void UpdateAiming();

    float aimLayerWeight = 0;
    TimedAction aimingAction{0.2f};

private:
    void TurnTo(const Vector3& aim);

    Actor& actor;
};
