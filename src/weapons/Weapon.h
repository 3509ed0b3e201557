#pragma once

#include "core/ScriptEvent.h"
#include "core/Side.h"
#include "core/TimedAction.h"
#include "engine/math/Ray.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "engine/scene/Transform.h"
#include "weapons/ArmorRating.h"
#include "weapons/ReflectionSound.h"
#include "weapons/WeaponConfiguration.h"

class Actor;
class ActorController;
class Animator;
class Camera;
class FireSound;
class MeshRenderer;
class Palette;
class Projectile;
class ReloadMotions;
class ShotLine;
class TargetTracker;
class Sprite;
class WeaponEntry;
class WeaponHeat;
class WeaponScope;
class WeaponSpread;
struct WeaponModel;
enum class TargetType;

/// What a soldier holds or a seat carries. Each .cpp named here holds one side of it; what a side keeps to
/// itself stands in parts/.
class Weapon : public Behaviour
{
public:
    Weapon();
    ~Weapon() override;
    static void Describe(Class<Weapon>& type);

    static constexpr float AIM_AMOUNT_SPEED = 6; // a second

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

    // Weapon.cpp: from the hand that takes it to the one that drops it
    virtual void Equip(Actor& soldier);
    void SetUser(const Ref<Actor>& soldier); // of its sub-weapons too
    virtual void Unholster();
    virtual void Holster();
    void UnholsterSubWeapon(bool switched);
    void HolsterSubWeapon();
    void UnholsterDone();
    virtual void Drop();
    void LockWeapon() { isLocked = true; }
    void UnlockWeapon() { isLocked = false; }
    bool UserIsPlayer() const;
    bool UserIsAI() const;
    bool UserIsProne() const;
    ActorController& GetUserController() const; // who decides for him
    bool HasActiveAnimator() const;
    virtual bool IsToggleable() const { return false; }
    virtual bool IsMeleeWeapon() const { return false; }
    virtual bool IsMountedWeapon() const { return false; }
    virtual bool CanRepair() const { return false; }

    // WeaponLooks.cpp: its models, for the player's eyes and for everybody else's
    void FindRenderers(bool thirdperson);
    virtual void CullFpsObjects();
    Ref<GameObject> CreateTpImposter(Ref<Transform>& thirdPersonNode);
    void PutInHand(Transform& imposter) const;
    void SetupFirstPerson();
    void WearColors(const Ref<Palette>& palette); // the team's band, and the player's sleeves
    virtual void Hide();
    virtual void Show();
    void OnWeaponAnimatorActivated();

    // WeaponFiring.cpp: one shot
    virtual void Fire(const Vector3& direction, bool useMuzzleDirection); // as long as the trigger is held
    void StopFire();
    bool IsHoldingFire() const { return holdingFire; }
    virtual bool CanFire();
    bool CoolingDown() const { return Time::now - lastFiredTimestamp < configuration.cooldown; }
    void Shoot(bool force);
    virtual bool Shoot(const Vector3& direction,
                       bool useMuzzleDirection); // once; false: a script prevented it
    /// What leaves each muzzle.
    virtual void OnWeaponFire(const Vector3& /*muzzlePosition*/, const Vector3& /*fireDirection*/) {}
    int CurrentMuzzleIndex() const;
    virtual Transform& CurrentMuzzle();
    Ray GetAim(); // where the player's shots go: along his eye, or along the muzzle of what is mounted
    bool IsMuzzleTransform(const Transform& node) const;
    virtual bool CanUseEyeAsMuzzle() const { return true; }
    void SetAutoFire();
    void SetSingleFire();
    float GetCurrentSpreadMagnitude() const;
    float GetCurrentSpreadMaxAngleRadians() const;
    void OnProjectilePrefabChanged();
    virtual void SetupTeammateDangerRange(const Projectile& projectile);
    void AutoAssignWeaponReflectionSound();

    // WeaponReload.cpp: magazine and spare shots
    virtual void Reload(bool overrideHolstered = false);
    void ReloadDone();
    void InstantlyReload() { ReloadDone(); }
    void CancelReload();
    void OnAmmoChanged();
    void MotionDone();
    int RemoveSpareAmmo(int count); // how many there were to take
    virtual bool Resupply();        // whether it was of use
    bool IsEmpty() const { return ammo == 0; }
    bool HasLoadedAmmo() const { return ammo > 0 || configuration.ammo == -1; }
    bool HasSpareAmmo() const { return HasInfiniteSpareAmmo() || spareAmmo > 0; }
    bool HasInfiniteSpareAmmo() const { return spareAmmo == -2 || configuration.spareAmmo == -2; }
    bool HasAnyAmmo() const { return cachedHasAnyAmmo; }
    bool AmmoFull() const { return ammo >= configuration.ammo; }
    bool AllowsResupply() const { return configuration.spareAmmo >= 0; }

