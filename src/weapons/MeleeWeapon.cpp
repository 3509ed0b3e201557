/*
 * Turns a shot into a blow. Shoot lets Weapon decide whether it may happen, then Swing waits for
 * swingTime and calls the virtual ShootMeleeRay. The base version sweeps a sphere forward, sorts
 * the hits by kind and picks one target; Wrench changes what happens to a vehicle, while Airhorn
 * replaces the sweep with a cone that can strike many. Blows on bodies end in Strike, which
 * reports a success to the user's controller.
 */
#include "weapons/MeleeWeapon.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "core/ModFailures.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Probe.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/Vehicle.h"

#include <array>

namespace
{
// Shared by every sweep in this file and overwritten by the next, so entries count only up to the
// number just returned.
std::array<RaycastHit, 64> hits;

void KeepNearest(std::optional<RaycastHit>& best, const RaycastHit& hit)
{
    if (!best || hit.distance <= best->distance)
        best = hit;
}

// A missing hit is infinitely far away. As infinity is not less than infinity, the strict
// comparisons in ShootMeleeRay never pick an empty target.
float DistanceOf(const std::optional<RaycastHit>& hit)
{
    return hit ? hit->distance : infinity;
}
} // namespace

void MeleeWeapon::Describe(Class<MeleeWeapon>& type)
{
    type.Field("radius", &MeleeWeapon::radius);
    type.Field("range", &MeleeWeapon::range);
    type.Field("swingTime", &MeleeWeapon::swingTime);
    type.Field("damage", &MeleeWeapon::damage);
    type.Field("balanceDamage", &MeleeWeapon::balanceDamage);
    type.Field("force", &MeleeWeapon::force);
    type.Field("hitSound", &MeleeWeapon::hitSound);
}

bool MeleeWeapon::Shoot(const Vector3& direction, bool useMuzzleDirection)
{
    if (!Weapon::Shoot(direction, useMuzzleDirection))
        return false;
    // Reached only when the base class has accepted the shot; a refused one must not start a
    // swing.
    StartRoutine(Swing());
    return true;
}

Routine MeleeWeapon::Swing()
{
    if (user)
        user->EmoteSwing();
    co_await Seconds(swingTime);
    // The weapon may have lost its user during the wait, and the blow reads user without asking
    // again.
    if (user)
        ShootMeleeRay();
}

void MeleeWeapon::ShootMeleeRay()
{
    // The blow follows where the user faces now, not the direction given to Shoot before the wait.
    const Vector3 facing = GetUserController().FacingDirection();
    // The sweep begins behind the weapon, so a body right against it still lies in the path. With
    // radius 0.4 and range 2 it starts 0.8 back and runs 2.8, ending 2 metres ahead.
    const Targets targets =
        SphereCast({GetTransform().GetPosition() - facing * (2 * radius), facing}, 2 * radius + range);
    // An enemy goes before an ally even when the ally is nearer: with an ally at 0.5, an enemy at
    // 1.5 and a vehicle at 2, the enemy is struck. With the vehicle at 1 instead, the enemy is
    // shielded but the ally is still in reach.
    const float block = std::min(DistanceOf(targets.wall), DistanceOf(targets.vehicle));
    if (DistanceOf(targets.enemy) < block)
        DamageHitbox(facing, *targets.enemy);
    else if (DistanceOf(targets.ally) < block)
    {
        // A bot spares its team mate, and its swing then hits nothing else either.
        if (UserIsPlayer())
            DamageHitbox(facing, *targets.ally);
    }
    else if (targets.vehicle)
        HitVehicle(facing, *targets.vehicle);
    else if (targets.wall)
        HitRigidbody(facing, *targets.wall);
}

