#pragma once

#include "core/TimedAction.h"

class Weapon;

/// Shots heat a weapon up until it has to cool down.
class WeaponHeat
{
public:
    explicit WeaponHeat(Weapon& weapon);

    void Update();
    void Gain(); // one shot's

private:
    Weapon& weapon;
    TimedAction stayAction;
    double updated = Time::now; // it cools in his pack as well
};
