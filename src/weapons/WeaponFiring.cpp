/*
 * Turns a held trigger into shots and each shot into projectiles, effects and recoil. Fire is
 * called again and again while the trigger is held; it hands over to the active sub-weapon, asks
 * CanFire and calls Shoot, until StopFire resets the trigger. Shoot picks the muzzle, fires it
 * through FireFromMuzzles, and then updates ammunition, recoil, sound and spread. The order
 * matters, since the muzzle depends on the ammunition left. The helpers at the top bend the
 * direction so that shots land where the player aims.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "core/ModFailures.h"
#include "core/SuperKey.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/MuzzleFlashManager.h"
#include "weapons/TargetTracker.h"
#include "weapons/Weapon.h"
#include "weapons/parts/FireSound.h"
#include "weapons/parts/ShotLine.h"
#include "weapons/parts/WeaponHeat.h"
#include "weapons/parts/WeaponModel.h"
#include "weapons/parts/WeaponScope.h"
#include "weapons/parts/WeaponSpread.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>

namespace
{
/// Sights are set to whatever they point at, up to a hundred metres. Grenades and rockets he aims higher
/// himself.
Vector3 Elevate(const Weapon& weapon, const Vector3& direction, float distance)
{
    const Ref<Projectile> bullet = weapon.configuration.FindProjectile();
    // The exact type counts: classes derived from Projectile keep the direction as it is, which a
    // dynamic_cast wouldn't tell apart.
    if (!bullet || typeid(*bullet) != typeid(Projectile))
        return direction;
    const float seconds = std::min(distance, 100.0f) / weapon.projectileSpeed;
    // Adds half the fall as upward speed. At speed 100 and 50 metres the flight takes 0.5 seconds;
    // with a gravity of 9.8 downwards that is 2.45 upwards, a rise of 1.225 metres that cancels
    // the drop of 1.225 metres at the target.
    return Normalize(direction * weapon.projectileSpeed - weapon.projectileGravity * (seconds / 2));
}

float MeasureAhead(const Ray& aim, float farthest, const std::vector<Ref<Collider>>& own)
{
    // A miss counts as a hit at the farthest distance, so callers have a distance in either case.
    const auto mark = Physics::Raycast(aim, farthest, Layers::shootable & ~Layer::FirstPerson, own);
    return mark ? mark->distance : farthest;
}

/// What he looks along also hits what his crosshair covers, although its muzzles lie elsewhere.
Vector3 AimMounted(const MountedWeapon& gun, const Transform& muzzle, const Transform& sight)
{
    constexpr float parallel = 0.999f, nearest = 5, farthest = 300; // metres before the muzzle, and the eye
    const Ray eye{sight.GetPosition(), sight.GetForward()};
    const Vector3 place = muzzle.GetPosition(), ahead = muzzle.GetForward();
    // For unit vectors 0.999 is an angle of about 2.6 degrees. If eye and muzzle differ by more,
    // the gun doesn't point where he looks and shoots straight ahead.
    if (Dot(eye.direction, ahead) < parallel)
        return ahead;
    // The point aimed at lies at least 5 metres beyond the muzzle, or something close to the eye
    // would turn the shot sharply aside. With the muzzle 3 metres ahead of the eye and a hit at 4,
    // the distance is 8.
    const float distance = std::max(
        MeasureAhead(eye, farthest, gun.seat->vehicle->GetGameObject().FindAllInChildren<Collider>()),
        Dot(place - eye.origin, eye.direction) + nearest);
    const Vector3 way = eye.GetPoint(distance) - place;
    return Elevate(gun, Normalize(way), Length(way));
}
} // namespace

void Weapon::Fire(const Vector3& direction, bool useMuzzleDirection)
{
    if (IsEmpty())
        OnAmmoChanged();
    // The sub-weapon applies its own checks and state; this weapon's trigger flags stay as they
    // are.
    if (Weapon& active = GetActiveSubWeapon(); &active != this)
        return active.Fire(direction, useMuzzleDirection);
    if (!unholstered || isOverheating || isLocked)
        return fireSound->StopLoop(); // a script may have locked it during a burst
    // Asked before holdingFire is set below, so a weapon with a charge time can't fire on the
    // first call of a pull.
    if (CanFire())
    {
        if (configuration.auto_ && !fireSound->IsLooping())
            fireSound->StartLoop();
        Shoot(direction, useMuzzleDirection);
        if (shotLine && !IsScopeShown() && Random::Value() < 0.3f)
            shotLine->Draw(direction);
        if (configuration.applyHeat)
            Use(heating).Gain();
    }
    // Asked again because the shot above may have used the last round.
    if (!HasLoadedAmmo() || reloading)
        return;
    // True on the first call of a pull; without this test the charge would start over at each call
    // and never finish.
    if (!holdingFire && configuration.useChargeTime)
    {
        chargeAction.Start();
        if (configuration.chargeSound)
            configuration.chargeSound->Play();
    }
    holdingFire = true;
}

bool Weapon::CanFire()
{
    if (reloading || isLocked || !HasLoadedAmmo() || CoolingDown())
        return false;
    // The flag stays set until StopFire, so a single-fire weapon needs a new pull for each shot.
    if (!configuration.auto_ && hasFiredSingleRoundThisTrigger)
        return false;
    if ((configuration.applyHeat && isOverheating) || (targetTracker && !targetTracker->CanFire()))
        return false;
    return !configuration.useChargeTime || (holdingFire && chargeAction.TrueDone());
}

void Weapon::StopFire()
{
    // Fire passes the trigger down to sub-weapons, so it has to be released there and not on this
    // weapon's own flags.
    Weapon& active = GetInnermost();
    active.fireSound->StopLoop();
    active.hasFiredSingleRoundThisTrigger = active.holdingFire = false;
    active.chargeAction.Stop();
    if (active.configuration.chargeSound)
        active.configuration.chargeSound->Stop();
}

void Weapon::Shoot(bool force)
{
    // A forced shot skips every condition in CanFire, the cooldown and the ammunition included.
    if (!force && !CanFire())
        return;
    // A bot shoots where he faces. The player's weapon, and one without a user, shoots along the
    // muzzle.
    if (UserIsAI())
        Shoot(GetUserController().FacingDirection(), false);
    else
        Shoot(CurrentMuzzle().GetForward(), true);
}

bool Weapon::Shoot(const Vector3& direction, bool useMuzzleDirection)
{
    // Raised even if the script below then prevents the shot. A prevented shot costs no round and
    // starts no cooldown.
    onFire.Raise();
    if (onFireScriptable.Invoke())
        return false;

    // Limit comes before the projectiles and Grow after them, so a shot widens the spread of the
    // next one and not its own.
    spread->Limit();
    if (configuration.loud && user)
        user->Highlight(4);
    // Whatever the picture came too late isn't lost for a burst, or it would be slower with fewer pictures.
    const double due = lastFiredTimestamp + configuration.cooldown;
    // With a cooldown of 0.1, the last shot at 1.00 and a frame of 0.03 seconds at 1.12, the shot
    // was due at 1.10. That time is kept and the next is due at 1.20 instead of 1.22. The first
    // shot of a pull, or one later by a frame or more, counts from now.
    lastFiredTimestamp = holdingFire && Time::now - due < Time::delta ? due : Time::now;

    // Taken before the round is subtracted and reused for the flash below, or the flash would be
    // reported at the next muzzle. Endless ammunition can give -1, which becomes 0.
    const int index = std::max(CurrentMuzzleIndex(), 0);
    FireFromMuzzles(index, direction, useMuzzleDirection);
    if (ammo != -1 && !(SuperKey::IsInfiniteAmmo && UserIsPlayer()))
        --ammo;
    ApplyRecoil();
    OnAmmoChanged();
    hasFiredSingleRoundThisTrigger |= !configuration.auto_;
    fireSound->PlayShot();
    spread->Grow();
    if (configuration.loud && user)
    {
        const Ref<Transform> muzzle =
            configuration.muzzles.empty() ? Ref<Transform>() : configuration.muzzles[index];
        MuzzleFlashManager::RegisterMuzzleFlash((muzzle ? *muzzle : GetTransform()).GetPosition(), *user,
                                                IsMountedWeapon());
    }
    return true;
}

/// The one whose turn it is, or all together.
void Weapon::FireFromMuzzles(int index, const Vector3& direction, bool useMuzzleDirection)
{
    const int muzzles = static_cast<int>(configuration.muzzles.size());
    if (HasActiveAnimator())
    {
        // Set before the trigger, so that the animator knows the muzzle when the firing motion
        // starts.
        if (!configuration.fireFromAllMuzzles && muzzles > 1)
            animator->SetInteger("muzzle", index);
        animator->SetTrigger("fire");
    }
    if (configuration.fireFromAllMuzzles)
        for (int i = 0; i < muzzles; ++i)
            FireFromMuzzle(i, direction, useMuzzleDirection);
    else if (muzzles > 0)
        FireFromMuzzle(index, direction, useMuzzleDirection);
}

int Weapon::CurrentMuzzleIndex() const
{
    const int muzzles = static_cast<int>(configuration.muzzles.size());
    // The falling count passes the turn on: with 3 muzzles, 10 rounds give 1, then 9 give 0, 8
    // give 2 and 7 give 1. In C++ -1 % 3 is -1, so callers raise the result to 0.
    return muzzles ? ammo % muzzles : 0;
}

Transform& Weapon::CurrentMuzzle()
{
    if (configuration.muzzles.empty())
        return GetTransform();
    // When all fire together, the first stands for them.
    const Ref<Transform>& muzzle =
        configuration.muzzles[configuration.fireFromAllMuzzles ? 0 : std::max(CurrentMuzzleIndex(), 0)];
    return muzzle ? *muzzle : GetTransform();
}

Ray Weapon::GetAim()
{
    if (UserIsPlayer() && CanUseEyeAsMuzzle())
        return {GetUserController().GetHeadPosition(), GetUserController().FacingDirection()};
    return {CurrentMuzzle().GetPosition(), CurrentMuzzle().GetForward()};
}

bool Weapon::IsMuzzleTransform(const Transform& node) const
{
    // Compares addresses: it has to be the same node, not one in the same place.
    return std::ranges::any_of(configuration.muzzles,
                               [&](const Ref<Transform>& muzzle) { return muzzle && &*muzzle == &node; });
}

void Weapon::FireFromMuzzle(int muzzleIndex, Vector3 direction, bool useMuzzleDirection)
{
    const Ref<Transform>& muzzle = configuration.muzzles[muzzleIndex];
    const Transform& node = muzzle ? *muzzle : GetTransform();
    if (useMuzzleDirection)
    {
        const auto* const gun = UserIsPlayer() ? dynamic_cast<const MountedWeapon*>(this) : nullptr;
        // The direction passed in is dropped here. A player in a seat gets the one corrected for
        // his sight, others get the muzzle's own.
        direction = gun && gun->seat ? AimMounted(*gun, node, *GetUserController().Eye()) : node.GetForward();
    }
    const Vector3 origin =
        useMuzzleDirection ? node.GetPosition() : GetShotOrigin(node.GetPosition(), direction);
    // Comes after the origin is fixed, because GetShotOrigin needs the uncorrected line of sight.
    // Measuring stops at 100 metres, where Elevate stops as well.
    if (!useMuzzleDirection && UserIsPlayer() && CanUseEyeAsMuzzle())
        direction = Elevate(*this, direction, MeasureAhead({origin, direction}, 100, user->hitboxColliders));
    if (configuration.projectilePrefab) // blades have none
        SpawnProjectiles(direction, origin);
    PlayMuzzleEffects(muzzleIndex);
    OnWeaponFire(origin, direction);
}

/// The player hits what his crosshair covers, although his muzzle lies beside his eye.
Vector3 Weapon::GetShotOrigin(const Vector3& muzzle, const Vector3& direction) const
{
    if (!user || !CanUseEyeAsMuzzle())
        return muzzle;
    if (UserIsPlayer())
    {
        const Vector3 eye = GetUserController().GetHeadPosition();
        // Moves the muzzle sideways onto the line of sight and keeps its distance ahead. With the
        // eye at (0, 0, 0) looking along z, a muzzle at (0.2, -0.1, 0.8) gives (0, 0, 0.8). The
        // direction has to have length 1.
        return eye + direction * Dot(muzzle - eye, direction);
    }
    const Ref<AiActorController> bot =
        GetUserController().UseEyeMuzzle() ? ActorManager::FindBot(*user) : Ref<AiActorController>();
    return bot && bot->eyeTransform ? bot->eyeTransform->TransformPoint({-0.25f, 0, 1}) : muzzle;
}

void Weapon::SpawnProjectiles(const Vector3& direction, const Vector3& origin)
{
    std::vector<Ref<Projectile>> projectiles;
    // Never asks the pool for more than it has free: of 8 projectiles with 5 free, 5 fly. They are
    // collected just for listeners, but spawned either way.
    for (int i = std::min(configuration.projectilesPerShot, ProjectilePoolManager::CountFree()); i > 0; --i)
        if (Projectile& projectile = SpawnProjectile(direction, origin); onSpawnProjectiles.HasListeners())
            projectiles.push_back(projectile);
    if (!projectiles.empty())
        onSpawnProjectiles.Invoke(projectiles);
}

bool Weapon::IsScopeShown() const
{
    return scope && scope->IsShown();
}

void Weapon::PlayMuzzleEffects(int muzzleIndex)
try
{
    // An index outside the list throws, and the handler at the end of the method takes it instead
    // of Shoot.
    if (const Ref<Particles>& flash = model->muzzleFlashes.at(muzzleIndex); flash && !IsScopeShown())
        flash->Play();
    if (const auto& casings = configuration.casingParticles; UserIsPlayer() && !casings.empty())
    {
        // The list may be shorter than that of the muzzles: with 2 entries, muzzle 2 uses entry 0
        // again. An empty list never gets here, so the remainder is defined.
        const Ref<Particles>& cases = casings[muzzleIndex % casings.size()];
        if (cases && !IsScopeShown())
            cases->Play();
        // Heard even while the scope hides the cases themselves.
        if (const Ref<AudioSource> ground = cases ? cases->FindComponent<AudioSource>() : Ref<AudioSource>())
            ground->PlayDelayed(cases->lifetime); // of a burst one hears the last
    }
}
catch (const std::exception& error)
{
    HandleModException(error);
}

Projectile& Weapon::SpawnProjectile(const Vector3& direction, const Vector3& muzzlePosition)
{
    const Vector3 way = direction + Random::InsideUnitSphere() * GetCurrentSpreadMagnitude();
    Projectile& projectile = ProjectilePoolManager::InstantiateProjectile(
        *configuration.projectilePrefab, muzzlePosition, Quaternion::LookRotation(way));
    // Owner, weapon and guidance are set before StartTravelling, so the projectile has them when
    // its flight begins.
    projectile.source = user;
    projectile.sourceWeapon = *this;
    if (targetTracker)
        if (auto* const missile = dynamic_cast<TargetSeekingMissile*>(&projectile))
            targetTracker->Guide(*missile);
    // Left out are mounted weapons, those without a user, and bots whose weapon has colliders
    // attached.
    const bool fromHand = user && !IsMountedWeapon() && !(user->aiControlled && hasAnyAttachedColliders);
    projectile.performInfantryInitialMuzzleTravel = fromHand;
    // How far the muzzle lies ahead of the node that holds the weapon, measured along the shot.
    projectile.initialMuzzleTravelDistance =
        fromHand ? Dot(muzzlePosition - GetUserController().WeaponParent().GetPosition(), direction) : 0;
    projectile.StartTravelling();
    return projectile;
}

void Weapon::ApplyRecoil()
{
    if (!user || (IsMountedWeapon() && user->aiControlled))
        return;
    // With the defaults this is 2 backwards, shaken by up to 0.2 in a random direction; lying down
    // multiplies the whole by 0.6, which leaves about 1.2.
    Vector3 impulse =
        Vector3(0, 0, -1) * configuration.kickback + Random::InsideUnitSphere() * configuration.randomKick;
    if (UserIsProne())
        impulse *= configuration.kickbackProneMultiplier;
    user->ApplyRecoil(impulse);
}

void Weapon::SetAutoFire()
{
    // Releases the trigger before the mode changes, so no loop or single-shot flag is carried over
    // into the new one.
    StopFire();
    configuration.auto_ = true;
    fireSound->UseLoop(true);
}

void Weapon::SetSingleFire()
{
    StopFire();
    configuration.auto_ = false;
    fireSound->UseLoop(false);
}

float Weapon::GetCurrentSpreadMagnitude() const
{
    return configuration.spread + spread->GetMagnitude();
}

float Weapon::GetCurrentSpreadMaxAngleRadians() const
{
    // A magnitude of 0.05 gives atan(0.1), about 0.1 radians or 5.7 degrees.
    return std::atan(2 * GetCurrentSpreadMagnitude());
}
