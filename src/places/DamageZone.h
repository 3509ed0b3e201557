#pragma once

#include "engine/scene/Behaviour.h"

/// A box, as large as its object, that hurts whoever is inside.
class DamageZone : public Behaviour
{
public:
    static void Describe(Class<DamageZone>& type);

    void OnEnable() override;
    void OnDisable() override;

    float damagePerSecond = 1000, balanceDamagePerSecond = 0;

private:
    Routine RegisterSoon(); // once the level knows all its zones
};
