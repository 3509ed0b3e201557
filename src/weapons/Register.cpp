/*
 * Announces the component types of the weapons module to the scene engine, one Register call per
 * type, when RegisterWeapons is called. The calls run in groups: managers, weapons with their
 * sights and moving parts, projectiles, pickups, and last the things that break or are switched on
 * and off. Types declared here that derive from one another are listed base first. The function
 * keeps no state of its own, so a new component needs its header included above and one line in
 * the fitting group.
 */
#include "weapons/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/Vehicle.h"
#include "weapons/Attachments.h"
#include "weapons/CalderSword.h"
#include "weapons/DecalManager.h"
#include "weapons/Destructible.h"
#include "weapons/ExplodeOnActivate.h"
#include "weapons/MeleeWeapon.h"
#include "weapons/MuzzleFlashManager.h"
#include "weapons/NightVision.h"
#include "weapons/Optics.h"
#include "weapons/RemoteDetonatorWeapon.h"
#include "weapons/RocketPodShaderController.h"
#include "weapons/ShellLoadedWeapon.h"
#include "weapons/SuperWrench.h"
#include "weapons/TargetTracker.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/ToggleableItem.h"
#include "weapons/TurningParts.h"
#include "weapons/VehicleDestructibleHitbox.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"
#include "weapons/pickups/ItemPickup.h"
#include "weapons/pickups/ResupplyPacks.h"
#include "weapons/pickups/SecretWeapons.h"
#include "weapons/pickups/WeaponPickup.h"
#include "weapons/projectiles/AntiUfoProjectile.h"
#include "weapons/projectiles/ExplodingProjectile.h"
#include "weapons/projectiles/GrenadeProjectile.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"
#include "weapons/projectiles/ProximityFuzeProjectile.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"
#include "weapons/projectiles/TargetSeekingMissile.h"
#include "weapons/projectiles/WireGuidedMissile.h"

void RegisterWeapons()
{
    Register<WeaponEntry>();
    Register<WeaponManager>();
    Register<ProjectilePoolManager>();
    Register<MuzzleFlashManager>();
    Register<DecalManager>();

    // Weapon comes before the types built on it, as ThrowableWeapon does before
    // RemoteDetonatorWeapon and Wrench before SuperWrench. Keep that order when adding a derived
    // weapon.
    Register<Weapon>();
    Register<ShellLoadedWeapon>();
    Register<MeleeWeapon>();
    Register<Wrench>();
    Register<SuperWrench>();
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
    // These three come from TurningParts.h and are plain behaviours, not weapons.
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
    Register<TapePickup>();
    Register<WeaponPickup>();
    Register<SecretWeaponTrigger>();
    Register<sswt>();

    Register<Destructible>();
    // Derives from Destructible, hence its place after it.
    Register<VehicleDestructibleHitbox>();
    // ToggleableItem is a Weapon too, but Weapon is registered without a turn, so Turn::Last has
    // to be given for it explicitly.
    Register<ToggleableItem>(Turn::Last);
    Register<NightVision>(Turn::Last);
}
