#pragma once

#include "core/ScriptEvent.h"
#include "core/TimedAction.h"
#include "engine/animation/NameHash.h"
#include "engine/render/MeshRenderer.h"
#include "soldiers/ActorController.h"
#include "soldiers/ActorScore.h"
#include "soldiers/Hurtable.h"
#include "weapons/ArmorRating.h"

#include <array>
#include <utility>
#include <vector>

class ActiveRaggy;
class ActorIk;
class ActorInfo;
class Animation;
class Animator;
class AudioClip;
class AudioSource;
class CapturePoint;
class Collider;
class Ladder;
class Rigidbody;
class Vehicle;
struct ActorAccessory;
struct MeshSkin;
struct RaycastHit;

enum class TargetType
{
    Infantry,
    InfantryGroup,
    Unarmored, // from here on vehicles, and whoever sits in them
    Armored,
    Air,
    AirFastMover
};
void Describe(Enum<TargetType>& type);

enum class FocusType
{
    Infantry,
    Vehicle,
    HugeVehicle
};

/// A soldier, whoever decides for him. Each .cpp beside this file holds one side of his life.
class Actor : public Hurtable
{
public:
    static constexpr int PROJECT_TO_GROUND_MASK = 1 << 0 | 1 << 12 | 1 << 17 | 1 << 21; // what he stands on

    static void Describe(Class<Actor>& type);

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;

    // Actor.cpp: life in the level
    void SpawnAt(const Vector3& position, const Quaternion& rotation,
                 const LoadoutSet* forcedLoadout = nullptr);
    void SpawnLoadoutWeapons(const LoadoutSet& loadout);
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
    void Activate();
    void Deactivate();
    bool IsReadyToSpawn() const { return dead && !isDeactivated; }
    void Freeze();
    void Unfreeze();

    // ActorState.cpp: what others read many times a frame, worked out once
    virtual Vector3 Position() const { return cachedPosition; }
    virtual Vector3 Velocity() const { return cachedVelocity; }
    virtual Vector3 CenterPosition() const;
    virtual TargetType GetTargetType() const { return cachedTargetType; }
    virtual bool CanBeDamagedBy(const Weapon& weapon) const;
    float GetTargetSize() const;
    FocusType GetFocusType() const;
    bool CanCapturePoint() const;
    Ref<CapturePoint> GetCurrentCapturePoint() const;
    bool IsHighlighted() const { return cachedIsHighlighted; }
    bool IsHighPriorityTarget() const { return !isHighPriotityTargetAction.TrueDone(); }
    bool CanSpawnAmmoReserve() const { return dropsAmmoOnKick && !hasSpawnedAmmoReserve; }
    void Highlight(float time);
    void MarkHighPriorityTarget(float duration);
    void ShiftClosestEnemyDistance();
    void UpdateCachedValues();

    // ActorLooks.cpp: what is seen of him
    void Show();
    void Hide();
    void SetTeam(int team);
    void SetModelSkin(const MeshSkin& skin);
    void AddAccessory(const ActorAccessory& accessory);
    void RemoveAccessories();
    void UpdateDistanceCull();
    bool ShouldDistanceCull() const;
    void SetImposterShadowMode(ShadowMode mode);
    void SetImposterRenderingEnabled(bool enabled);
    Routine ForceApplyAnimatorForTime(float time); // real seconds, though paused and unseen
    void OnJoinPlayerSquad();
    void OnDroppedFromSquad();

    // ActorDamage.cpp: from a hit to a death
    bool Damage(Ref<Actor> source, const DamageInfo& info) override;
    void Hurt(float x);
    void SetHealth(float health);
    bool IsInjured() const; // badly enough to wait for recovery
    void Die(const Vector3& impactForce, Ref<Actor> killer, bool isSilentKill);
    void KillSilently();
    bool HeroArmorIgnoresDamage() const { return hasHeroArmor && !heroArmorIgnoreDamageAction.TrueDone(); }
    bool ResupplyHealth();
    bool ResupplyAmmo();
    void MarkAtResupplyCrate();
    bool GetIsResupplyingAmmo() const { return !justResuppliedAmmoAction.TrueDone(); }
    bool GetIsResupplyingHealth() const { return !justResuppliedHealthAction.TrueDone(); }
    bool GetIsAtResupplyCrate() const { return !justResuppliedAtCrateAction.TrueDone(); }
    void OnGotKill(Actor& target);
    void OnGotVehicleKill(bool disabled, Vehicle& vehicle);
    void OnGotFlagCapture();
    void EnableHitboxColliders();
    bool DisableHitboxColliders(); // whether they were on
    bool HitboxCollidersAreEnabled() const;

