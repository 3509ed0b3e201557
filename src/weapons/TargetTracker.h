#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumType.h"

class TargetSeekingMissile;
class Vehicle;
class Weapon;

enum class LockType
{
    Vehicle,
    Point,
    VehicleOrPoint
};
void Describe(Enum<LockType>& type);

/// Looks along the aim of a guided weapon for a vehicle to lock on to, and for the point on which it rests.
class TargetTracker : public Behaviour
{
public:
    static void Describe(Class<TargetTracker>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;

    void OnEquip() { useDefaultForwardUserLook = true; }
    bool CanFire() const;
    bool HasVehicleTarget() const { return static_cast<bool>(vehicleTarget); }
    bool TargetIsLocked() const { return vehicleTarget && lockTargetAction.TrueDone(); }
    bool HasPointTarget() const { return lockType != LockType::Vehicle; }
    bool PointTargetIsAvailable() const { return HasPointTarget() && pointTargetIsInDotRange; }
    bool CanSeeCurrentTarget() const;
    bool CanSeeVehicle(const Vehicle& vehicle) const;
    void Guide(TargetSeekingMissile& missile); // a new one, before it starts

    float fieldOfView = 20;  // degrees, across the whole cone
    float scanFrequency = 5; // a second
    float lockTime = 2;      // seconds in view
    bool requireAim = false, requireLockToFire = false, onlyLockWhenWeaponIsEquipped = true;
    bool useMountedWeaponUserLook = false, lockOntoEmptyVehicles = false;
    float maxPointTargetAngle = 20; // degrees, across the whole cone
    Ref<Transform> trackingPositionIndicator, pointTargetPositionIndicator;
    Ref<GameObject> activateWhenLocking, activateWhenLocked, activateWhenPointTargetInRange,
        activateWhenPointTargetOutOfRange;
    bool updatePositionIndicatorEveryFrame = true;
    LockType lockType = LockType::Vehicle;

    Ref<Vehicle> vehicleTarget;
    Ref<Weapon> weapon;
    Vector3 pointTarget, pointTargetLos; // the latter as seen from here

private:
    bool TrackerIsEnabled() const;
    bool VehicleTrackerIsEnabled() const;
    void Scan();
    void UpdatePointTargetLOS();
    void UpdateTrackingPositionIndicator();
    Ref<Vehicle> FindNewTarget() const;
    std::vector<Ref<Vehicle>> GetSortedTargets() const;

    float dotFov = 0, maxPointTargetDot = 0, botDotFov = 0; // cosines of half the cones
    Vector3 trackerOrigin, trackerDirection{0, 0, 1};
    bool pointTargetIsInDotRange = false, useDefaultForwardUserLook = true, wasAiming = false;
    TimedAction scanAction{0.2f}, lockTargetAction{2}, tapAimingAction{0.3f};
};
