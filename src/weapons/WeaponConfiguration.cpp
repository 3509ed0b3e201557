/*
 * Registers the settings of a weapon under text names and looks up the projectile it fires. The
 * enums come first, then SightMode, which the configuration holds in a list, then the
 * configuration itself. Nothing is checked or converted here: special values such as -1 and -2 get
 * their meaning from the Weapon methods that read them. Weapon copies ammo, spareAmmo and
 * chargeTime when it awakes and reads other settings, such as cooldown and loud, at each use.
 */
#include "weapons/WeaponConfiguration.h"

#include "engine/audio/AudioSource.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "weapons/projectiles/Projectile.h"

// Each enumerator is paired with its text by hand, so a new one needs a line here to have a name.
void Describe(Enum<Effectiveness>& type)
{
    type.Value("No", Effectiveness::No)
        .Value("Yes", Effectiveness::Yes)
        .Value("Preferred", Effectiveness::Preferred);
}

void Describe(Enum<HaltStrategy>& type)
{
    type.Value("Auto", HaltStrategy::Auto)
        .Value("Never", HaltStrategy::Never)
        .Value("PreferredLongRange", HaltStrategy::PreferredLongRange)
        .Value("PreferredAnyRange", HaltStrategy::PreferredAnyRange)
        .Value("AlwaysLongRange", HaltStrategy::AlwaysLongRange)
        .Value("Always", HaltStrategy::Always);
}

// Described on its own because sightModes holds whole SightMode values.
void SightMode::Describe(Class<SightMode>& type)
{
    type.Field("overrideFov", &SightMode::overrideFov);
    type.Field("fov", &SightMode::fov);
    type.Field("name", &SightMode::name);
}

