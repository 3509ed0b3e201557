#pragma once

#include "engine/animation/body/Limb.h"
#include "engine/math/Vector2.h"

template <class T>
class Class;

/// Even steps: on the ground a foot goes back under him as fast as he moves, then it swings ahead. The right
/// one strikes at 0, the left one half a round later.
struct Steps
{
    static void Describe(Class<Steps>& type);
    bool operator==(const Steps&) const = default;

    /// Where a foot is after a share of a round that takes so many seconds.
    BonePose GetFoot(bool isLeft, float round, float seconds, const Vector3& turn) const;

    Vector2 speed;       // metres a second, to the right and ahead; 0: no such steps
    float ground = 0.6f; // share of the time that a foot stands
    float lift = 0.08f, apart = 0.1f;
    float roll = 30; // degrees
};