/// The nearest of each kind. His own body is not in his way.
MeleeWeapon::Targets MeleeWeapon::SphereCast(const Ray& ray, float distance) const
{
    Targets targets;
    const int count = Physics::SweepAll(Probe::Sphere(ray.origin, radius), ray.direction, hits, distance,
                                        Layers::soldiers | Layer::Vehicle, user->hitboxColliders);
    // The hits need not come in order, since KeepNearest compares distances. Soldier colliders
    // without a hitbox, without a parent or belonging to the user are dropped.
    for (int i = 0; i < count; ++i)
    {
        const RaycastHit& hit = hits[i];
        const Layer layer = hit.collider->GetLayer();
        if (layer == Layer::Vehicle)
            KeepNearest(targets.vehicle, hit);
        else if (!Layers::soldiers.Has(layer))
            KeepNearest(targets.wall, hit);
        else if (const Ref<Hitbox> hitbox = hit.collider->FindComponent<Hitbox>();
                 hitbox && hitbox->parent && hitbox->parent != Ref<Hurtable>(user))
            KeepNearest(hitbox->parent->team == user->team ? targets.ally : targets.enemy, hit);
    }
    return targets;
}

// Needs a collider whose Hitbox has a parent; SphereCast lets no others through as enemy or ally.
void MeleeWeapon::DamageHitbox(const Vector3& direction, const RaycastHit& hit)
{
    PlaySound(hitSound);
    Strike(*hit.collider->GetComponent<Hitbox>().parent, hit.point, direction);
    HitRigidbody(direction, hit);
}

void MeleeWeapon::Strike(Hurtable& body, const Vector3& point, const Vector3& direction) const
{
    const DamageInfo blow{.healthDamage = damage,
                          .balanceDamage = balanceDamage,
                          .point = point,
                          .direction = direction,
                          .impactForce = direction * force};
    if (body.Damage(user, blow))
        GetUserController().OnHitSomebody();
}

void MeleeWeapon::HitRigidbody(const Vector3& direction, const RaycastHit& hit) const
{
    // Colliders without a body are left alone. As an impulse the push depends on mass: 100 newton
    // seconds give 50 kilograms 2 metres per second.
    if (const Ref<Rigidbody> body = hit.collider->GetRigidbody())
        body->AddForceAtPosition(direction * force, hit.point, ForceMode::Impulse);
}

void MeleeWeapon::HitVehicle(const Vector3& direction, const RaycastHit& hit)
{
    // A plain melee weapon pushes a vehicle but takes no health from it.
    HitRigidbody(direction, hit);
}

void MeleeWeapon::PlaySound(const Ref<AudioClip>& sound) const
{
    if (audio && sound)
        audio->PlayOneShot(sound);
}

void Wrench::Describe(Class<Wrench>& type)
{
    type.Field("repairHealth", &Wrench::repairHealth);
    type.Field("repairSound", &Wrench::repairSound);
}

void Wrench::HitVehicle(const Vector3&, const RaycastHit& hit)
try
{
    Vehicle& vehicle = *hit.collider->GetGameObject().FindInParents<Vehicle>();
    // A driven vehicle of another team loses the amount that would otherwise be mended; without a
    // driver it is repaired, whoever owns it.
    if (vehicle.HasDriver() && vehicle.ownerTeam != user->team)
        return vehicle.Damage(user, repairHealth);
    if (vehicle.Repair(repairHealth))
        PlaySound(repairSound);
    GetUserController().OnRepaired(vehicle);
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void Airhorn::Describe(Class<Airhorn>& type)
{
    type.Field("dotFov", &Airhorn::dotFov);
}

void Airhorn::ShootMeleeRay()
{
    const Vector3 centre = GetTransform().GetPosition(), ahead = GetTransform().GetForward();
    for (const Ref<Actor>& actor : ActorManager::AliveActorsInRange(centre, range))
    {
        const Vector3 way = actor->CenterPosition() - centre, direction = Normalize(way);
        // Skips the user, anybody outside the cone and anybody with scenery in between. Teams play
        // no part, so allies are struck too.
        if (actor == user || Dot(direction, ahead) <= dotFov ||
            Physics::Raycast({centre, direction}, Length(way), Layer::Scenery))
            continue;
        // The point of impact lies half a metre before the body's centre, on the side facing the
        // horn.
        Strike(*actor, actor->CenterPosition() - direction * 0.5f, direction);
    }
}