    // ActorFall.cpp: from the push to standing again
    void KnockOver(const Vector3& force);
    void FallOver();
    void OnBalanceSetManually();
    void ApplyRigidbodyForce(const Vector3& force);
    void GetUp();
    void InstantGetUp();
    void InstantGetUpAtPosition(const Vector3& position);
    float GetupProgress() const;

    // ActorMovement.cpp: stance, facing and the ground
    void UpdateMovement(float dt);
    void UpdateFacing();
    void ForceStance(Stance stance);
    void StartObstacleClimbingAction();
    void PlayClimbObstacleAnimation();
    void CancelClimbObstacle();
    bool IsClimbingObstacle() const { return !climbObstacleAction.TrueDone(); }
    bool JustChangedProneStance() const { return !justChangedProneStanceAction.TrueDone(); }
    bool IsAiming() const { return aiming; }
    float GetBonusSprintAmount() const; // 0 to 1
    virtual void ApplyRecoil(const Vector3& impulse);

    // ActorWeapons.cpp: what he carries and holds
    Ref<Weapon> SpawnWeapon(const Ref<WeaponEntry>& entry, int slot);
    Ref<Weapon> EquipNewWeaponEntry(const Ref<WeaponEntry>& entry, int slot, bool autoEquip);
    void SwitchToFirstAvailableWeapon();
    void SwitchWeapon(int slot);
    void NextWeapon();
    void PreviousWeapon();
    void SwitchFireMode();
    void Unholster(Weapon& weapon);
    void HolsterActiveWeapon();
    void DropWeapon(int slot);
    bool CanUnholsterWeapon() const;
    bool HasWeaponInSlot(int slot) const;
    bool HasUnholsteredWeapon() const;
    bool CanFireWeapon() const;
    bool CanReload() const { return !dead && !fallenOver; }
    void InstantlyReloadCarriedWeapons();
    Vector3 WeaponMuzzlePosition() const;
    void AmmoChanged();
    Routine EquipAIWeapon(LoadoutSet loadout); // one weapon a frame
    void EmoteSwing() { Emote("melee"); }
    void EmoteHail() { Emote("hail"); }
    void EmoteRegroup() { Emote("regroup"); }
    void EmoteMove() { Emote("move"); }
    void EmoteHalt() { Emote("halt"); }

    // ActorSeats.cpp: in vehicles and turrets
    bool IsSeated() const { return static_cast<bool>(seat); }
    bool IsDriver() const;
    bool IsPassenger() const;
    bool ControllingVehicle() const; // with his own weapons away
    bool CanEnterSeat() const;
    bool EnterVehicle(Vehicle& vehicle);
    bool EnterSeat(Ref<Seat> seat, bool kickOutOccupant = false);
    void LeaveSeat(bool forcedByFallingOver);
    bool SwitchSeat(int targetSeat, bool swapIfOccupied);

    // ActorWater.cpp, ActorParachute.cpp, ActorLadder.cpp
    bool IsSwimming() const { return !swimmingAction.TrueDone(); }
    bool WasRecentlyInWater() const { return immersedInWater || !recentlyInWaterAction.TrueDone(); }
    bool CanDeployParachute();
    void DeployParachute();
    void CutParachutes();
    void ResetParachuteCountdown();
    bool IsOnLadder() const { return static_cast<bool>(ladder); }
    void GetOnLadder(Ladder& ladder);
    void GetOnLadderAtHeight(Ladder& ladder, float height);
    bool CanExitLadderAtBottom() const;
    bool CanExitLadderAtTop() const;
    void ExitLadder();