void WeaponConfiguration::Describe(Class<WeaponConfiguration>& type)
{
    // The member has an underscore because auto is a C++ keyword; the registered name goes without
    // it. Weapon changes this setting at run time through SetAutoFire and SetSingleFire.
    type.Field("auto", &WeaponConfiguration::auto_);
    // With -1, HasLoadedAmmo is true whatever the counter says, and a counter that starts at -1
    // isn't reduced by Shoot.
    type.Field("ammo", &WeaponConfiguration::ammo);
    // With -1 there is nothing in reserve and no resupply either: HasSpareAmmo wants more than 0
    // or the endless -2, and AllowsResupply wants at least 0.
    type.Field("spareAmmo", &WeaponConfiguration::spareAmmo);
    type.Field("resupplyNumber", &WeaponConfiguration::resupplyNumber);
    type.Field("reloadTime", &WeaponConfiguration::reloadTime);
    // Counts from shot to shot: the default of 0.2 seconds allows five shots a second.
    type.Field("cooldown", &WeaponConfiguration::cooldown);
    type.Field("unholsterTime", &WeaponConfiguration::unholsterTime);
    type.Field("changeFireModeTime", &WeaponConfiguration::changeFireModeTime);
    // Takes effect at the start of drawing, whereas changeFireModeIsReload waits until
    // changeFireModeTime is over.
    type.Field("unholsterIsReload", &WeaponConfiguration::unholsterIsReload);
    type.Field("changeFireModeIsReload", &WeaponConfiguration::changeFireModeIsReload);
    type.Field("autoReloadDelay", &WeaponConfiguration::autoReloadDelay);
    type.Field("forceAutoReload", &WeaponConfiguration::forceAutoReload);
    type.Field("dropAmmoWhenReloading", &WeaponConfiguration::dropAmmoWhenReloading);
    type.Field("maxRemainingAmmoAfterDrop", &WeaponConfiguration::maxRemainingAmmoAfterDrop);
    type.Field("useMaxAmmoPerReload", &WeaponConfiguration::useMaxAmmoPerReload);
    type.Field("maxAmmoPerReload", &WeaponConfiguration::maxAmmoPerReload);
    type.Field("advancedReload", &WeaponConfiguration::advancedReload);
    type.Field("allowedReloads", &WeaponConfiguration::allowedReloads);
    type.Field("aimFov", &WeaponConfiguration::aimFov);
    type.Field("alwaysUseFineAim", &WeaponConfiguration::alwaysUseFineAim);
    type.Field("forceSniperAimSensitivity", &WeaponConfiguration::forceSniperAimSensitivity);
    type.Field("canBeAimedWhileReloading", &WeaponConfiguration::canBeAimedWhileReloading);
    type.Field("aimSensitivityMultiplier", &WeaponConfiguration::aimSensitivityMultiplier);
    type.Field("sightModes", &WeaponConfiguration::sightModes);
    type.Field("scopeAimObject", &WeaponConfiguration::scopeAimObject);
    // With a user, each shot highlights him and registers a muzzle flash; a quiet weapon does
    // neither.
    type.Field("loud", &WeaponConfiguration::loud);
    type.Field("forceWorldAudioOutput", &WeaponConfiguration::forceWorldAudioOutput);
    type.Field("autoFireSuport", &WeaponConfiguration::autoFireSuport);
    // An empty entry stands for the weapon's own transform. An empty list fires no projectile,
    // because shots are made muzzle by muzzle.
    type.Field("muzzles", &WeaponConfiguration::muzzles);
    type.Field("optionalThirdPersonMuzzles", &WeaponConfiguration::optionalThirdPersonMuzzles);
    type.Field("casingParticles", &WeaponConfiguration::casingParticles);
    type.Field("fireFromAllMuzzles", &WeaponConfiguration::fireFromAllMuzzles);
    // Multiplies with fireFromAllMuzzles: 8 projectiles from each of 2 muzzles make 16, yet the
    // shot costs one round.
    type.Field("projectilesPerShot", &WeaponConfiguration::projectilesPerShot);
    type.Field("projectilePrefab", &WeaponConfiguration::projectilePrefab);
    type.Field("kickback", &WeaponConfiguration::kickback);
    type.Field("randomKick", &WeaponConfiguration::randomKick);
    type.Field("kickbackProneMultiplier", &WeaponConfiguration::kickbackProneMultiplier);
    type.Field("snapMagnitude", &WeaponConfiguration::snapMagnitude);
    type.Field("snapDuration", &WeaponConfiguration::snapDuration);
    type.Field("snapFrequency", &WeaponConfiguration::snapFrequency);
    type.Field("snapProneMultiplier", &WeaponConfiguration::snapProneMultiplier);
    // Scales a random offset added to the unit direction of flight: 0.01 puts a projectile up to
    // about 1 metre off at 100 metres. What the followup settings build up is added to it.
    type.Field("spread", &WeaponConfiguration::spread);
    type.Field("spreadProneMultiplier", &WeaponConfiguration::spreadProneMultiplier);
    type.Field("followupSpreadGain", &WeaponConfiguration::followupSpreadGain);
    type.Field("followupMaxSpreadHip", &WeaponConfiguration::followupMaxSpreadHip);
    type.Field("followupMaxSpreadAim", &WeaponConfiguration::followupMaxSpreadAim);
    type.Field("followupSpreadStayTime", &WeaponConfiguration::followupSpreadStayTime);
    type.Field("followupSpreadDissipateTime", &WeaponConfiguration::followupSpreadDissipateTime);
    type.Field("followupSpreadProneMultiplier", &WeaponConfiguration::followupSpreadProneMultiplier);
    type.Field("aiAllowedAimSpread", &WeaponConfiguration::aiAllowedAimSpread);
    type.Field("aiAimSwing", &WeaponConfiguration::aiAimSwing);
    type.Field("effInfantry", &WeaponConfiguration::effInfantry);
    type.Field("effInfantryGroup", &WeaponConfiguration::effInfantryGroup);
    type.Field("effUnarmored", &WeaponConfiguration::effUnarmored);
    type.Field("effArmored", &WeaponConfiguration::effArmored);
    type.Field("effAir", &WeaponConfiguration::effAir);
    type.Field("effAirFastMover", &WeaponConfiguration::effAirFastMover);
    type.Field("effectiveRange", &WeaponConfiguration::effectiveRange);
    type.Field("haltStrategy", &WeaponConfiguration::haltStrategy);
    type.Field("pose", &WeaponConfiguration::pose);
    // While this is off, Weapon::Update and Weapon::Fire leave the heat side alone, and CanFire
    // doesn't ask about overheating.
    type.Field("applyHeat", &WeaponConfiguration::applyHeat);
    type.Field("heatMaterial", &WeaponConfiguration::heatMaterial);
    type.Field("heatGainPerShot", &WeaponConfiguration::heatGainPerShot);
    type.Field("heatDrainRate", &WeaponConfiguration::heatDrainRate);
    type.Field("heatColor", &WeaponConfiguration::heatColor);
    type.Field("heatColorGain", &WeaponConfiguration::heatColorGain);
    type.Field("overheatParticles", &WeaponConfiguration::overheatParticles);
    type.Field("overheatSound", &WeaponConfiguration::overheatSound);
    // The first call of Fire starts the charge, and CanFire stays false until it is done and the
    // trigger is still held.
    type.Field("useChargeTime", &WeaponConfiguration::useChargeTime);
    // Awake copies it into the charge timer, so a value set later doesn't reach that timer by
    // itself.
    type.Field("chargeTime", &WeaponConfiguration::chargeTime);
    type.Field("chargeSound", &WeaponConfiguration::chargeSound);
}

// Looks at the prefab, not at a projectile in flight, and searches anew at each call. The result
// can be empty, so callers test it before use.
Ref<Projectile> WeaponConfiguration::FindProjectile() const
{
    return projectilePrefab ? projectilePrefab->FindComponent<Projectile>() : Ref<Projectile>();
}
