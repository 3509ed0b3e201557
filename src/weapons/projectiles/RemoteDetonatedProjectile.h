#pragma once

#include "core/TimedAction.h"
#include "weapons/projectiles/ExplodingProjectile.h"

class Vehicle;

/// A charge that sticks where it lands and waits for the word.
class RemoteDetonatedProjectile : public ExplodingProjectile
{
public:
    static void Describe(Class<RemoteDetonatedProjectile>& type);

    void StartTravelling() override;
    void Detonate();
    bool Explode(const Vector3&, const Vector3&) override { return false; } // not by itself
    float Damage() const override { return configuration.damage; }
    float BalanceDamage() const override { return configuration.balanceDamage; }

    Vector3 stickRotationOffset; // degrees
    bool isDetonated = false;
    Ref<Vehicle> attachedVehicle;
    Ref<Destructible> attachedDestructible;

protected:
    HitType Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator) override;
    bool DealDamageOnHit() const override { return false; }
    bool OnWaterSurfaceDetonation(const Vector3& enterPosition) override;

private:
    void Stick(const RaycastHit& hit);
};

/// Sets off the charge beside it after a while.
class TimedDetonation : public Behaviour
{
public:
    static void Describe(Class<TimedDetonation>& type);

    void Start() override;
    void Update() override;
    void OnDisable() override;

    Ref<RemoteDetonatedProjectile> target;
    float delay = 30; // seconds

private:
    TimedAction timerAction{30};
};
