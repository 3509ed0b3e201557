#pragma once

#include "player/PlayerSide.h"

#include <string>

class Camera;
class Seat;

/// How he looks out of a vehicle, or at it from outside, and how loud the world is to him there.
class SeatView : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Start(const Seat& seat);
    void Toggle(); // inside or outside
    void LookFromInside(Seat& seat) const;
    void ChooseMix(float seconds) const; // he gets used to it
    bool IsOutside() const { return isOutside; }

    std::string keyHint; // what he was told when he sat down

private:
    void LookFromOutside(Seat& seat) const;
    void LookThrough(Camera& camera) const;

    bool isOutside = false;
};
