#pragma once

#include "engine/math/Curve.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "weapons/ArmorRating.h"

class Actor;
class Destructible;
class Hurtable;
class TrailRenderer;
class Weapon;

struct ProjectileConfiguration
{
    static void Describe(Class<ProjectileConfiguration>& type);

    float speed = 300;       // metres per second
    float impactForce = 200; // newton seconds
    float lifetime = 2;      // seconds
    float damage = 70, balanceDamage = 60;
    float impactDecalSize = 0.2f; // metres
    bool passThroughPenetrateLayer = true, piercing = false;
    bool makesFlybySound = false;
    float flybyPitch = 1;
    float dropoffEnd = 300; // metres at which the next curve is asked for 1
    Curve damageDropOff{{{0, 1}}};
    float gravityMultiplier = 1;
    bool inheritVelocity = false; // the shooter's
};

/// A shot under way. ProjectilePoolManager hands it out and takes it back.
class Projectile : public Behaviour
{
public:
    enum class HitType
    {
        None, // flies on as if nothing were there
        Stop, // may leave a mark
        StopNoDecal,
        Stutter // flies on behind what it has hit
    };

    static void Describe(Class<Projectile>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    ArmorRating GetArmorDamage(); // of templates too, which never wake
    void ResetFields();
    virtual void StartTravelling();
    virtual void OnReturnedToPool() {}
    virtual void Cleanup(bool hitSomething);

    virtual float Damage() const { return configuration.damage * DamageDropOff(); }
    virtual float BalanceDamage() const { return configuration.balanceDamage * DamageDropOff(); }
    float DamageDropOff() const;
    bool IsTravellingTowardsPlayer() const { return travellingTowardsPlayer; }

    ProjectileConfiguration configuration;
    bool autoAssignArmorDamage = true;
    ArmorRating armorDamage = ArmorRating::SmallArms; // what it can harm
    bool ballistSimulation = true;                    // false: hits at once, wherever it points

    Ref<Actor> source;
    Ref<Weapon> sourceWeapon;
    Vector3 velocity;
    float travelDistance = 0;                        // metres
    bool performInfantryInitialMuzzleTravel = false; // begins between the soldier and his muzzle
    float initialMuzzleTravelDistance = 0;
    std::uint64_t prefabInstanceId = 0; // 0: doesn't come from a pool

protected:
    virtual void AssignArmorDamage() { armorDamage = ArmorRating::SmallArms; }
    bool LeaveMuzzle(); // whether it gets out
    virtual void UpdatePosition();
    virtual bool Travel(const Vector3& delta); // whether it flies on
    virtual HitType Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator);
    virtual bool DealDamageOnHit() const { return true; }
    std::optional<RaycastHit> FindWallBeforeHand(float radius) const; // that lets it go: it reached through
    void ReportHit() const;                                           // to whoever fired
    Vector3 GetSourceVelocity() const;                                // zero without one

    LayerMask hitMask;
    bool firedByAI = false, firedByPlayer = false;
    double expireTime = 0; // game time

private:
    friend class RemoteDetonatedProjectile;

    static constexpr float AI_IGNORE_GEOMETRY_DISTANCE = 1.5f, MIN_AI_FRIENDLY_FIRE_DISTANCE = 100; // metres
    static constexpr float PASS_PLAYER_MAX_SOUND_DISTANCE = 15;
    static constexpr float VEHICLE_IMPACT_FORCE_THRESHOLD = 300,
                           MANNED_VEHICLE_IMPACT_FORCE_MULTIPLIER = 0.2f;

    enum class DestructibleResult
    {
        Stutter,
        HitIndicator,
        Default
    };

    void HitAtOnce();
    HitType Meet(const Ray& ray, float length);
    void ListenForFlyby(const Vector3& from);
    void SoundFlyby(const Vector3& place, float pitch) const;
    std::optional<RaycastHit> ProjectileRaycast(const Ray& ray, float distance, LayerMask mask) const;
    bool Passes(const Collider& collider) const;
    bool Spares(Hurtable& body) const;
    bool IsOwnVehicle(const Collider& collider) const;
    HitType Resolve(const Ray& ray, RaycastHit& hit, bool& showHitIndicator);
    bool HitVehicle(const RaycastHit& hit, bool& showHitIndicator, float& push);
    DestructibleResult OnHitDestructible(Destructible& destructible);

    Ref<TrailRenderer> trailRenderer;
    bool travellingTowardsPlayer = false;
};
