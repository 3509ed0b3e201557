/*
 * Decides what a projectile strikes and what the strike does. ProjectileRaycast picks the nearest
 * collider that Passes doesn't let through. Hit wraps Resolve, which works through destructible,
 * soldier and vehicle in that order, then pushes the body, plays sounds and answers with a
 * HitType. Stutter is returned without Cleanup, while both Stop results come after it.
 * DealDamageOnHit gates the direct damage, so a subclass that hurts nobody on impact can still use
 * the whole path.
 */
#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "level/SurfaceAudio.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/Vehicle.h"
#include "weapons/VehicleDestructibleHitbox.h"
#include "weapons/projectiles/Projectile.h"

#include <array>

namespace
{
std::array<RaycastHit, 1024> RAYCAST_RESULTS; // every shot is done with it before the next one asks

bool IsOnVehicleLayer(const Collider& collider)
{
    return collider.GetLayer() == Layer::Vehicle;
}
} // namespace

/// Whoever is spared doesn't shield what is behind him either.
bool Projectile::Passes(const Collider& collider) const
{
    // A collider on a soldier layer is settled here alone: without a Hitbox, or with one that has
    // no parent, it stops the shot.
    if (Layers::soldiers.Has(collider.GetLayer()))
    {
        const Ref<Hitbox> hitbox = collider.FindComponent<Hitbox>();
        return hitbox && hitbox->parent && Spares(*hitbox->parent);
    }
    return IsOwnVehicle(collider);
}

/// The shooter never hits himself, nor those who ride with him; bots don't hit comrades nearby.
bool Projectile::Spares(Hurtable& body) const
{
    auto* const soldier = dynamic_cast<Actor*>(&body);
    if (!firedByPlayer && soldier && soldier->HeroArmorIgnoresDamage())
        return true;
    // Without a shooter there is no team, seat or vehicle to compare, so nobody further is spared.
    if (!source)
        return false;
    // Holds for any Hurtable of the team, not just for soldiers, and ends once the shot has flown
    // the minimum distance.
    if (firedByAI && body.team == source->team && travelDistance < MIN_AI_FRIENDLY_FIRE_DISTANCE)
        return true;
    const bool rides = source->seat && source->seat->vehicle;
    return soldier && (soldier == &*source || (rides && source->seat->vehicle->SeatsActor(*soldier)));
}

/// As a rule nobody hits the vehicle he sits in.
bool Projectile::IsOwnVehicle(const Collider& collider) const
{
    if (!source || !source->seat || !IsOnVehicleLayer(collider))
        return false;
    const Ref<Vehicle> vehicle = collider.GetGameObject().FindInParents<Vehicle>();
    return vehicle && !vehicle->canFireAtOwnVehicle && source->seat->vehicle == vehicle;
}

// The hit is returned as a copy, so it stays valid when the next raycast overwrites the shared
// buffer.
std::optional<RaycastHit> Projectile::ProjectileRaycast(const Ray& ray, float distance, LayerMask mask) const
{
    const int count = Physics::RaycastAll(ray, RAYCAST_RESULTS, distance, mask);
    const RaycastHit* nearest = nullptr;
    for (int i = 0; i < count; ++i)
    {
        const RaycastHit& hit = RAYCAST_RESULTS[i];
        // Passes comes last because it looks up components, and only a hit nearer than the best so
        // far needs it. With hits at 12, 5 and 8 metres, the one at 5 being spared, 12 is taken, 5
        // is refused and 8 wins.
        if (hit.collider && (!nearest || hit.distance < nearest->distance) && !Passes(*hit.collider))
            nearest = &hit;
    }
    return nearest ? std::optional(*nearest) : std::nullopt;
}

// An exception on the way ends the projectile instead of reaching the caller; showHitIndicator
// keeps whatever Resolve had written by then.
Projectile::HitType Projectile::Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
try
{
    showHitIndicator = false;
    return Resolve(ray, hit, showHitIndicator);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, GetGameObject().GetPath() + ": " + error.what());
    Cleanup(true);
    return HitType::StopNoDecal;
}

