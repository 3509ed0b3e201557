#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

#include <string>

class Ladder;
class Seat;

/// The seats and ladders that he can use from where he stands.
class PlayerReach : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Use(); // or leave
    void Offer();
    bool HasOffer() const { return !offered.empty(); }
    void StepOffLadder(); // once he has reached an end
    void StayAWhile() { cannotLeaveAction.Start(); }

private:
    Ref<Seat> FindSeat() const;
    Ref<Ladder> FindLadder() const;
    void Enter();
    void Leave();

    TimedAction cannotLeaveAction{1};
    bool hasClimbed = false;   // since he got on
    std::string offered, hint; // what he can do here, and how he was told
};
