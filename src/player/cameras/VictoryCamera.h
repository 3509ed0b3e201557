#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Routine.h"
#include "player/PlayerSide.h"

/// After the last shot the eye flies away from the player, over the battlefield.
class VictoryCamera : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Start();
    void Update() const;
    bool IsFlying() const { return isFlying; }

private:
    void PlanFlight();
    Vector3 FindStart() const;
    static Routine EndGame(FpsActorController& player);

    bool isFlying = false;
    Vector3 forwardFlat, targetPosition, deltaOriginLook, targetLook;
    TimedAction flightAction{10};
};
