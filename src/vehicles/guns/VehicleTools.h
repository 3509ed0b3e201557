#pragma once

#include "vehicles/guns/MountedWeapon.h"

// What a seat offers that harms nobody.

/// Tells everybody where he is.
class CarHorn : public MountedWeapon
{
public:
    using MountedWeapon::Describe;
    static void Describe(Class<CarHorn>&) {}

    bool Shoot(const Vector3& direction, bool useMuzzleDirection) override;
};

/// Mends the vehicle from within, a little with each use.
class AutoRepairVehicleWeapon : public MountedWeapon
{
public:
    static void Describe(Class<AutoRepairVehicleWeapon>& type);

    bool Shoot(const Vector3& direction, bool useMuzzleDirection) override;

    float repairAmount = 100;
};
