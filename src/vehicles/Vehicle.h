#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector4.h"
#include "engine/physics/Listeners.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "vehicles/VehicleEngine.h"
#include "weapons/ArmorRating.h"

class Actor;
class Animator;
class CarWheel;
class Collider;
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

/// Whatever soldiers can sit in, a mounted gun included.
class Vehicle : public Behaviour, public CollisionListener
{
public:
    Vehicle();
    static void Describe(Class<Vehicle>& type);
    static constexpr int LAYER = 12;

    void Awake() override;
    void Start() override;
    void Update() override;
    void FixedUpdate() override;
    void OnDestroy() override;

    // VehicleSeats.cpp: who sits in it, and whose it is
    bool HasDriver() const;
    Ref<Actor> Driver() const;
    bool IsEmpty() const { return !AnySeatsTaken(); }
    bool IsFull() const { return EmptySeats() == 0; }
    bool AllSeatsTaken() const { return IsFull(); }
    bool AnySeatsTaken() const;
    int EmptySeats() const;
    bool AllSeatsReserved() const { return reservedSeats >= static_cast<int>(seats.size()); }
    bool SeatsActor(const Actor& actor) const;
    Ref<Seat> GetEmptySeat(bool allowDriverSeat) const;
    void OccupantEntered(Seat& seat);
    void OccupantLeft(Seat& seat, Actor& leaver);
    bool IsHeldByEnemyOf(int team) const { return ownerTeam >= 0 && ownerTeam != team; }
    bool IsUnclaimed() const { return !claimedBySquad && !claimedByPlayer; }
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
    virtual void StartBurning(Ref<Actor> damageSource);
    virtual void Die(Ref<Actor> killer);
    virtual void Ressurect();
    virtual void Explode();
    virtual void HeavyDamage();
    void StopBurning();
    void AutoDamage(); // what an empty vehicle suffers
    void Cleanup();

    // VehicleCollisions.cpp: whom and what it runs into
    void OnCollision(const Collision& collision) override;
    virtual void PlayImpactSound(const Vector3& position);
    void ResetToSafePosition();

    // Vehicle.cpp
    virtual Vector3 Velocity() const { return cachedVelocity; }
    Vector3 LocalVelocity() const { return cachedLocalVelocity; }
    Vector3 LocalAngularVelocity() const;
    Vector3 GetAcceleration() const { return acceleration; }
    virtual bool IsWatercraft() const { return false; }
    virtual bool IsAmphibious() const { return false; }
    virtual bool IsAircraft() const { return false; }
    virtual bool IsInWater() const;
    virtual bool CanTurnTowards(const Vector3& /*way*/) const { return true; } // without backing
    bool IsLandcraft() const { return !isTurret && !IsAircraft() && !IsWatercraft(); }
    float GetAvoidanceCoarseRadius() const { return Length(avoidanceSize); }
    bool HasBlockSensor() const { return static_cast<bool>(blockSensor); }
    std::vector<Ref<Collider>> BlockTest(float extrapolationTime, int mask) const; // what it will run into
    bool IsStill() const;
    void Highlight(float time) { highlightAction.StartLifetime(time); }
    bool IsHighlighted() const { return !highlightAction.TrueDone(); }
    void MarkTakingFire() { takingFireAction.Start(); }

    void AddTrackingMissile(const Ref<TargetSeekingMissile>& missile);
    void DropTrackingMissile(const Ref<TargetSeekingMissile>& missile);
    bool IsBeingTrackedByMissile() const { return !trackingMissiles.empty(); }
    void PopCountermeasures();
    void MarkAsBeingLocked() { isBeingLockedAction.Start(); }
    bool IsBeingLocked() const { return !isBeingLockedAction.TrueDone(); }
    bool CountermeasuresAreActive() const
    {
        return hasCountermeasures && !countermeasuresActiveAction.TrueDone();
    }

    std::string name = "VEHICLE";
    std::vector<Ref<Seat>> seats; // the driver's first
    TargetType targetType;
    ArmorRating armorDamagedBy = ArmorRating::HeavyArms; // nothing weaker harms it
    float smallArmsMultiplier = 0.05f, heavyArmsMultiplier = 1;
    float maxHealth = 1000, burnTime = 0;                            // seconds between the last hit and death
    bool crashSkipsBurn = false;                                     // while burning, a crash is the end
    float crashDamageSpeedThrehshold = 2, crashDamageMultiplier = 1; // metres per second; for each beyond
    Vector3 ramSize{1, 1, 1}, ramOffset;                             // half the box that runs soldiers over
    bool isTurret = false, canBeRepairedAfterDeath = false, canCapturePoints = true, isLocked = false;
    bool canFireAtOwnVehicle = false, directJavelinPath = false, hasCountermeasures = false;
    bool allowPlayerSeatChange = true, allowPlayerSeatSwap = true;
    float spotChanceMultiplier = 3, targetSize = 0;
    Ref<Transform> targetLockPoint; // what others aim at; none: itself
    AiType aiType = AiType::Capture;
    AiUseStrategy aiUseStrategy = AiUseStrategy::Default;
    bool aiUseToDefendPoint = true;
    float topSpeed = 15;        // metres per second, as bots drive it
    bool tankTurning = false;   // on the spot
    Ref<Transform> blockSensor; // a box at its nose
    int minCrewCount = 0;
    float roamCompleteDistance = 0, pathingRadius = 0;
    Vector2 avoidanceSize{1, 1};

    using Engine = VehicleEngine;
    Engine engine;
    Ref<Particles> smokeParticles, fireParticles, deathParticles;
    Ref<AudioSource> interiorAudioSource, fireAlarmSound, deathSound, impactAudio, heavyDamageAudio;
    std::vector<Ref<GameObject>> disableOnDeath, activateOnDeath;
    Ref<GameObject> m_Jiantou; // shows whose it is: its first child for team 1, its second for team 0
    Ref<Sprite> blip;          // on the map; none: as its kind suggests
    Ref<Animator> animator;    // hears of its speed and its driver's wishes

    float countermeasuresActiveTime = 3, countermeasuresCooldown = 20; // seconds
    Ref<Particles> countermeasureParticles;
    Ref<AudioSource> countermeasureAudio;

    float health = 0;
    bool dead = false, burning = false, isInvulnerable = false, isHuge = false;
    int ownerTeam = -1; // of whoever entered last; -1 when empty
    bool playerIsInside = false, claimedByPlayer = false, claimedBySquad = false, stuck = false;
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
    Vector4 driverInput;
    std::vector<Ref<CarWheel>> wheels; // they add themselves

protected:
    virtual void OnDriverEntered();
    virtual void DriverExited();
    virtual void OnPlayerEntered();
    virtual void OnPlayerExited();

    Vector3 cachedVelocity, cachedLocalVelocity, acceleration;

private:
    void StartAutoDamage();
    void TakeOverCrew(Squad& players);
    void UpdateTeamColor();
    void PlayEngine();
    void Release(GameObject& piece);
    void Ram();
    bool PositionIsNan() const;

    std::vector<Ref<TargetSeekingMissile>> trackingMissiles;
    int stopBurningRepairs = 0;
    bool reportedFirstDriver = false;
    float interiorAudioSourceBaseVolume = 1, impactAudioBasePitch = 1;
    Vector3 safeResetPosition;
    TimedAction cannotRamAction{0.5f};
    TimedAction takingFireAction{20}, isBeingLockedAction{2}, lastDamageSourceAppliesAction{5};
    TimedAction highlightAction{4}, countermeasuresActiveAction{3};
};