    // Parts of his body
    Ref<ActorController> controller;
    Ref<ActiveRaggy> ragdoll;
    Ref<Animator> animator;
    Ref<ActorIk> ik;
    Ref<Rigidbody> rigidbody, hipRigidbody, headRigidbody;
    Ref<MeshRenderer> skinnedRenderer, skinnedRendererRagdoll, parachuteRenderer;
    std::vector<Ref<MeshRenderer>> accessoryRenderer, accessoryRagdollRenderer;
    Ref<Transform> parachuteParent, originalParent, animatedParentObject;
    Ref<Animation> parachuteAnimation;
    Ref<AudioSource> audioSource;
    Ref<AudioClip> deadAudioClip;
    Ref<GameObject> Jiantou; // a mark above him
    Ref<class ActorInfo> ActorInfo;
    std::vector<Ref<Collider>> hitboxColliders, ragdollColliders;
    bool autoMoveActor = true; // moves his own body; the player's controller moves the player's
    bool Iskulou = false;      // has no ragdoll

    std::string name = "Actor";
    int actorIndex = -1, teamActorIndex = -1;
    bool aiControlled = false;
    ActorScore score;

    float health = 500, maxHealth = 500, balance = 200, maxBalance = 200;
    bool dead = true, fallenOver = false, isGettingUp = false;
    bool isInvulnerable = false, hasHeroArmor = false;
    bool isFrozen = false, isRendered = false, isDeactivated = false, isIgnored = false, distanceCull = false;
    double deathTimestamp = 0; // game time
    float speedMultiplier = 1, zombieDamageMultiplier = 1;

    Stance stance = Stance::Stand, wantedStance = Stance::Stand;
    bool moving = false, aiming = false, makesProximityMovementNoise = false, muteFootsteps = false;
    Vector2 movement; // smoothed, in his own axes

    float closestEnemyDistance = 9999, closestEnemyDistancePreShift = 9999;
    float visibilityDistanceModifier = 0; // metres added to the distance from which he is seen

    Ref<Weapon> activeWeapon;
    std::array<Ref<Weapon>, 5> weapons; // primary, secondary, three of gear
    int activeWeaponSlot = 0;
    std::vector<std::pair<Ref<Weapon>, std::vector<Ref<MeshRenderer>>>>
        weaponImposterRenderers; // the player's
    bool hasAmmoBox = false, hasMedipack = false, hasRepairTool = false, hasSmokeScreen = false;
    int ammoBoxSlot = 0, medipackSlot = 0, repairToolSlot = 0, smokeScreenSlot = 0;
    bool needsResupply = false, dropsAmmoOnKick = true, hasSpawnedAmmoReserve = false;

    Ref<Seat> seat;
    Ref<Ladder> ladder;
    float ladderHeight = 0;
    bool immersedInWater = false, feetAreInWater = false, parachuteDeployed = false,
         canDeployParachute = true;
    float waterDepth = 0, waterHeight = 0;
    Vector3 parachuteVelocity;

    ScriptEvent<Ref<Actor>, Ref<Actor>, DamageInfo> onTakeDamage; // he, who did it, and how hard

private:
    static constexpr int AIM_ANIMATION_LAYER = 1, RAGDOLL_ANIMATION_LAYER = 2;
    static constexpr float BALANCE_GAIN_PER_SECOND = 10;
    static constexpr float BONUS_SPRINT_SPEED_CHARGE_TIME = 25; // seconds

    // Actor.cpp
    void UpdateOnFeet();
    void UpdatePose();
    void PublishData();

    // ActorSpawning.cpp
    void StandUpAnew();
    void LeaveEverything();
    static LoadoutSet PickBotLoadout();

    // ActorLooks.cpp
    static void SetColliderLayers(const std::vector<Ref<Collider>>& colliders, int layer);
    static MeshRenderer& CreateAccessoryObject(const ActorAccessory& accessory, const MeshRenderer& sibling);
    void ShowAccessories(bool onAnimatedBody);
    void OnStartRagdoll();
    void OnEndRagdoll();

    // ActorDamage.cpp
    DamageInfo WearHeroArmor(DamageInfo info);
    void DrainHeroArmorDamage();
    bool IsShielded(const DamageInfo& info) const;
    void Bleed(const DamageInfo& info) const;
    void React(const Ref<Actor>& source, const DamageInfo& info);
    void Toss();
    void UpdateHurt();
    void StartRecoveryWait();
    void RecoverFromInjury();

