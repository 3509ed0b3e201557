#pragma once

#include "core/Side.h"
#include "engine/animation/NameHash.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/ArmorRating.h"

#include <array>
#include <vector>

class ActiveRaggy;
class ActorDamage;
class ActorDeath;
class ActorEquipment;
class ActorFacing;
class ActorFall;
class ActorIk;
class ActorInfo;
class ActorLadder;
class ActorLooks;
class ActorMovement;
class ActorObstacles;
class ActorParachute;
class ActorSeats;
class ActorWater;
class ActorWeapons;
class Animation;
class Animator;
class AudioClip;
class AudioSource;
class Collider;
class Ladder;
class MeshRenderer;
class Rigidbody;
class Vehicle;
struct ActorAccessory;
struct MeshSkin;
enum class ShadowMode;

enum class FocusType
{
    Infantry,
    Vehicle,
    HugeVehicle
};

/// A soldier, whoever decides for him: what others may ask of him. Each side of his life is a part of its
/// own, which nobody else sees; its .cpp in sides/ has its half of these methods too.
class Actor : public Fighter
{
public:
    static void Describe(Class<Actor>& type);

    Actor();
    ~Actor() override;

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;

    // ActorSpawning.cpp: life in the level
    void SpawnAt(const Vector3& position, const Quaternion& rotation,
                 const LoadoutSet* forcedLoadout = nullptr) override;
    LoadoutSet ChooseWeapons(const LoadoutSet& loadout) const; // from what his game mode offers
    void Carry(const LoadoutSet& loadout);                     // this and nothing else
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
    void Activate();
    void Deactivate();
    void Freeze() override;
    void Unfreeze();

    // ActorState.cpp: what others read many times a frame, worked out once
    Vector3 CenterPosition() const override;
    virtual bool CanBeDamagedBy(const Weapon& weapon) const;
    float GetTargetSize() const;
    FocusType GetFocusType() const;
    bool CanCapturePoint() const;
    bool CanSpawnAmmoReserve() const { return dropsAmmoOnKick && !hasSpawnedAmmoReserve; }
    void ShiftClosestEnemyDistance();
    void UpdateCachedValues();

    // ActorLooks.cpp
    void Show();
    void Hide();
    void SetTeam(int team);
    void SetModelSkin(const MeshSkin& skin);
    void AddAccessory(const ActorAccessory& accessory);
    void RemoveAccessories();
    void SetImposterShadowMode(ShadowMode mode);
    void SetImposterRenderingEnabled(bool enabled);
    Routine ForceApplyAnimatorForTime(float time); // real seconds, though paused and unseen
    void OnJoinPlayerSquad();
    void OnDroppedFromSquad();
    void EnableHitboxColliders();
    bool DisableHitboxColliders(); // whether they were on
    bool HitboxCollidersAreEnabled() const;

    // ActorDamage.cpp, ActorDeath.cpp
    bool Damage(Ref<Actor> source, const DamageInfo& info) override;
    void SetHealth(float health);
    bool IsInjured() const; // badly enough to wait for recovery
    bool HeroArmorIgnoresDamage() const;
    void Die(const Vector3& impactForce, Ref<Actor> killer, bool isSilentKill) override;
    void KillSilently() override;
    void OnGotKill(Actor& target);
    void OnGotVehicleKill(bool disabled, Vehicle& vehicle);
    void OnGotFlagCapture();

    // ActorFall.cpp: from the push to standing again
    void KnockOver(const Vector3& force) override;
    void FallOver();
    void LandOnFeet(); // after a jump or a fall
    void OnBalanceSetManually();
    void ApplyRigidbodyForce(const Vector3& force);
    void GetUp();
    void InstantGetUp();
    void InstantGetUpAtPosition(const Vector3& position);
    float GetupProgress() const;

    // ActorMovement.cpp, ActorObstacles.cpp, ActorFacing.cpp
    void ForceStance(Stance stance);
    bool JustChangedProneStance() const;
    float GetBonusSprintAmount() const; // 0 to 1
    void CancelClimbObstacle();
    bool IsClimbingObstacle() const;
    void ApplyRecoil(const Vector3& impulse);

    // ActorEquipment.cpp, ActorResupply.cpp: what he carries
    Ref<Weapon> SpawnWeapon(const Ref<WeaponEntry>& entry, int slot);
    Ref<Weapon> EquipNewWeaponEntry(const Ref<WeaponEntry>& entry, int slot, bool autoEquip) override;
    Routine EquipAIWeapon(LoadoutSet loadout); // one weapon a frame
    void DropWeapon(int slot) override;
    void AmmoChanged();
    bool ResupplyHealth();
    bool ResupplyAmmo();
    void MarkAtResupplyCrate();
    bool GetIsResupplyingAmmo() const;
    bool GetIsResupplyingHealth() const;
    bool GetIsAtResupplyCrate() const;

