#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "core/ModFailures.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/MuzzleFlashManager.h"
#include "weapons/TargetTracker.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

#include <algorithm>
#include <cmath>

void Weapon::Fire(const Vector3& direction, bool useMuzzleDirection)
{
    if (IsEmpty())
        OnAmmoChanged();
    if (Weapon& active = GetActiveSubWeapon(); &active != this)
        return active.Fire(direction, useMuzzleDirection);
    if (!unholstered || isOverheating || isLocked)
        return;
    if (CanFire())
    {
        if (configuration.auto_ && !fireLoopPlaying)
            StartFireLoop();
        Shoot(direction, useMuzzleDirection);
        if (canShowShootLine && Random::Value() < 0.3f)
            DrawShootLine(direction);
        if (configuration.applyHeat)
            Heat();
    }
    if (!HasLoadedAmmo() || reloading)
        return;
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
    if (!configuration.auto_ && hasFiredSingleRoundThisTrigger)
        return false;
    if ((configuration.applyHeat && isOverheating) || (targetTracker && !targetTracker->CanFire()))
        return false;
    return !configuration.useChargeTime || (holdingFire && chargeAction.TrueDone());
}

void Weapon::StopFire()
{
    Weapon& active = GetInnermost();
    active.StopFireLoop();
    active.hasFiredSingleRoundThisTrigger = active.holdingFire = false;
    active.chargeAction.Stop();
    if (active.configuration.chargeSound)
        active.configuration.chargeSound->Stop();
}

void Weapon::Shoot(bool force)
{
    if (!force && !CanFire())
        return;
    if (UserIsAI())
        Shoot(user->controller->FacingDirection(), false);
    else
        Shoot(CurrentMuzzle().GetForward(), true);
}

bool Weapon::Shoot(const Vector3& direction, bool useMuzzleDirection)
{
    onFire.Raise();
    if (onFireScriptable.Invoke())
        return false;

    float widest = aiming ? configuration.followupMaxSpreadAim : configuration.followupMaxSpreadHip;
    if (user && user->stance == Stance::Prone)
        widest *= configuration.followupSpreadProneMultiplier;
    followupSpreadMagnitude = std::min(followupSpreadMagnitude, widest);
    if (configuration.loud && user)
        user->Highlight(4);
    lastFiredTimestamp = Time::now;

    const int muzzles = static_cast<int>(configuration.muzzles.size());
    const int index = std::max(CurrentMuzzleIndex(), 0);
    if (HasActiveAnimator())
    {
        if (!configuration.fireFromAllMuzzles && muzzles > 1)
            animator->SetInteger("muzzle", index);
        animator->SetTrigger("fire");
    }
    if (configuration.fireFromAllMuzzles)
        for (int i = 0; i < muzzles; ++i)
            FireFromMuzzle(i, direction, useMuzzleDirection);
    else if (muzzles > 0)
        FireFromMuzzle(index, direction, useMuzzleDirection);
    if (ammo != -1)
        --ammo;
    ApplyRecoil();
    OnAmmoChanged();
    PlayFiringSound();
    followupSpreadMagnitude =
        std::clamp(followupSpreadMagnitude + configuration.followupSpreadGain, 0.0f, widest);
    followupSpreadStayAction.StartLifetime(configuration.followupSpreadStayTime);
    if (configuration.loud && user)
    {
        const Ref<Transform> muzzle = muzzles ? configuration.muzzles[index] : Ref<Transform>();
        MuzzleFlashManager::RegisterMuzzleFlash((muzzle ? *muzzle : GetTransform()).GetPosition(), *user,
                                                IsMountedWeapon());
    }
    return true;
}

int Weapon::CurrentMuzzleIndex() const
{
    const int muzzles = static_cast<int>(configuration.muzzles.size());
    return muzzles ? ammo % muzzles : 0;
}

