#pragma once

#include "vehicles/guns/MountedWeapon.h"

/// Lobs shells onto a place on the ground.
class Mortar : public MountedWeapon
{
public:
    static void Describe(Class<Mortar>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void Unholster() override;
    void Holster() override;

    Vector3 GetTargetPosition() const;
    Vector3 GetFlatAimDirection() const;

    /// So thrown, a shell climbs that high above the muzzle and comes down on its target.
    static Vector3 CalculateProjectileVelocity(const Vector3& muzzlePosition, const Vector3& targetPosition,
                                               float trajectoryHeight, float topArchTime, float speedVertical,
                                               const Vector3& projectileGravity);

    float maxRange = 300, minRange = 10, defaultRange = 100; // metres
    float rangeChangeSpeed = 1;
    float trajectoryHeight = 200; // metres above the muzzle
    float targetSpreadRange = 0;  // metres
    Ref<GameObject> aimIndicator; // lies where the player aims
    float range = 10;

protected:
    Projectile& SpawnProjectile(const Vector3& direction, const Vector3& muzzlePosition) override;

private:
    Vector3 GetAimPoint() const;

    float topArchTime = 0, speedVertical = 0; // seconds, metres per second
};