    // ActorWeapons.cpp: what he holds
    void SwitchToFirstAvailableWeapon();
    void SwitchWeapon(int slot) override;
    void NextWeapon();
    void PreviousWeapon();
    void SwitchFireMode();
    void Unholster(Weapon& weapon);
    void HolsterActiveWeapon();
    bool CanUnholsterWeapon() const;
    bool HasWeaponInSlot(int slot) const;
    bool HasUnholsteredWeapon() const;
    bool CanFireWeapon() const;
    bool CanReload() const { return !dead && !fallenOver; }
    void InstantlyReloadCarriedWeapons();
    Vector3 WeaponMuzzlePosition() const;
    void Emote(NameHash trigger);
    void EmoteSwing() { Emote("melee"); }
    void EmoteHail() { Emote("hail"); }
    void EmoteRegroup() { Emote("regroup"); }
    void EmoteMove() { Emote("move"); }
    void EmoteHalt() { Emote("halt"); }

    // ActorSeats.cpp: in vehicles and turrets
    bool ControllingVehicle() const; // with his own weapons away
    bool CanEnterSeat() const;
    bool EnterVehicle(Vehicle& vehicle) override;
    bool EnterSeat(Ref<Seat> seat, bool kickOutOccupant = false) override;
    bool MayTakeSeat(const Seat& wanted, bool kickOutOccupant) const;
    void LeaveSeat(bool forcedByFallingOver) override;
    bool SwitchSeat(int targetSeat, bool swapIfOccupied);

    // ActorWater.cpp, ActorParachute.cpp, ActorLadder.cpp
    bool IsSwimming() const override;
    bool WasRecentlyInWater() const;
    bool CanDeployParachute();
    void DeployParachute();
    void CutParachutes();
    void GetOnLadder(Ladder& ladder);
    void GetOnLadderAtHeight(Ladder& ladder, float height);
    bool CanExitLadderAtBottom() const;
    bool CanExitLadderAtTop() const;
    void ExitLadder();

    // Parts of his body
    Ref<ActiveRaggy> ragdoll;
    Ref<Animator> animator;
    Ref<ActorIk> ik;
    Ref<Rigidbody> rigidbody, hipRigidbody, headRigidbody;
    Ref<MeshRenderer> skinnedRenderer, skinnedRendererRagdoll, parachuteRenderer;
    Ref<Transform> parachuteParent, originalParent, animatedParentObject;
    Ref<Animation> parachuteAnimation;
    Ref<AudioSource> audioSource;
    Ref<AudioClip> deadAudioClip;
    Ref<GameObject> Jiantou; // a mark above him
    Ref<class ActorInfo> ActorInfo;
    std::vector<Ref<Collider>> hitboxColliders, ragdollColliders;
    bool autoMoveActor = true; // moves his own body; the player's controller moves the player's
    bool Iskulou = false;      // has no ragdoll

    bool isFrozen = false, isRendered = false, distanceCull = false;
    float speedMultiplier = 1, zombieDamageMultiplier = 1;

    bool moving = false, makesProximityMovementNoise = false, muteFootsteps = false;

    float closestEnemyDistance = 9999, closestEnemyDistancePreShift = 9999;
    float visibilityDistanceModifier = 0; // metres added to the distance from which he is seen

    bool hasAmmoBox = false, hasMedipack = false, hasRepairTool = false, hasSmokeScreen = false;
    int ammoBoxSlot = 0, medipackSlot = 0, repairToolSlot = 0, smokeScreenSlot = 0;
    bool needsResupply = false, dropsAmmoOnKick = true, hasSpawnedAmmoReserve = false, hasWalkman = false;

    float ladderHeight = 0;
    bool immersedInWater = false, feetAreInWater = false, canDeployParachute = true;
    float waterHeight = 0;

    // His sides. Only they include each other's headers.
    const Side<ActorDamage> injury;
    const Side<ActorDeath> death;
    const Side<ActorEquipment> equipment;
    const Side<ActorFacing> facing;
    const Side<ActorFall> fall;
    const Side<ActorLadder> climbing;
    const Side<ActorLooks> looks;
    const Side<ActorMovement> movement;
    const Side<ActorObstacles> obstacles;
    const Side<ActorParachute> parachute;
    const Side<ActorSeats> seats;
    const Side<ActorWater> water;
    const Side<ActorWeapons> hands;

private:
    void UpdateOnFeet();
    void UpdatePose();
    void PublishData();

    ArmorRating cachedArmorRating = ArmorRating::SmallArms;
};
