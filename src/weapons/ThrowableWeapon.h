#pragma once

#include "weapons/Weapon.h"

/// Its one loaded shot is the thing in the hand.
class ThrowableWeapon : public Weapon
{
public:
    static void Describe(Class<ThrowableWeapon>& type);

    void Fire(const Vector3& direction, bool useMuzzleDirection) override;
    bool CanFire() override { return !isPreparingToThrowProjectile && Weapon::CanFire(); }
    void Unholster() override;
    bool Resupply() override;
    void SpawnThrowable(); // it leaves the hand
    void CancelThrow() { isPreparingToThrowProjectile = false; }

protected:
    bool isPreparingToThrowProjectile = false;
};
