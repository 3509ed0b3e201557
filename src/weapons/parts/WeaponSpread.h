#pragma once

#include "core/TimedAction.h"

class Weapon;

/// How far shots go astray that follow each other quickly.
class WeaponSpread
{
public:
    explicit WeaponSpread(const Weapon& weapon) : weapon(weapon) {}

    void Update();
    void Limit(); // to what the user's posture allows
    void Grow();
    float GetMagnitude() const { return magnitude; }

private:
    float GetWidest() const;

    const Weapon& weapon;
    float magnitude = 0; // a tangent
    TimedAction stayAction{0.2f};
};
