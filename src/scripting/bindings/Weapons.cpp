/*
 * Registers weapons, mounted weapons, projectiles and damage records with the scripting layer.
 * Values that nothing else has to react to are bound straight to a field, often one inside the
 * weapon's configuration by way of Setting. Where a change must reach the ammo display, the
 * player's aim or the weapon's own state, the row names a setter that stores the value first and
 * then notifies, or that leaves the change to a method of the weapon. ExposeWeapons is the entry
 * point and ends by registering the mounted kinds.
 */
#include "battle/ActorManager.h"
#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/drawing/Sprite.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/ActorController.h"
#include "soldiers/DamageInfo.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/loadout/WeaponPicture.h"
#include "vehicles/guns/MountedStabilizedTurret.h"
#include "weapons/WeaponEntry.h"
#include "weapons/projectiles/Projectile.h"

#include <algorithm>

namespace
{
/// How the spread of a weapon grows with each shot.
struct FollowupSpread
{
    // The order of these floats matters: GetFollowupSpread fills them by position, and as all six
    // have the same type, a swapped pair would compile and silently exchange two settings.
    float spreadGain, maxSpreadHip, maxSpreadAim, spreadStayTime, spreadDissipateTime, proneMultiplier;
};

// Gives scripts a copy gathered from six separate configuration fields. Changing a field of that
// copy leaves the weapon as it is until the whole value is assigned to followupSpread again.
FollowupSpread GetFollowupSpread(const Weapon& weapon)
{
    const WeaponConfiguration& from = weapon.configuration;
    return {from.followupSpreadGain,          from.followupMaxSpreadHip,
            from.followupMaxSpreadAim,        from.followupSpreadStayTime,
            from.followupSpreadDissipateTime, from.followupSpreadProneMultiplier};
}
// Overwrites all six settings. To change one of them, a script reads followupSpread, edits it and
// assigns it back; a value built from scratch replaces the other five as well.
void SetFollowupSpread(Weapon& weapon, const FollowupSpread& value)
{
    WeaponConfiguration& to = weapon.configuration;
    to.followupSpreadGain = value.spreadGain;
    to.followupMaxSpreadHip = value.maxSpreadHip;
    to.followupMaxSpreadAim = value.maxSpreadAim;
    to.followupSpreadStayTime = value.spreadStayTime;
    to.followupSpreadDissipateTime = value.spreadDissipateTime;
    to.followupSpreadProneMultiplier = value.proneMultiplier;
}

/// One value of a weapon's configuration.
template <auto field>
Row Setting(const char* name)
{
    using Value = std::remove_cvref_t<decltype(std::declval<WeaponConfiguration>().*field)>;
    // The field is a template argument, so the lambdas capture nothing and each setting gets its
    // own pair. The type taken from the member expression is a reference; remove_cvref_t strips
    // that, and the setter receives a plain value. Nothing is notified here, so a setting that
    // something else must follow needs its own setter, as aimFov has.
    return {name, [](const Weapon& weapon) { return weapon.configuration.*field; },
            [](Weapon& weapon, Value value) { weapon.configuration.*field = value; }};
}
// Does for a projectile what Setting does for a weapon, but the setter takes a float whatever the
// type of the field, so a field of another type would be converted on every write.
template <auto field>
Row ShotSetting(const char* name)
{
    return {name, [](const Projectile& shot) { return shot.configuration.*field; },
            [](Projectile& shot, float value) { shot.configuration.*field = value; }};
}

/// So many that nobody comes to an end, and sums still fit.
int LimitShots(int count)
{
    // With a 32-bit int, which ends at 2,147,483,647, two limited counts add up to 2,000,000,000
    // at most and still fit; three might not. A script that passes 2,147,483,647 gets
    // 1,000,000,000, while 30 and -1 pass unchanged.
    constexpr int most = 1'000'000'000;
    return std::clamp(count, -most, most);
}
/// What the display and his animation show of it follows at once.
template <int Weapon::*field>
void SetAmmo(Weapon& weapon, int value)
{
    // The count is stored before OnAmmoChanged, which would otherwise work from the old one. It is
    // limited only by LimitShots and not compared with the magazine size, so a script may ask for
    // more rounds than maxAmmo.
    weapon.*field = LimitShots(value);
    weapon.OnAmmoChanged();
}
// In the configuration `ammo` is the size of the magazine, which scripts know as maxAmmo; the
// rounds now loaded are in Weapon::ammo and are not changed here.
void SetMagazineSize(Weapon& weapon, int value)
{
    weapon.configuration.ammo = LimitShots(value);
    weapon.OnAmmoChanged();
}
void SetSpareSize(Weapon& weapon, int value)
{
    weapon.configuration.spareAmmo = LimitShots(value);
}

void SetAimFov(Weapon& weapon, float value)
{
    weapon.configuration.aimFov = value;
    // The controller is told only if this very weapon is the one the player is using, counting the
    // active sub-weapon and not the whole it belongs to. Setting the value of a rifle while its
    // launcher is active just stores it. UserIsPlayer is tested first, because `user` is
    // dereferenced right after it, and activeWeapon is tested because a fighter may have none.
    const Ref<Fighter> user = weapon.user;
    if (weapon.UserIsPlayer() && user->activeWeapon && &user->activeWeapon->GetActiveSubWeapon() == &weapon)
        weapon.GetUserController().OnSightModeChanged(weapon);
}

// The getter of isAuto reads configuration.auto_, but writing goes through the weapon's two
// methods and not to that field, so whatever they do besides is kept.
void SetAuto(Weapon& weapon, bool value)
{
    value ? weapon.SetAutoFire() : weapon.SetSingleFire();
}

// The prefab must be in the configuration before the weapon hears of the change, since the call
// passes no prefab along.
void SetProjectile(Weapon& weapon, const Ref<GameObject>& prefab)
{
    weapon.configuration.projectilePrefab = prefab;
    weapon.OnProjectilePrefabChanged();
}

/// A weapon is part of one other at most, and never of itself.
int AddSubWeapon(Weapon& weapon, Weapon& added)
{
    // Climbs from the weapon to its outermost whole and refuses if the added one is met on the
    // way. If a launcher is part of a rifle, adding the rifle to the launcher visits the launcher,
    // then the rifle, and throws. Because the climb starts at the weapon itself, adding a weapon
    // to itself throws too. Nothing has been changed by then. Keeping the chain free of circles is
    // also what lets this loop end.
    for (Ref<Weapon> whole = weapon; whole; whole = whole->parentWeapon)
        if (&*whole == &added)
            throw ScriptError("a weapon can't be a part of itself");
    // The former whole must let go first, or two weapons would list the same part. The search
    // covers a parentWeapon that does not list it among its alternatives, where there is nothing
    // to remove. Adding a part again to the weapon it is already in also passes through here, so
    // it is taken out before it is added.
    if (const Ref<Weapon> former = added.parentWeapon)
        if (std::ranges::find(former->alternativeWeapons, Ref<Weapon>(added)) !=
            former->alternativeWeapons.end())
            former->RemoveSubWeapon(added);
    return weapon.AddSubWeapon(added);
}
// Weapon::RemoveSubWeapon is overloaded, and its bare address would be ambiguous in a row. This
// function and the next each pick one overload; both are offered under the same name, one taking
// an index and the other a weapon.
void RemoveSubWeapon(Weapon& weapon, int index)
{
    weapon.RemoveSubWeapon(index);
}
void RemoveGivenSubWeapon(Weapon& weapon, const Weapon& removed)
{
    weapon.RemoveSubWeapon(removed);
}

void GetNotchedClampY(MountedStabilizedTurret& turret, float bearing, float& min, float& max)
{
    // The turret returns both limits in one vector, x the lower and y the upper. The values passed
    // in for min and max are never read, only overwritten.
    const Vector2 values = turret.GetNotchedClampYValues(bearing);
    min = values.x;
    max = values.y;
}

// Called at the end of ExposeWeapons, when the Weapon table is already in place.
void ExposeMountedWeapons()
{
    Expose<MountedWeapon>("MountedWeapon") = {
        {"MountedWeapon()", MakeDetached<MountedWeapon>},
        {"seat", &MountedWeapon::seat},
        {"aimCamera overrideCamera aimChangeSpeed vehicleRigidbodyRecoilForce"},
        {"CanFire()", &MountedWeapon::CanFire},
        {"Fire(direction, useMuzzleDirection)", &MountedWeapon::Fire},
        {"OnWeaponFire(muzzlePosition, fireDirection)", &MountedWeapon::OnWeaponFire},
        {"Holster()", &MountedWeapon::Holster},
        {"Unholster()", &MountedWeapon::Unholster},
        {"Hide()", &MountedWeapon::Hide},
        {"Show()", &MountedWeapon::Show},
        {"IsMountedWeapon()", &MountedWeapon::IsMountedWeapon},
        {"IsClampedTurret()", &MountedWeapon::IsClampedTurret},
        {"GetClampedTurretRandomLookDirection()", &MountedWeapon::GetClampedTurretRandomLookDirection},
        {"AssignFpVehicleAudioMix()", &MountedWeapon::AssignFpVehicleAudioMix},
        {"AssignPlayerVehicleAudioMix()", &MountedWeapon::AssignPlayerVehicleAudioMix},
        {"ResetAudioMix()", &MountedWeapon::ResetAudioMix},
    };
    Expose<MountedStabilizedTurret>("MountedStabilizedTurret") = {
        {"MountedStabilizedTurret()", MakeDetached<MountedStabilizedTurret>},
        {"bearingTransform pitchTransform maxTurnSpeed useMaxTurnSpeed sensitivityX sensitivityY useSpring "
         "springAmount springForce springDrag springMaxOffset"},
        {"CanAimAt(position)", &MountedStabilizedTurret::CanAimAt},
        {"GetNotchedClampYValues(bearing, min, max)", GetNotchedClampY},
    };
}
} // namespace

