#pragma once

#include "weapons/projectiles/ExplodingProjectile.h"

/// The only shell that harms a saucer.
class AntiUfoProjectile : public ExplodingProjectile
{
public:
    static void Describe(Class<AntiUfoProjectile>&) {}

protected:
    HitType Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator) override;
};
