#include "weapons/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/Vehicle.h"
#include "weapons/Attachments.h"
#include "weapons/CalderSword.h"
#include "weapons/DamageZone.h"
#include "weapons/GrenadeProjectile.h"
#include "weapons/MeleeWeapon.h"
#include "weapons/MuzzleFlashManager.h"
#include "weapons/ProjectilePoolManager.h"
#include "weapons/ProximityFuzeProjectile.h"
#include "weapons/RemoteDetonatedProjectile.h"
#include "weapons/RemoteDetonatorWeapon.h"
#include "weapons/ResupplyPacks.h"
#include "weapons/ShellLoadedWeapon.h"
#include "weapons/TargetSeekingMissile.h"
#include "weapons/VehicleDestructibleHitbox.h"
#include "weapons/WeaponManager.h"
#include "weapons/WireGuidedMissile.h"

void RegisterWeapons()
{
    Register<WeaponEntry>();
    Register<WeaponManager>();
    Register<ProjectilePoolManager>();
    Register<MuzzleFlashManager>();

    Register<Weapon>();
    Register<ShellLoadedWeapon>();
    Register<MeleeWeapon>();
    Register<Wrench>();
    Register<Airhorn>();
    Register<CalderSword>();
    Register<ThrowableWeapon>();
    Register<RemoteDetonatorWeapon>();
    Register<TargetTracker>();
    Register<LaserSight>();
    Register<HideOnFire>();
    Register<SpinWhenHoldingFire>();

    Register<Projectile>();
    Register<ExplodingProjectile>();
    Register<Rocket>();
    Register<TargetSeekingMissile>();
    Register<WireGuidedMissile>();
    Register<ProximityFuzeProjectile>();
    Register<RemoteDetonatedProjectile>();
    Register<TimedDetonation>();
    Register<GrenadeProjectile>();

    Register<RigidbodyProjectile>();
    Register<Medipack>();
    Register<Ammobox>();
    Register<ResupplyCrate>();

    Register<DamageZone>();
    Register<Destructible>();
    Register<VehicleDestructibleHitbox>();
}
