/*
 * Sends damage to a part on to its vehicle as well as to the part itself. DamageAlone leaves the
 * vehicle out.
 */
#include "weapons/VehicleDestructibleHitbox.h"

#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

void VehicleDestructibleHitbox::Describe(Class<VehicleDestructibleHitbox>& type)
{
    type.Field("canBeDestroyed", &VehicleDestructibleHitbox::canBeDestroyed);
    type.Field("propagateDamage", &VehicleDestructibleHitbox::propagateDamage);
}

void VehicleDestructibleHitbox::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
}

void VehicleDestructibleHitbox::Damage(Ref<Actor> source, float amount)
{
    // Doesn't depend on canBeDestroyed: an unbreakable part still passes damage on.
    if (propagateDamage && vehicle)
        vehicle->Damage(source, amount);
    DamageAlone(source, amount);
}

void VehicleDestructibleHitbox::DamageAlone(Ref<Actor> source, float amount)
{
    if (canBeDestroyed)
        Destructible::Damage(source, amount);
}

void VehicleDestructibleHitbox::SetupActivatedRigidbody(Rigidbody& rigidbody)
{
    // The loose part starts with the vehicle's velocity, so it doesn't stop dead in the air when
    // it breaks off at speed.
    if (vehicle && vehicle->rigidbody)
        rigidbody.SetVelocity(vehicle->rigidbody->GetVelocity());
    Destructible::SetupActivatedRigidbody(rigidbody);
}
