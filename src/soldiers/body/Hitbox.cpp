/*
 * Turns a projectile's or a vehicle's contact with one collider into a DamageInfo and hands it to
 * the Hurtable it belongs to, whose answer is returned as the result. For projectiles the hitbox
 * scales the health damage only; balance damage and force pass unchanged. Vehicles ignore the
 * multiplier: their damage comes from speed, and their push from mass and relative velocity.
 */
#include "soldiers/body/Hitbox.h"

#include "engine/math/Maths.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"
#include "weapons/projectiles/Projectile.h"

#include <algorithm>

namespace
{
constexpr float RIGIDBODY_HIT_FORCE = 0.01f; // of a vehicle's momentum

/// Nobody flies off faster than what hits him, however heavy it is and however many of his limbs it meets.
Vector3 GetPush(const Rigidbody& vehicle, const Actor& soldier)
{
    // The push is relative velocity times the smaller of two masses. With a vehicle of mass 500
    // the factor is 5; at 5000 it would be 50, but a main body of mass 10 holds it to 10, which
    // gives that body just the vehicle's velocity.
    const ActiveRaggy& body = *soldier.ragdoll;
    const Vector3 velocity = body.IsRagdoll() ? body.Velocity() : soldier.Velocity();
    return (vehicle.GetVelocity() - velocity) *
           std::min(vehicle.mass * RIGIDBODY_HIT_FORCE, body.MainRigidbody().mass);
}
} // namespace

void Hitbox::Describe(Class<Hitbox>& type)
{
    type.Field("parent", &Hitbox::parent);
    type.Field("multiplier", &Hitbox::multiplier);
    type.Field("heightBasedMultiplier", &Hitbox::heightBasedMultiplier);
    type.Field("minMultiplier", &Hitbox::minMultiplier);
}

void Hitbox::Awake()
{
    if (!parent)
        parent = GetGameObject().FindInParents<Hurtable>();
}

/// Whatever goes wrong with his wounds, the shot ends here.
bool Hitbox::ProjectileHit(Projectile& projectile, const Vector3& position)
try
{
    const Vector3 direction = projectile.GetTransform().GetForward();
    return parent->Damage(projectile.source,
                          {.healthDamage = projectile.Damage() * GetMultiplier(position),
                           .balanceDamage = projectile.BalanceDamage(),
                           .isPiercing = projectile.configuration.piercing,
                           .point = position,
                           .direction = direction,
                           .impactForce = direction * projectile.configuration.impactForce});
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    return false;
}

float Hitbox::GetMultiplier(const Vector3& position) const
{
    if (!heightBasedMultiplier)
        return multiplier;
    // With the default 0.5 and 1, a hit at local x of -0.05 counts in full, one at 0.45 counts
    // 0.75 and one at 0.95 counts half.
    return Lerp(minMultiplier, multiplier, 0.95f - GetTransform().InverseTransformPoint(position).x);
}

bool Hitbox::VehicleHit(Vehicle& vehicle, const Vector3& position)
{
    const Vector3 velocity = vehicle.rigidbody->GetVelocity();
    const auto* const actor = dynamic_cast<const Actor*>(&*parent);
    const Ref<Fighter> driver = vehicle.Driver();
    // The shares multiply: a player hit by his own team's vehicle takes 0.5 * 0.3 = 0.15 of the
    // damage.
    float share = actor && !actor->aiControlled ? 0.5f : 1; // the player has had enough to do with dodging
    if (driver && driver->team == parent->team)
        share *= 0.3f; // comrades are pushed aside rather than run over
    // Health damage reaches its limit of 200 at a speed of 40, before the share is applied, so the
    // player loses 100 at most. A vehicle without a driver does its damage with no source. The
    // force needs a ragdoll to measure, so a parent that is no Actor gets none.
    return parent->Damage(driver, {.healthDamage = std::min(Length(velocity) * 5, 200.0f) * share,
                                   .balanceDamage = 200,
                                   .isSplashDamage = true,
                                   .point = position,
                                   .direction = Normalize(velocity),
                                   .impactForce = actor ? GetPush(*vehicle.rigidbody, *actor) : Vector3()});
}