void ExposeWeapons()
{
    using Settings = WeaponConfiguration;
    Expose<ArmorRating>("ArmorRating");
    Expose<Effectiveness>("Effectiveness");
    MakeKnown<std::vector<Ref<Projectile>>>();

    // ToString gives a fixed type name and none of the values. EvaluateLastExplosionDamage is a
    // static function of ActorManager, so it uses no DamageInfo object although scripts find it
    // under that name.
    Expose<DamageInfo>("DamageInfo") = {
        {"DamageInfo()", Make<DamageInfo>},
        {"healthDamage", &DamageInfo::healthDamage},
        {"balanceDamage", &DamageInfo::balanceDamage},
        {"isSplashDamage", &DamageInfo::isSplashDamage},
        {"isPiercing", &DamageInfo::isPiercing},
        {"isScripted", &DamageInfo::isScripted},
        {"point", &DamageInfo::point},
        {"direction", &DamageInfo::direction},
        {"impactForce", &DamageInfo::impactForce},
        {"ToString()", [](const DamageInfo&) { return "Lua.Wrapper.WDamageInfo"; }},
        {"EvaluateLastExplosionDamage(point, ignoreLevelGeometry)",
         ActorManager::EvaluateLastExplosionDamage},
    };
    Expose<FollowupSpread>("FollowupSpread") = {
        {"FollowupSpread()", Make<FollowupSpread>},
        {"spreadGain", &FollowupSpread::spreadGain},
        {"maxSpreadHip", &FollowupSpread::maxSpreadHip},
        {"maxSpreadAim", &FollowupSpread::maxSpreadAim},
        {"spreadStayTime", &FollowupSpread::spreadStayTime},
        {"spreadDissipateTime", &FollowupSpread::spreadDissipateTime},
        {"proneMultiplier", &FollowupSpread::proneMultiplier},
        {"ToString()", [](const FollowupSpread&) { return "Lua.Wrapper.WFollowupSpread"; }},
    };

    // The first four rows change the configuration reached through this projectile; the others are
    // the state of its flight and where it came from.
    Expose<Projectile>("Projectile") = {
        ShotSetting<&ProjectileConfiguration::damage>("damage"),
        ShotSetting<&ProjectileConfiguration::balanceDamage>("balanceDamage"),
        ShotSetting<&ProjectileConfiguration::impactForce>("impactForce"),
        ShotSetting<&ProjectileConfiguration::gravityMultiplier>("gravityMultiplier"),
        {"velocity", &Projectile::velocity},
        {"source", &Projectile::source},
        {"const sourceWeapon", &Projectile::sourceWeapon},
        {"const distanceTravelled", &Projectile::travelDistance},
        {"isTravellingTowardsPlayer", &Projectile::IsTravellingTowardsPlayer},
    };

    // Two pairs are easily confused: ammo and spareAmmo are the rounds the weapon has now, maxAmmo
    // and maxSpareAmmo the limits in its configuration. uiSprite spells out its reference return
    // type, as a lambda would otherwise return a copy, which is what muzzleTransforms does:
    // editing that list leaves the weapon's muzzles alone. The lambdas around Reload, Shoot and
    // the sight modes drop any result, so scripts see methods that return nothing.
    // hasAdvancedReload has no setter, unlike the reloadTime next to it.
    Expose<Weapon>("Weapon") = {
        {"const user", &Weapon::user},
        {"const weaponEntry", &Weapon::weaponEntry},
        {"const animator", &Weapon::animator},
        {"uiSprite", [](const Weapon& weapon) -> Sprite& { return WeaponPicture::Find(weapon); }},
        {"const slot", &Weapon::slot},

        {"ammo", &Weapon::ammo, SetAmmo<&Weapon::ammo>},
        {"spareAmmo", &Weapon::spareAmmo, SetAmmo<&Weapon::spareAmmo>},
        {"maxAmmo", [](const Weapon& weapon) { return weapon.configuration.ammo; }, SetMagazineSize},
        {"maxSpareAmmo", [](const Weapon& weapon) { return weapon.configuration.spareAmmo; }, SetSpareSize},
        {"isFull", &Weapon::AmmoFull},
        {"isEmpty", &Weapon::IsEmpty},
        {"hasLoadedAmmo", &Weapon::HasLoadedAmmo},
        {"hasSpareAmmo", &Weapon::HasSpareAmmo},
        {"hasAdvancedReload", [](const Weapon& weapon) { return weapon.configuration.advancedReload; }},
        Setting<&Settings::reloadTime>("reloadTime"),
        {"const isReloading", &Weapon::reloading},
        {"Reload()", [](Weapon& weapon) { weapon.Reload(); }},
        {"InstantlyReload()", &Weapon::InstantlyReload},

        {"isAuto", [](const Weapon& weapon) { return weapon.configuration.auto_; }, SetAuto},
        Setting<&Settings::loud>("isLoud"),
        Setting<&Settings::cooldown>("cooldown"),
        {"isCoolingDown", &Weapon::CoolingDown},
        {"canFire", &Weapon::CanFire},
        {"isHoldingFire", &Weapon::IsHoldingFire},
        {"isLocked", &Weapon::isLocked},
        {"LockWeapon()", &Weapon::LockWeapon},
        {"UnlockWeapon()", &Weapon::UnlockWeapon},
        {"Shoot(force)", As<void(Weapon&, bool)>([](Weapon& weapon, bool force) { weapon.Shoot(force); })},
        {"SetProjectilePrefab(prefab)", SetProjectile},
        {"currentMuzzleTransform", &Weapon::CurrentMuzzle},
        {"muzzleTransforms", [](const Weapon& weapon) { return weapon.configuration.muzzles; }},
        {"onFire", &Weapon::onFireScriptable},
        {"onSpawnProjectiles", &Weapon::onSpawnProjectiles},

        {"const isUnholstered", &Weapon::unholstered},
        Setting<&Settings::unholsterTime>("unholsterTime"),
        {"const isAiming", &Weapon::aiming},
        {"aimFov", [](const Weapon& weapon) { return weapon.configuration.aimFov; }, SetAimFov},
        {"const activeSightModeIndex", &Weapon::activeSightModeIndex},
        {"NextSightMode()", [](Weapon& weapon) { weapon.NextSightMode(); }},
        {"PreviousSightMode()", [](Weapon& weapon) { weapon.PreviousSightMode(); }},

        {"const activeSubWeaponIndex", &Weapon::activeSubWeaponIndex},
        {"activeSubWeapon", &Weapon::GetActiveSubWeapon},
        {"const alternativeWeapons", &Weapon::alternativeWeapons},
        {"AddSubWeapon(subWeapon)", AddSubWeapon},
        {"RemoveSubWeapon(subWeaponIndex)", RemoveSubWeapon},
        {"RemoveSubWeapon(subWeapon)", RemoveGivenSubWeapon},
        {"EquipSubWeapon(subWeaponIndex)", &Weapon::EquipSubWeapon},
        {"NextSubWeapon()", &Weapon::NextSubWeapon},

        Setting<&Settings::spread>("baseSpread"),
        {"followupSpread", GetFollowupSpread, SetFollowupSpread},
        {"currentSpreadMagnitude", &Weapon::GetCurrentSpreadMagnitude},
        {"currentSpreadMaxAngleRadians", &Weapon::GetCurrentSpreadMaxAngleRadians},
        Setting<&Settings::kickback>("recoilBaseKickback"),
        Setting<&Settings::randomKick>("recoilRandomKickback"),
        Setting<&Settings::kickbackProneMultiplier>("recoilKickbackProneMultiplier"),
        Setting<&Settings::snapMagnitude>("recoilSnapMagnitude"),
        Setting<&Settings::snapFrequency>("recoilSnapFrequency"),
        Setting<&Settings::snapDuration>("recoilSnapDuration"),
        Setting<&Settings::snapProneMultiplier>("recoilSnapProneMultiplier"),

        Setting<&Settings::applyHeat>("applyHeat"),
        {"heat", &Weapon::heat},
        Setting<&Settings::heatGainPerShot>("heatGainPerShot"),
        Setting<&Settings::heatDrainRate>("heatDrainRate"),
        {"const isOverheating", &Weapon::isOverheating},

        Setting<&Settings::effectiveRange>("effectiveRange"),
        Setting<&Settings::effAir>("effectivenessAir"),
        Setting<&Settings::effAirFastMover>("effectivenessAirFastMover"),
        Setting<&Settings::effArmored>("effectivenessArmored"),
        Setting<&Settings::effInfantry>("effectivenessInfantry"),
        Setting<&Settings::effInfantryGroup>("effectivenessInfantryGroup"),
        Setting<&Settings::effUnarmored>("effectivenessUnarmored"),
    };
    ExposeMountedWeapons();
}
