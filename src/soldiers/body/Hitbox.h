#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class Hurtable;
class Projectile;
class Vehicle;

/// Passes on what hits its collider to the body it belongs to.
class Hitbox : public Component
{
public:
    static void Describe(Class<Hitbox>& type);

    void Awake() override;

    /// Whether they did any harm.
    bool ProjectileHit(Projectile& projectile, const Vector3& position);
    bool VehicleHit(Vehicle& vehicle, const Vector3& position);

    Ref<Hurtable> parent;               // by itself the nearest above
    float multiplier = 1;               // of the damage to his health
    bool heightBasedMultiplier = false; // less along its x axis
    float minMultiplier = 0.5f;

private:
    float GetMultiplier(const Vector3& position) const;
};