    // ActorDeath.cpp
    void Count(int ActorScore::*deed, int change = 1);
    void Die(const Ref<Actor>& killer, bool isSilentKill);
    void Sprawl();
    Routine HideDeadActor();

    // ActorFall.cpp
    void UpdateRagdollStates();
    void DealFallDamage();
    void UpdateGetup();
    void FinishGettingUp();

    // ActorMovement.cpp
    void UpdateStance();
    void Walk(float dt);
    void ReachWaypoint(Vector3& target, float dt);
    void ProjectToGround(Vector3& target);
    void MakeSteps(const RaycastHit& ground);
    void PlayFootstep(const RaycastHit& ground) const;
    void ClimbObstacle(const Vector3& target);
    void MoveTo(const Vector3& target);
    void UpdateOffset(float dt);
    void SmoothHeight();

    // ActorFacing.cpp
    void TurnTo(const Vector3& aim);
    void UpdateAimLayer();
    void UpdateAiming();

    // ActorEquipment.cpp, ActorWeapons.cpp
    void PutInHand(Weapon& weapon);
    void NoteGear(const WeaponEntry& entry, int slot);
    Ref<Transform> AddImposter(Weapon& weapon);
    void StepWeapon(int step);
    void UpdateWeapon();
    void UpdateSights();
    void Emote(NameHash trigger);

    // ActorSeats.cpp
    void TakeControls();
    void DrawWeaponAgain();
    Routine ReactivateCollisionsWith(bool instantly, Ref<Vehicle> vehicle);
    void UpdateSeatedDirection();

    // ActorWater.cpp, ActorParachute.cpp, ActorLadder.cpp
    void SampleWater();
    Vector3 WaterSamplePosition() const;
    void UpdateSwimming(bool wasImmersed);
    void HitWater(bool wasImmersed);
    void MoveRagdoll();
    void Float();
    void UpdateParachute();
    void ControlParachute();
    void SwayParachute();
    void ClimbLadder();
    void UpdateLadderAnimation();
    float GetLadderMargin() const;

    Vector3 parentOffset; // where he belongs below his parent
    Vector3 cachedPosition, cachedVelocity;
    TargetType cachedTargetType = TargetType::Infantry;
    ArmorRating cachedArmorRating = ArmorRating::SmallArms;
    bool cachedIsHighlighted = false;

    bool wasFiring = false, isFallingAsRagdoll = false, footstepPhaseUnderHalf = true;
    float accumulatedHeroArmorDamage = 0, aimAnimationLayerWeight = 0, footstepPhase = 0,
          smoothLadderClimbInput = 0;
    float fallStartHeight = 0, lastSoldierHeight = 0, animatedSoldierHeightOffset = 0; // metres
    Vector3 climbObstacleStartPosition, climbObstacleFlatDelta;
    float climbObstacleDeltaHeight = 0;

    TimedAction highlightAction{4}, isHighPriotityTargetAction{10}, heroArmorIgnoreDamageAction{1};
    TimedAction justResuppliedAmmoAction{3.5f}, justResuppliedHealthAction{3.5f},
        justResuppliedAtCrateAction{3.5f};
    TimedAction fallAction{2}, stopFallAction{0.3f}, getupAction{2}, justFellNaturallyAction{2},
        hurtAction{0.6f};
    TimedAction injuredWaitRecover{10}, disableForceSleepAction{5};
    TimedAction climbObstacleAction{0.6f}, climbObstacleCooldownAction{0.8f},
        climbObstacleAnimationAction{0.9f}, climbObstacleAnimationCooldown{0.7f};
    TimedAction justChangedProneStanceAction{0.5f}, bonusSprintSpeedAction{10}, aimingAction{0.2f};
    TimedAction cannotEnterVehicleAction{1}, justExitedLadderAction{0.5f};
    TimedAction swimmingAction{0.15f}, recentlyInWaterAction{1}, preventWaterRagdollAction{1},
        splashCooldownAction{1};
    TimedAction canUseParachuteAction{1}, parachuteDeployAction{1}, parachuteDeployStunAction{4};
};
