#include "weapons/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/Vehicle.h"
#include "weapons/AntiUfoProjectile.h"
#include "weapons/Attachments.h"
#include "weapons/CalderSword.h"
#include "weapons/DamageZone.h"
#include "weapons/DecalManager.h"
#include "weapons/ExplodeOnActivate.h"
#include "weapons/GrenadeProjectile.h"
#include "weapons/ItemPickup.h"
#include "weapons/MeleeWeapon.h"
#include "weapons/MuzzleFlashManager.h"
#include "weapons/Optics.h"
#include "weapons/ProjectilePoolManager.h"
#include "weapons/ProximityFuzeProjectile.h"
#include "weapons/RemoteDetonatedProjectile.h"
#include "weapons/RemoteDetonatorWeapon.h"
#include "weapons/ResupplyPacks.h"
#include "weapons/RocketPodShaderController.h"
#include "weapons/SecretWeapons.h"
#include "weapons/ShellLoadedWeapon.h"
#include "weapons/TargetSeekingMissile.h"
#include "weapons/TurningParts.h"
#include "weapons/VehicleDestructibleHitbox.h"
#include "weapons/WeaponManager.h"
#include "weapons/WeaponPickup.h"
#include "weapons/WireGuidedMissile.h"

void RegisterWeapons()
{
    Register<WeaponEntry>();
    Register<WeaponManager>();
    Register<ProjectilePoolManager>();
    Register<MuzzleFlashManager>();
    Register<DecalManager>();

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
    Register<RocketPodShaderController>();
    Register<Rangefinder>();
    Register<BinocsAlert>();
    Register<AimTransform>();
    Register<AimingWheel>();
    Register<DeltaRotationIndicator>();

    Register<Projectile>();
    Register<ExplodingProjectile>();
    Register<Rocket>();
    Register<TargetSeekingMissile>();
    Register<WireGuidedMissile>();
    Register<ProximityFuzeProjectile>();
    Register<AntiUfoProjectile>();
    Register<RemoteDetonatedProjectile>();
    Register<TimedDetonation>();
    Register<GrenadeProjectile>();
    Register<ExplodeOnActivate>();

    Register<RigidbodyProjectile>();
    Register<Medipack>();
    Register<Ammobox>();
    Register<ResupplyCrate>();
    Register<ItemPickup>();
    Register<AmmoBoxReserve>();
    Register<WeaponPickup>();
    Register<SecretWeaponTrigger>();
    Register<sswt>();

    Register<DamageZone>();
    Register<Destructible>();
    Register<VehicleDestructibleHitbox>();
}
