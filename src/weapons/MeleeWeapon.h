#pragma once

#include "weapons/Weapon.h"

/// A weapon for whoever is within reach.
class MeleeWeapon : public Weapon
{
public:
    float damage = 50;
};
