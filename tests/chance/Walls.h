#pragma once

#include "engine/math/Vector3.h"

class Gambler;

/// Asks after each picture whether he is where somebody on foot can be, and sees from there.
class Walls
{
public:
    /// Anywhere: on a rock, below a roof, in the sea; or where one can only lie.
    static Vector3 FindFooting(Gambler& gambler, bool isLow = false);
    static bool IsBelowLand(const Vector3& place, float depth);

    void operator()(Gambler& gambler);

private:
    Vector3 lastFeet, lastNeck;
    bool hasStood = false; // on his own feet
};
