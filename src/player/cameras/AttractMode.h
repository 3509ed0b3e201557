/*
 * Holds the state of one shot and the switch for it. Update does not look at isOn itself, so its
 * caller has to ask IsOn.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Actor;

/// While he is dead, he can watch how others fight.
class AttractMode : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Start() { isOn = true; }
    void Stop() { isOn = false; }
    void Update();
    bool IsOn() const { return isOn; }

private:
    void ChooseShot();

    bool isOn = false;
    Ref<Actor> target;
    // The offset is fixed when a shot begins and does not turn with the soldier.
    Vector3 offset, position, targetPosition;
    Quaternion rotation, targetRotation;
    TimedAction shotAction{5};
};
