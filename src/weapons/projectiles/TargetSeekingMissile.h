/*
 * Declares a guided rocket that is aimed from outside and then flies by itself. ClearTrackers,
 * SetTrackerTarget and SetPointTargetProvider settle the target before StartTravelling, and Update
 * drives the private steering steps. Describe registers the public fields as settings;
 * configuration.damage is overwritten in flight from damage or divingDamage.
 */
#pragma once

#include "core/TimedAction.h"
#include "weapons/TargetTracker.h"
#include "weapons/projectiles/ExplodingProjectile.h"

/// Leaves the tube, climbs, and dives on its target.
class TargetSeekingMissile : public Rocket
{
public:
    static void Describe(Class<TargetSeekingMissile>& type);

    void StartTravelling() override;
    void Update() override;
    void OnDisable() override;
    void OnReturnedToPool() override { DropTracking(); }
    bool Explode(const Vector3& position, const Vector3& up) override;

    void ClearTrackers();
    void SetTrackerTarget(const Ref<Vehicle>& vehicle);
    void SetPointTargetProvider(TargetTracker& tracker) { pointTargetProvider = tracker; }
    bool IsTrackingPoint() const { return static_cast<bool>(pointTargetProvider); }
    void DropTracking();

    float ejectSpeed = 10;          // metres per second, until the thruster starts
    float thrusterStartTime = 0.5f; // seconds
    bool alwaysTakeDirectPath = false;
    float damage = 800, divingDamage = 1500;
    float correctionAcceleration = 200; // metres per second squared
    float maxDrift = 0.5f, driftSpeed = 1;

protected:
    HitType Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator) override;

private:
    void PrepareFlight();
    void StartThrust();
    void Steer(const Vector3& target);
    Vector3 Cruise(const Vector3& aim);
    Vector3 Dive(const Vector3& aim);
    bool HasTargetPoint(Vector3& point) const;

    // The first duration is replaced by thrusterStartTime at each launch; the other two are
    // started with their own.
    TimedAction thrustStartAction{0.5f}, cannotMissDiveAction{1}, inaccurateDiveAction{3};
    // PrepareFlight resets all of these but isTrackingTarget, which is set before launch and must
    // survive it.
    bool diving = false, thrustEnabled = false, missing = false, isTrackingTarget = false,
         phaseThroughCollisionsAtStart = false;
    Vector3 noTargetVelocity;
    float driftPhase = 0, targetAltitude = 0;
    Ref<Vehicle> currentTarget;
    Ref<TargetTracker> pointTargetProvider;
};
