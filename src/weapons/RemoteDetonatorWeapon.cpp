/*
 * Gives the trigger two meanings: an aimed pull detonates the registered charges, and any other
 * pull goes on to the ordinary throw. Charges enter and leave the list through RegisterProjectile
 * and DeregisterProjectile.
 */
#include "weapons/RemoteDetonatorWeapon.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <utility>

void RemoteDetonatorWeapon::Describe(Class<RemoteDetonatorWeapon>& type)
{
    type.Field("detonateDelay", &RemoteDetonatorWeapon::detonateDelay);
}

void RemoteDetonatorWeapon::Fire(const Vector3& direction, bool useMuzzleDirection)
{
    if (!aiming || hasFiredSingleRoundThisTrigger || CoolingDown() || reloading || !unholstered)
        return ThrowableWeapon::Fire(direction, useMuzzleDirection);
    if (HasActiveAnimator())
        animator->SetTrigger("detonate");
    hasFiredSingleRoundThisTrigger = true;
    // The list is emptied before the loop, so a second pull can't schedule the same charges again
    // and a deregistration can't disturb the iteration.
    for (const Ref<RemoteDetonatedProjectile>& projectile : std::exchange(registeredProjectiles, {}))
        if (projectile)
            projectile->Invoke("Detonate", detonateDelay); // whatever becomes of him meanwhile
}

void RemoteDetonatorWeapon::RegisterProjectile(RemoteDetonatedProjectile& projectile)
{
    registeredProjectiles.push_back(projectile);
}

void RemoteDetonatorWeapon::DeregisterProjectile(RemoteDetonatedProjectile& projectile)
{
    // Finding no entry is fine, as after a detonation has emptied the list.
    std::erase(registeredProjectiles, Ref<RemoteDetonatedProjectile>(projectile));
}
