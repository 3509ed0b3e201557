#pragma once

#include "vehicles/Vehicle.h"

class Joint;
class OwnerIndicator;
class UvOffset;
class WheelCollider;

/// A tracked vehicle: two rows of wheels, steered by driving them differently.
class Tank : public Vehicle
{
public:
    static void Describe(Class<Tank>& type);

    void Awake() override;
    void Update() override;
    void FixedUpdate() override;
    void Die(Ref<Actor> killer) override;
    void Explode() override;

    float maxTorque = 7000;   // newton metres on each wheel
    float driveStiffness = 3; // times the grip while driving
    float extraStability = 1; // metres that the centre of mass is lowered
    float trackUvSpeedMultiplier = 1;

protected:
    void OnDriverEntered() override;
    void DriverExited() override;

private:
    using Wheels = std::vector<Ref<WheelCollider>>;

    static void Drive(const Wheels& side, float motor, float brake, float stiffness);
    void MoveTrack(const Ref<Transform>& track, const Wheels& side, const Ref<UvOffset>& texture) const;
    Routine BlowOffTower();

    Wheels wheelCollidersLeft, wheelCollidersRight;
    Ref<Transform> tracksLeft, tracksRight;
    Ref<UvOffset> trackOffsetLeft, trackOffsetRight;
    std::vector<Ref<Transform>> autoDestroyOnKill;
    Ref<Joint> towerJoint;
    Ref<Rigidbody> towerRigidbody;
    Ref<OwnerIndicator> ownerIndicator;
};
