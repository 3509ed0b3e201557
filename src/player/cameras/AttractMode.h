#pragma once

#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Ref.h"
#include "player/PlayerPart.h"

class Actor;

/// While he is dead, he can watch how others fight.
class AttractMode : public PlayerPart
{
public:
    using PlayerPart::PlayerPart;

    void Update();

private:
    void ChooseShot();

    Ref<Actor> target;
    Vector3 offset, position, targetPosition;
    Quaternion rotation, targetRotation;
    TimedAction shotAction{5};
};
