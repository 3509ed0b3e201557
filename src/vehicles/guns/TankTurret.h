#pragma once

#include "engine/math/Vector2.h"
#include "vehicles/guns/MountedWeapon.h"

class ConfigurableJoint;
class HingeJoint;
class Rigidbody;

/// A turret that is a body of its own: a joint turns its tower, another one lifts its cannon.
class TankTurret : public MountedWeapon
{
public:
    static void Describe(Class<TankTurret>& type);

    void Awake() override;
    void Update() override;

    Ref<ConfigurableJoint> towerJoint;
    Ref<HingeJoint> cannonJoint;
    float sensitivityX = 1, sensitivityY = 1;

protected:
    Projectile& SpawnProjectile(const Vector3& direction, const Vector3& muzzlePosition) override;

private:
    Ref<Rigidbody> rigidbody; // the vehicle's
};