Projectile::HitType Projectile::Resolve(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
{
    const bool isAtMuzzle = travelDistance + hit.distance < AI_IGNORE_GEOMETRY_DISTANCE;
    // Leaves before any damage, push or sound.
    if (configuration.piercing && hit.collider->GetGameObject().tag == "Piercable")
        return HitType::Stutter;
    const Ref<Destructible> destructible = hit.collider->FindComponent<Destructible>();
    if (destructible && DealDamageOnHit())
    {
        // A shattered destructible ends the matter here: neither push nor sound follows, and the
        // shot isn't cleaned up.
        const DestructibleResult result = OnHitDestructible(*destructible);
        if (result == DestructibleResult::Stutter)
            return HitType::Stutter;
        showHitIndicator = result == DestructibleResult::HitIndicator;
    }
    const Ref<Rigidbody> body = hit.collider->GetRigidbody();
    const bool isClean = !destructible && !body;

    if (Layers::soldiers.Has(hit.collider->GetLayer()) && DealDamageOnHit())
        if (const Ref<Hitbox> hitbox = hit.collider->FindComponent<Hitbox>()) // or else it is only a figure
            showHitIndicator = hitbox->ProjectileHit(*this, hit.point);
    float push = configuration.impactForce;
    // A vehicle part belongs to the destructible step above, so HitVehicle is skipped for it and
    // the push keeps its full impactForce.
    const bool isVehiclePart = destructible && dynamic_cast<VehicleDestructibleHitbox*>(&*destructible);
    if (IsOnVehicleLayer(*hit.collider) && !isVehiclePart)
        if (!HitVehicle(hit, showHitIndicator, push))
        {
            Cleanup(true);
            return HitType::StopNoDecal;
        }
    // HitVehicle can leave the push negative when impactForce is below the threshold; without this
    // test the vehicle would be pulled towards the shooter.
    if (body && push > 0)
        body->AddForceAtPosition(Normalize(velocity) * push, hit.point, ForceMode::Impulse);
    // Stands after damage and push, so a bot's shot still affects what it touches at the muzzle;
    // only the sounds and the stop are left out.
    if (firedByAI && isAtMuzzle) // a bot leans his weapon on his cover
        return HitType::Stutter;
    if (!firedByPlayer && configuration.makesFlybySound && travellingTowardsPlayer)
        SoundFlyby(hit.point, configuration.flybyPitch);
    if (!Layers::soldiers.Has(hit.collider->GetLayer()))
        SurfaceAudio::PlayHit(hit, ray.direction);
    Cleanup(true);
    return isClean ? HitType::Stop : HitType::StopNoDecal;
}

/// False: there is no vehicle. The push is what remains of it for the vehicle's body.
bool Projectile::HitVehicle(const RaycastHit& hit, bool& showHitIndicator, float& push)
{
    const Ref<Vehicle> vehicle = hit.collider->GetGameObject().FindInParents<Vehicle>();
    if (!vehicle)
        return false;
    // The threshold is taken off before the multiplier, so a force equal to it gives no push,
    // manned or not.
    push = (push - VEHICLE_IMPACT_FORCE_THRESHOLD) *
           (vehicle->AnySeatsTaken() ? MANNED_VEHICLE_IMPACT_FORCE_MULTIPLIER : 1);
    // Armour that withstands the rating still counts as a vehicle hit: true is returned and the
    // push stays, but no damage is dealt.
    if (!vehicle->IsDamagedByRating(armorDamage))
        return true;
    showHitIndicator = !vehicle->dead;
    if (DealDamageOnHit())
        vehicle->Damage(source, Damage() * vehicle->GetDamageMultiplier(armorDamage));
    return true;
}

Projectile::DestructibleResult Projectile::OnHitDestructible(Destructible& destructible)
{
    if (destructible.IsShatteredByRating(armorDamage))
    {
        destructible.Shatter();
        return DestructibleResult::Stutter;
    }
    auto* const part = dynamic_cast<VehicleDestructibleHitbox*>(&destructible);
    if (destructible.IsDamagedByRating(armorDamage))
    {
        const float amount = Damage() * destructible.GetDamageMultiplier(armorDamage);
        // The rating harms the part but not its vehicle, so the damage must stay with the part.
        if (part && part->vehicle && !part->vehicle->IsDamagedByRating(armorDamage))
            part->DamageAlone(source, amount);
        else
            destructible.Damage(source, amount);
    }
    // Doesn't depend on whether damage was dealt; a part of a dead vehicle gives no indicator.
    return destructible.showHitIndicator && !(part && part->vehicle && part->vehicle->dead)
               ? DestructibleResult::HitIndicator
               : DestructibleResult::Default;
}
