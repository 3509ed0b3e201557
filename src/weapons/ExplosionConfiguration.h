#pragma once

#include "engine/math/Curve.h"

template <class T>
class Class;

/// How an explosion harms whoever is near. The curves run from its middle to the edge of their range.
struct ExplosionConfiguration
{
    static void Describe(Class<ExplosionConfiguration>& type);

    float damage = 300, balanceDamage = 300;
    float infantryDamageMultiplier = 1;
    float force = 500;
    float damageRange = 6, balanceRange = 9; // metres
    Curve damageFalloff{{{0, 1}, {1, 0}}}, balanceFalloff{{{0, 1}, {1, 0}}};
};
