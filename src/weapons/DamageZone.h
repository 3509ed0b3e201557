#pragma once

#include "engine/scene/Behaviour.h"

/// A box, as large as its object, that hurts whoever is inside.
class DamageZone : public Behaviour
{
public:
    float damagePerSecond = 1000, balanceDamagePerSecond = 0;
};
