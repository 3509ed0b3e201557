#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector4.h"
#include "engine/physics/Listeners.h"
#include "engine/physics/Sightline.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "vehicles/VehicleEngine.h"
#include "weapons/ArmorRating.h"

class Actor;
class ActorController;
class Animator;
class CarWheel;
class Collider;
class Fighter;
class Particles;
class Rigidbody;
class Seat;
class SpawnPoint;
class Sprite;
class Squad;
class SquadOrderPoint;
class TargetSeekingMissile;
class VehicleSpawner;
enum class TargetType;

enum class AiType
{
    Capture,
    Roam,
    Transport
};
void Describe(Enum<AiType>& type);

enum class AiUseStrategy
{
    Default,
    OnlyFromFrontlineSpawn,
    FromAnySpawn
};
void Describe(Enum<AiUseStrategy>& type);

/// Whatever soldiers can sit in, a mounted gun included. Its kinds say what they are, and how they move; all
/// else is the same for everybody. Each .cpp named here holds one side of it.
class Vehicle : public Behaviour, public CollisionListener
{
public:
    Vehicle();
    static void Describe(Class<Vehicle>& type);

    // What a kind says about itself
    virtual bool IsWatercraft() const { return false; }
    virtual bool IsAmphibious() const { return false; }
    virtual bool IsAircraft() const { return false; }
    virtual bool IsInWater() const;
    virtual bool CanTurnTowards(const Vector3& /*way*/) const { return true; } // without backing
    virtual bool ShouldBeAvoided() const { return IsStill(); }                 // by drivers
    virtual Vector3 Velocity() const { return cachedVelocity; }
    virtual Vector3 AngularVelocity() const; // radians per second

    // What a kind adds to. It moves in FixedUpdate, and calls the base first.
    void Awake() override;
    void Start() override;
    void Update() override;
    void FixedUpdate() override;
    void OnDestroy() override;
    virtual void StartBurning(Ref<Actor> damageSource);
    virtual void StopBurning();
    virtual void Die(Ref<Actor> killer);
    virtual void Explode();
    virtual void PlayImpactSound(const Vector3& position);

    // VehicleSeats.cpp: who sits in it, and whose it is
    bool HasDriver() const;
    Ref<Actor> Driver() const;
    ActorController& GetDriverController() const; // who decides for him
    bool IsEmpty() const { return !AnySeatsTaken(); }
    bool IsFull() const { return EmptySeats() == 0; }
    bool AllSeatsTaken() const { return IsFull(); }
    bool AnySeatsTaken() const;
    int EmptySeats() const;
    bool AllSeatsReserved() const { return reservedSeats >= static_cast<int>(seats.size()); }
    bool SeatsActor(const Ref<Actor>& actor) const;
    Ref<Seat> GetEmptySeat(bool allowDriverSeat) const;
    void OccupantEntered(Seat& seat);
    void OccupantLeft(Seat& seat, const Fighter& leaver);
    bool IsHeldByEnemyOf(int team) const { return ownerTeam >= 0 && ownerTeam != team; }
    bool IsFlooded() const; // so that nobody can stay in it
    bool IsUnclaimed() const { return !claimedBySquad && !playerIsInside; }
    bool AiShouldEnter() const { return !stuck && !IsFull() && takingFireAction.TrueDone(); }
    void ReserveSeat() { ++reservedSeats; }
    void DropSeatReservation() { --reservedSeats; }
    void SquadClaim(const Ref<Squad>& squad);
    void CommandeerBySquad(Squad& squad);
    void DropSquadClaim();
    void KickOutSquad();

    // VehicleDamage.cpp: from a hit to a wreck
    void Damage(Ref<Actor> source, float amount);
    bool Repair(float amount);
    float GetHealthRatio() const { return health / maxHealth; }
    bool IsDamagedByRating(ArmorRating rating) const { return rating >= armorDamagedBy; }
    float GetDamageMultiplier(ArmorRating rating) const;
    void HeavyDamage();
    void Resurrect();
    void AutoDamage(); // what an empty vehicle suffers
    void Cleanup();

    // VehicleCollisions.cpp: whom and what it runs into
    void OnCollision(const Collision& collision) override;
    std::vector<Ref<Collider>> BlockTest(float extrapolationTime,
                                         LayerMask mask) const; // what it will run into
    bool HasBlockSensor() const { return static_cast<bool>(blockSensor); }
    float GetAvoidanceCoarseRadius() const { return Length(avoidanceSize); }
    void ResetToSafePosition();

    // VehicleMissiles.cpp: what is fired at it from afar
    Transform& GetLockPoint() const; // at which others aim
    void AddTrackingMissile(const Ref<TargetSeekingMissile>& missile);
    void DropTrackingMissile(const Ref<TargetSeekingMissile>& missile);
    const std::vector<Ref<TargetSeekingMissile>>& GetTrackingMissiles() const { return trackingMissiles; }
    bool IsBeingTrackedByMissile() const { return !trackingMissiles.empty(); }
    void MarkAsBeingLocked() { isBeingLockedAction.Start(); }
    bool IsBeingLocked() const { return !isBeingLockedAction.TrueDone(); }
    void PopCountermeasures();
    bool CountermeasuresAreReady() const { return countermeasuresCooldownAction.TrueDone(); }
    bool CountermeasuresAreActive() const;

