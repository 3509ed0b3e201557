#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Seat;

/// Keeps pointing the same way in the world while what it stands on turns.
class IndependentRotation : public Behaviour
{
public:
    static void Describe(Class<IndependentRotation>& type);

    void Awake() override;
    void LateUpdate() override;

    void Activate(); // the way it points now
    void Deactivate() { active = false; }

    Ref<Seat> onlyWhenSeatTaken;

private:
    void FollowSeat();

    Vector3 targetDirection;
    bool active = false;
};
