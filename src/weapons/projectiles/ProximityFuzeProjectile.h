/*
 * Declares an exploding projectile whose settings are registered by name in Describe; Awake
 * derives the infantry flag from them, and Update uses both to choose the moment of detonation.
 */
#pragma once

#include "weapons/projectiles/ExplodingProjectile.h"

enum class TargetType;

/// Explodes beside its target.
class ProximityFuzeProjectile : public ExplodingProjectile
{
public:
    static void Describe(Class<ProximityFuzeProjectile>& type);

    void Awake() override;
    void Update() override;

    float detonationDistance = 15, distanceWobbleGain = 1, armDistance = 10,
          autoExplodeDistance = 300; // metres
    bool allowAllTargets = false;
    std::vector<TargetType> allowedTargetTypes;

private:
    bool CheckProximityDetonation(const Vector3& target);
    void Detonate(const Vector3& place, float shift);

    bool useInfantryTrigger = false;
};