    // Vehicle.cpp
    bool IsLandcraft() const { return !isTurret && !IsAircraft() && !IsWatercraft(); }
    Vector3 LocalVelocity() const { return cachedLocalVelocity; }
    Vector3 LocalAngularVelocity() const
    {
        return GetTransform().InverseTransformDirection(AngularVelocity());
    }
    Vector3 GetAcceleration() const { return acceleration; }
    bool IsStill() const;
    void Highlight(float time) { highlightAction.StartLifetime(time); }
    bool IsHighlighted() const { return !highlightAction.TrueDone(); }
    void MarkTakingFire() { takingFireAction.Start(); }

    // From its template: what it is
    std::string name = "VEHICLE";
    std::vector<Ref<Seat>> seats; // the driver's first
    TargetType targetType;        // as others see it
    bool isTurret = false, isLocked = false, canCapturePoints = true;
    bool allowPlayerSeatChange = true, allowPlayerSeatSwap = true, canFireAtOwnVehicle = false;
    Ref<Sprite> blip;       // on the map; none: as its kind suggests
    float blipScale = 0.5f; // half as large as its picture
    Ref<Animator> animator; // hears of its speed and its driver's wishes

    // What harms it
    ArmorRating armorDamagedBy = ArmorRating::HeavyArms; // nothing weaker does
    float smallArmsMultiplier = 0.05f, heavyArmsMultiplier = 1;
    float maxHealth = 1000, burnTime = 0;                            // seconds between the last hit and death
    bool crashSkipsBurn = false;                                     // while burning, a crash is the end
    float crashDamageSpeedThrehshold = 2, crashDamageMultiplier = 1; // metres per second; for each beyond
    bool canBeRepairedAfterDeath = false;
    Vector3 ramSize{1, 1, 1}, ramOffset; // half the box that runs soldiers over
    std::vector<Ref<GameObject>> disableOnDeath, activateOnDeath;

    // How bots see and use it
    AiType aiType = AiType::Capture;
    AiUseStrategy aiUseStrategy = AiUseStrategy::Default;
    bool aiUseToDefendPoint = true;
    float topSpeed = 15;      // metres per second, as they drive it
    bool tankTurning = false; // on the spot
    int minCrewCount = 0;
    float roamCompleteDistance = 0, pathingRadius = 0;
    Vector2 avoidanceSize{1, 1};
    Ref<Transform> blockSensor; // a box at its nose
    float spotChanceMultiplier = 3, targetSize = 0;
    Ref<Transform> targetLockPoint; // none: itself

    // What is seen and heard of it
    using Engine = VehicleEngine;
    Engine engine;
    Ref<Particles> smokeParticles, fireParticles, deathParticles;
    Ref<AudioSource> interiorAudioSource, fireAlarmSound, deathSound, impactAudio, heavyDamageAudio;
    Ref<GameObject> m_Jiantou; // shows whose it is: its first child for team 1, its second for team 0

    // What it does against missiles
    bool hasCountermeasures = false, directJavelinPath = false;
    float countermeasuresActiveTime = 3, countermeasuresCooldown = 20; // seconds
    Ref<Particles> countermeasureParticles;
    Ref<GameObject> countermeasureSpawnPrefab; // thrown out
    Ref<AudioSource> countermeasureAudio;

    // Its state
    float health = 0;
    bool dead = false, burning = false, isInvulnerable = false, isHuge = false;
    int ownerTeam = -1; // of whoever entered last; -1 when empty
    bool playerIsInside = false, claimedBySquad = false, stuck = false;
    bool canBeTakenOverByPlayerSquad = true, applyAutoDamage = true;
    int reservedSeats = 0;
    Ref<Squad> claimingSquad;
    Ref<SquadOrderPoint> squadOrderPoint;
    Ref<SpawnPoint> closestSpawnPoint;
    Ref<VehicleSpawner> spawner;
    Ref<Rigidbody> rigidbody;
    Ref<Actor> burningDamageSource, lastDamageSource;
    float playerDistance = 0; // to his camera; the registry measures it
    bool canSeePlayer = false;
    Sightline lineToPlayer;
    Vector4 driverInput;               // what the driver wants; its kind writes it
    std::vector<Ref<CarWheel>> wheels; // they add themselves

protected:
    virtual void OnDriverEntered();
    virtual void DriverExited();
    virtual void OnPlayerEntered();
    virtual void OnPlayerExited();

    Vector3 cachedVelocity, cachedLocalVelocity, cachedSpin, acceleration; // of the last step

private:
    void StartAutoDamage();
    void TakeOverCrew(Squad& players);
    void UpdateTeamColor();
    void PlayEngine();
    void Quench();
    void TellAnimator();
    void UpdateCountermeasures();
    void ThrowOut(const Seat& seat, const Ref<Actor>& killer) const;
    void Release(GameObject& piece);
    void SlideAlongWalls() const;
    void Ram();
    bool BreaksThrough(const Collider& obstacle, float speed);
    bool PositionIsNan() const;

    std::vector<Ref<TargetSeekingMissile>> trackingMissiles;
    int stopBurningRepairs = 0;
    bool reportedFirstDriver = false, notifyAnimatorVelocity = false, notifyAnimatorInput = false;
    float interiorAudioSourceBaseVolume = 1, impactAudioBasePitch = 1;
    Vector3 safeResetPosition;
    TimedAction cannotRamAction{0.5f}, splintersAction{0.3f}, takingFireAction{20}, highlightAction{4};
    TimedAction lastDamageSourceAppliesAction{5}, isBeingLockedAction{2}, countermeasuresActiveAction{3},
        countermeasuresCooldownAction{20};
    TimedAction canStopSmokeInWater{1};
};