    // WeaponModes.cpp: sub-weapons, sights and aiming
    int AddSubWeapon(Weapon& subWeapon); // gives its index
    void RemoveSubWeapon(int subWeaponIndex);
    void RemoveSubWeapon(const Weapon& weapon);
    void EquipSubWeapon(int subWeaponIndex); // -1: itself
    void NextSubWeapon();
    void SwitchFireMode();
    Weapon& GetActiveSubWeapon();
    Weapon& GetSubWeapon(int index);
    bool NextSightMode() { return StepSightMode(1); } // false: it has none
    bool PreviousSightMode() { return StepSightMode(-1); }
    const Weapon& GetSightOwner() const // a sub-weapon may use its parent's sights
    {
        return parentWeapon && useParentWeaponSightModes ? *parentWeapon : *this;
    }
    float GetAimFov() const;
    void SetAiming(bool value);
    bool CanBeAimed();
    bool ShouldUseFineAim() const { return aiming || configuration.alwaysUseFineAim; }

    // WeaponHints.cpp: what bots go by
    Effectiveness EffectivenessAgainst(TargetType targetType) const;
    virtual bool CanAimAt(const Vector3& /*position*/) { return true; }
    Vector3 GetLead(const Vector3& origin, const Vector3& target, const Vector3& targetVelocity);
    Vector3 SmoothNoise(float frequency) const;
    float DropBombTravelTime(const Vector3& target);
    bool ShouldDropBombs(const Vector3& target, const Vector3& targetVelocity);

    WeaponConfiguration configuration;
    Ref<Transform> thirdPersonTransform; // what others see of it
    Vector3 thirdPersonOffset, thirdPersonRotation{0, 0, -90};
    float thirdPersonScale = 1;
    std::vector<Ref<GameObject>> cullInThirdPerson;
    Ref<AudioSource> reloadAudio, changeFireModeAudio, unholsterAudio;
    ReflectionSound reflectionSound = ReflectionSound::Auto;
    float reflectionVolume = 0.35f;
    bool hasAnyAttachedColliders = false;
    float walkBobMultiplier = 1, sprintBobMultiplier = 1, proneBobMultiplier = 1;
    Ref<Sprite> uiSprite; // none: drawn from its model
    Ref<MeshRenderer> arms;
    Ref<Weapon> parentWeapon; // of a sub-weapon
    bool useParentWeaponSightModes = false;
    Ref<TargetTracker> targetTracker;

    Event<> onFire;
    ScriptEvent<> onFireScriptable; // consumed: no shot
    ScriptEvent<std::vector<Ref<Projectile>>> onSpawnProjectiles;

    Ref<Actor> user;
    Ref<WeaponEntry> weaponEntry;
    Ref<Animator> animator;
    Ref<AudioSource> audio;
    Ref<Camera> renderTextureCamera;
    int slot = -1, ammo = 10, spareAmmo = 50;
    bool reloading = false, aiming = false, unholstered = false, isHidden = false, isLocked = false;
    bool allowProne = true, isOverheating = false;
    float CountDownReloadTime = 2, heat = 0; // seconds; 1 is too hot
    double lastFiredTimestamp = -1000;       // game time
    float projectileSpeed = 100;
    Vector3 projectileGravity;
    ArmorRating projectileArmorRating = ArmorRating::SmallArms;
    bool isWireGuided = false, isBomb = false;
    float teammateDangerRange = -1; // metres around the target; below 0: none
    std::vector<Ref<Weapon>> alternativeWeapons;
    int activeSubWeaponIndex = -1, activeSightModeIndex = 0;

protected:
    virtual Projectile& SpawnProjectile(const Vector3& direction, const Vector3& muzzlePosition);
    void SetOverrideLayer(float weight);

    bool holdingFire = false, hasFiredSingleRoundThisTrigger = false;

private:
    /// Some sides are there only once a weapon needs them.
    template <class T>
    T& Use(Side<T>& side)
    {
        return side ? *side : side.Make(*this);
    }

    void UpdateAnimator();
    void FireFromMuzzles(int index, const Vector3& direction, bool useMuzzleDirection);
    void FireFromMuzzle(int muzzleIndex, Vector3 direction, bool useMuzzleDirection);
    Vector3 GetShotOrigin(const Vector3& muzzle, const Vector3& direction) const;
    void SpawnProjectiles(const Vector3& direction, const Vector3& origin);
    void PlayMuzzleEffects(int muzzleIndex);
    bool IsScopeShown() const; // flash, cases and lines would hide what the player aims at
    void ApplyRecoil();
    void FindMuzzleFlashParticles();
    void TellAnimatorOfAmmo();
    bool CanTakeShots() const;
    void ReloadWhenEmpty();
    Routine StandardReload();
    Weapon& GetInnermost();
    bool StepSightMode(int step);

    Side<WeaponModel> model;
    Side<FireSound> fireSound;
    Side<WeaponSpread> spread;
    Side<WeaponHeat> heating;
    Side<WeaponScope> scope;
    Side<ShotLine> shotLine;
    Side<ReloadMotions> reloadMotions;
    float smoothNoisePhase = 0;
    bool cachedHasAnyAmmo = true;
    RoutineHandle standardReload;
    TimedAction chargeAction{0.5f};
};