Transform& Weapon::CurrentMuzzle()
{
    if (configuration.muzzles.empty())
        return GetTransform();
    const Ref<Transform>& muzzle =
        configuration.muzzles[configuration.fireFromAllMuzzles ? 0 : std::max(CurrentMuzzleIndex(), 0)];
    return muzzle ? *muzzle : GetTransform();
}

bool Weapon::IsMuzzleTransform(const Transform& node) const
{
    return std::ranges::any_of(configuration.muzzles,
                               [&](const Ref<Transform>& muzzle) { return muzzle && &*muzzle == &node; });
}

void Weapon::FireFromMuzzle(int muzzleIndex, Vector3 direction, bool useMuzzleDirection)
{
    const Ref<Transform>& muzzle = configuration.muzzles[muzzleIndex];
    const Transform& node = muzzle ? *muzzle : GetTransform();
    if (useMuzzleDirection)
        direction = node.GetForward();
    Vector3 origin = node.GetPosition();
    if (CanUseEyeAsMuzzle() && UserIsAI() && user->controller->UseEyeMuzzle())
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*user); bot && bot->eyeTransform)
            origin = bot->eyeTransform->TransformPoint({-0.25f, 0, 1});

    if (configuration.projectilePrefab) // blades have none
        SpawnProjectiles(direction, origin);
    PlayMuzzleEffects(muzzleIndex);
    OnWeaponFire(origin, direction);
}

void Weapon::SpawnProjectiles(const Vector3& direction, const Vector3& origin)
{
    std::vector<Ref<Projectile>> projectiles;
    for (int i = 0; i < configuration.projectilesPerShot; ++i)
        if (Projectile& projectile = SpawnProjectile(direction, origin); onSpawnProjectiles.HasListeners())
            projectiles.push_back(projectile);
    if (!projectiles.empty())
        onSpawnProjectiles.Invoke(projectiles);
}

