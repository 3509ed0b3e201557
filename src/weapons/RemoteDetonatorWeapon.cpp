#include "weapons/RemoteDetonatorWeapon.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <utility>

void RemoteDetonatorWeapon::Describe(Class<RemoteDetonatorWeapon>& type)
{
    type.Field("detonateDelay", &RemoteDetonatorWeapon::detonateDelay);
}

void RemoteDetonatorWeapon::Start()
{
    ThrowableWeapon::Start();
    detonationDelayAction.lifetime = detonateDelay;
}

void RemoteDetonatorWeapon::Update()
{
    ThrowableWeapon::Update();
    if (detonationTriggered && detonationDelayAction.TrueDone())
    {
        detonationTriggered = false;
        Detonate();
    }
}

void RemoteDetonatorWeapon::Fire(const Vector3& direction, bool useMuzzleDirection)
{
    if (!aiming || hasFiredSingleRoundThisTrigger || CoolingDown() || reloading || !unholstered)
        return ThrowableWeapon::Fire(direction, useMuzzleDirection);
    if (HasActiveAnimator())
        animator->SetTrigger("detonate");
    hasFiredSingleRoundThisTrigger = true;
    if (!std::exchange(detonationTriggered, true))
        detonationDelayAction.Start();
}

/// Whoever has pressed the trigger may already reach for his rifle.
void RemoteDetonatorWeapon::Holster()
{
    if (std::exchange(detonationTriggered, false))
        for (const Ref<RemoteDetonatedProjectile>& projectile : registeredProjectiles)
            if (projectile)
                projectile->Invoke("Detonate", detonationDelayAction.Remaining());
    ThrowableWeapon::Holster();
}

void RemoteDetonatorWeapon::RegisterProjectile(RemoteDetonatedProjectile& projectile)
{
    registeredProjectiles.push_back(projectile);
}

void RemoteDetonatorWeapon::DeregisterProjectile(RemoteDetonatedProjectile& projectile)
{
    std::erase(registeredProjectiles, Ref<RemoteDetonatedProjectile>(projectile));
}

void RemoteDetonatorWeapon::Detonate()
{
    for (const Ref<RemoteDetonatedProjectile>& projectile : std::exchange(registeredProjectiles, {}))
        if (projectile)
            projectile->Detonate();
}
