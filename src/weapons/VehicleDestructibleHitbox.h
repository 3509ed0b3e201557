#pragma once

#include "weapons/Destructible.h"

class Vehicle;

/// A part of a vehicle that can break off, and whose damage the vehicle may share.
class VehicleDestructibleHitbox : public Destructible
{
public:
    static void Describe(Class<VehicleDestructibleHitbox>& type);

    void Awake() override;
    void Damage(Ref<Actor> source, float amount) override;
    void DamageAlone(Ref<Actor> source, float amount); // with what doesn't get through the vehicle's armour

    bool canBeDestroyed = false, propagateDamage = true;
    Ref<Vehicle> vehicle;

protected:
    void SetupActivatedRigidbody(Rigidbody& rigidbody) override;
};