void Weapon::PlayMuzzleEffects(int muzzleIndex)
try
{
    if (const Ref<Particles>& flash = muzzleFlashes.at(muzzleIndex))
        flash->Play();
    if (const auto& casings = configuration.casingParticles; UserIsPlayer() && !casings.empty())
    {
        Particles& cases = *casings[muzzleIndex % casings.size()];
        cases.Play();
        if (const Ref<AudioSource> ground = cases.FindComponent<AudioSource>())
            ground->PlayDelayed(cases.lifetime); // of a burst one hears the last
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
    projectile.source = user;
    projectile.sourceWeapon = *this;
    if (targetTracker)
        if (auto* const missile = dynamic_cast<TargetSeekingMissile*>(&projectile))
            targetTracker->Guide(*missile);
    const bool fromHand = user && !IsMountedWeapon() && !(user->aiControlled && hasAnyAttachedColliders);
    projectile.performInfantryInitialMuzzleTravel = fromHand;
    projectile.initialMuzzleTravelDistance =
        fromHand ? Dot(muzzlePosition - user->controller->WeaponParent().GetPosition(), direction) : 0;
    projectile.StartTravelling();
    return projectile;
}

void Weapon::ApplyRecoil()
{
    if (!user || (IsMountedWeapon() && user->aiControlled))
        return;
    Vector3 impulse =
        Vector3(0, 0, -1) * configuration.kickback + Random::InsideUnitSphere() * configuration.randomKick;
    if (user->stance == Stance::Prone)
        impulse *= configuration.kickbackProneMultiplier;
    user->ApplyRecoil(impulse);
}

void Weapon::PlayFiringSound()
{
    if (user && reflectionVolume > 0 && reflectionSound != ReflectionSound::None)
        SoundRouting::PlayReflectionSound(
            UserIsPlayer(), configuration.auto_, reflectionSound, reflectionVolume,
            GetTransform().GetPosition() + user->controller->FacingDirection() * 30);
    UpdateSoundOutputGroup();
    if (configuration.auto_)
    {
        if (IsEmpty())
            StopFireLoop();
        return;
    }
    hasFiredSingleRoundThisTrigger = true;
    if (audio)
        audio->PlayOneShot(audio->clip);
}

void Weapon::UpdateSoundOutputGroup()
{
    if (!audio || CurrentBattle::IsSpectating() || !UserIsAI())
        return;
    SoundRouting::UpdateSoundOutputGroupCombat(*audio, ActorManager::ActorDistanceToPlayer(*user),
                                               ActorManager::ActorCanSeePlayer(*user));
}

void Weapon::StartFireLoop()
{
    fireLoopPlaying = true;
    stopFireLoop.Stop();
    if (!audio)
        return;
    UpdateSoundOutputGroup();
    audio->volume = weaponVolume;
    audio->Play();
}

void Weapon::StopFireLoop()
{
    if (fireLoopPlaying)
        stopFireLoop.Start();
    fireLoopPlaying = false;
}

void Weapon::UpdateFireLoop()
{
    if (fireLoopPlaying || !audio || !configuration.auto_ || !audio->IsPlaying())
        return;
    audio->volume = (1 - stopFireLoop.Ratio()) * weaponVolume;
    if (stopFireLoop.TrueDone())
        audio->Stop();
}

void Weapon::SetAutoFire()
{
    StopFire();
    stopFireLoop.Stop();
    configuration.auto_ = true;
    if (!audio)
        return;
    audio->Stop();
    audio->volume = weaponVolume;
    audio->loop = true;
}

void Weapon::SetSingleFire()
{
    SetAutoFire();
    configuration.auto_ = hasFiredSingleRoundThisTrigger = false;
    if (audio)
        audio->loop = false;
}

float Weapon::GetCurrentSpreadMaxAngleRadians() const
{
    return std::atan(2 * GetCurrentSpreadMagnitude());
}

void Weapon::UpdateSpread()
{
    if (followupSpreadMagnitude > 0 && followupSpreadStayAction.TrueDone())
        followupSpreadMagnitude =
            MoveTowards(followupSpreadMagnitude, 0, followupSpreadDissipateRate * Time::delta);
}

void Weapon::Heat()
{
    heat = Clamp01(heat + configuration.heatGainPerShot);
    heatStayAction.Start();
    isOverheating = heat == 1;
    if (!isOverheating)
        return;
    StopFire();
    if (configuration.overheatParticles)
        configuration.overheatParticles->Play();
    if (configuration.overheatSound)
        configuration.overheatSound->Play();
}

void Weapon::UpdateHeat()
{
    if (heatStayAction.TrueDone())
        heat = Clamp01(heat - configuration.heatDrainRate * Time::delta);
    if (heat == 0)
        isOverheating = false;
    if (HasActiveAnimator() && user)
        animator->SetBool("overheat", isOverheating);
    if (MaterialTarget& glowing = configuration.heatMaterial; glowing.HasTarget())
        if (const Ref<Material> material = glowing.Get())
            material->SetColor("_EmissionColor", Lerp(Color{0, 0, 0, 1}, configuration.heatColor,
                                                      configuration.heatColorGain.Evaluate(heat)));
}

void Weapon::DrawShootLine(const Vector3& direction)
{
    if (!shootLine)
    {
        shootLine = GameObject::Create("Shoot line").AddComponent<LineRenderer>();
        shootLine->startWidth = shootLine->endWidth = 0.03f;
        shootLine->startColor = shootLine->endColor = {1, 1, 0, 1};
    }
    const Vector3 from = configuration.muzzles.empty() || !configuration.muzzles[0]
                             ? GetTransform().GetPosition()
                             : configuration.muzzles[0]->GetPosition();
    shootLine->positions = {from, from + direction * 300};
    shootLineAction.Start();
}

void Weapon::UpdateShootLine()
{
    if (shootLine && shootLineAction.TrueDone())
        shootLine->positions.clear();
}
