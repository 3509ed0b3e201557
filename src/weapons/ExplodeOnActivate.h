#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/ArmorRating.h"
#include "weapons/ExplosionConfiguration.h"

/// Explodes a moment after its object has appeared.
class ExplodeOnActivate : public Behaviour
{
public:
    static void Describe(Class<ExplodeOnActivate>& type);

    void OnEnable() override;

    ExplosionConfiguration explosion;
    ArmorRating armorRating = ArmorRating::SmallArms;
    float delay = 0.1f; // seconds

private:
    Routine ExplodeSoon();
};
