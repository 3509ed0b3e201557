#pragma once

#include "weapons/ThrowableWeapon.h"

class RemoteDetonatedProjectile;

/// Throws charges, and sets all of them off while aiming.
class RemoteDetonatorWeapon : public ThrowableWeapon
{
public:
    static void Describe(Class<RemoteDetonatorWeapon>& type);

    void Fire(const Vector3& direction, bool useMuzzleDirection) override;

    void RegisterProjectile(RemoteDetonatedProjectile& projectile);
    void DeregisterProjectile(RemoteDetonatedProjectile& projectile);
    bool HasCharges() const { return !registeredProjectiles.empty(); } // that wait for it

    float detonateDelay = 0.3f; // seconds

private:
    std::vector<Ref<RemoteDetonatedProjectile>> registeredProjectiles;
};
