#pragma once

#include "weapons/projectiles/ExplodingProjectile.h"

/// Follows the aim of its launcher for as long as the wire reaches.
class WireGuidedMissile : public Rocket
{
public:
    static void Describe(Class<WireGuidedMissile>& type);

    void StartTravelling() override;

    float correctionGain = 0.002f, maxCorrection = 0.05f;
    float controlLossDistance = 400; // metres

protected:
    void UpdatePosition() override;

private:
    Vector3 travelDirection;
    Ref<Transform> muzzle;
};
