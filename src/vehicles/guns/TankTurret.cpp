/*
 * Aims through physics joints instead of rotating transforms. Update turns the user's swing into
 * new targets for the tower's and the cannon's joint, and each shot kicks the rigidbody that Awake
 * found in the parents.
 */
#include "vehicles/guns/TankTurret.h"

#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"

#include <algorithm>

void TankTurret::Describe(Class<TankTurret>& type)
{
    type.Field("towerJoint", &TankTurret::towerJoint);
    type.Field("cannonJoint", &TankTurret::cannonJoint);
    type.Field("sensitivityX", &TankTurret::sensitivityX);
    type.Field("sensitivityY", &TankTurret::sensitivityY);
}

void TankTurret::Awake()
{
    MountedWeapon::Awake();
    rigidbody = GetGameObject().FindInParents<Rigidbody>();
}

void TankTurret::Update()
{
    constexpr float botsTurn = 3, maxTurnDelta = 5; // degrees a frame
    MountedWeapon::Update();
    if (!towerJoint || !user)
        return;
    const Vector2 input = GetSwing({sensitivityX, sensitivityY}, botsTurn);
    const Vector3 tower = towerJoint->targetRotation.GetEuler();
    // A swing to the right lowers the z angle: from 10, an input of 8 is cut to 5 and leaves 5.
    // Each axis is limited by itself, so a fast diagonal swing may change direction.
    towerJoint->targetRotation =
        Quaternion::Euler({tower.x, tower.y, tower.z - std::clamp(input.x, -maxTurnDelta, maxTurnDelta)});
    const float lifted = cannonJoint->target - std::clamp(input.y, -maxTurnDelta, maxTurnDelta);
    // Without this the target would run on past the hinge's limits and have to come all the way
    // back before the cannon moved again.
    cannonJoint->target = std::clamp(lifted, cannonJoint->lowest, cannonJoint->highest);
}

Projectile& TankTurret::SpawnProjectile(const Vector3& direction, const Vector3& muzzlePosition)
{
    // An impulse, so a heavier vehicle recoils less, unlike with vehicleRigidbodyRecoilForce.
    rigidbody->AddForceAtPosition(CurrentMuzzle().GetForward() * -configuration.kickback +
                                      Random::InsideUnitSphere() * configuration.randomKick,
                                  muzzlePosition, ForceMode::Impulse);
    return MountedWeapon::SpawnProjectile(direction, muzzlePosition);
}
