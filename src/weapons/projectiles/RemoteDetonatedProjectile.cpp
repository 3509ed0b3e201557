/*
 * Lets a projectile stick to what it strikes and explode later on demand. StartTravelling
 * registers it with the detonator that fired it, Hit resolves the impact and has Stick fasten it,
 * and Detonate frees it, explodes it and damages what it clung to. Its own Explode does nothing,
 * so only Detonate's direct call to the base class sets it off. TimedDetonation makes that call to
 * Detonate after a delay.
 */
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"
#include "weapons/Destructible.h"
#include "weapons/RemoteDetonatorWeapon.h"

#include <utility>

void RemoteDetonatedProjectile::Describe(Class<RemoteDetonatedProjectile>& type)
{
    type.Field("stickRotationOffset", &RemoteDetonatedProjectile::stickRotationOffset);
    type.Method("Detonate", &RemoteDetonatedProjectile::Detonate);
}

void RemoteDetonatedProjectile::StartTravelling()
{
    ExplodingProjectile::StartTravelling();
    isDetonated = false;
    attachedVehicle = {};
    hitMask = Layers::lifeless;
    if (sourceWeapon)
        if (auto* const detonator = dynamic_cast<RemoteDetonatorWeapon*>(&*sourceWeapon))
            detonator->RegisterProjectile(*this);
}

Projectile::HitType RemoteDetonatedProjectile::Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
{
    const HitType result = ExplodingProjectile::Hit(ray, hit, showHitIndicator);
    // With any other result the flight goes on, so there is nothing to stick to yet.
    if (result != HitType::Stop && result != HitType::StopNoDecal)
        return result;
    Stick(hit);
    showHitIndicator = false;
    return HitType::StopNoDecal;
}

void RemoteDetonatedProjectile::Stick(const RaycastHit& hit)
{
    // Stops the flight updates while the object itself stays in the scene.
    SetEnabled(false);
    GetTransform().SetPosition(hit.point);
    GetTransform().SetRotation(Quaternion::LookRotation(hit.normal) * Quaternion::Euler(stickRotationOffset));
    attachedDestructible = hit.collider->FindComponent<Destructible>();
    if (const Ref<Rigidbody> body = hit.collider->GetRigidbody())
        attachedVehicle = body->FindComponent<Vehicle>();
    GetTransform().SetParent(&hit.collider->GetTransform());
}

bool RemoteDetonatedProjectile::OnWaterSurfaceDetonation(const Vector3& enterPosition)
{
    GetTransform().SetPosition(enterPosition);
    Detonate();
    return false;
}

void RemoteDetonatedProjectile::Detonate()
{
    // Detonator, timer and water can all ask for this; the flag is raised first, so only the first
    // call goes through.
    if (std::exchange(isDetonated, true))
        return;
    if (sourceWeapon)
        if (auto* const detonator = dynamic_cast<RemoteDetonatorWeapon*>(&*sourceWeapon))
            detonator->DeregisterProjectile(*this);
    // The impact dealt no damage because DealDamageOnHit is false, so the destructible gets its
    // share now.
    if (attachedDestructible)
        OnHitDestructible(*attachedDestructible);
    Transform& pose = GetTransform();
    // Takes back the offset that Stick added, so that forward is the surface normal again and the
    // blast starts 0.3 off the surface.
    pose.SetRotation(pose.GetRotation() * Inverse(Quaternion::Euler(stickRotationOffset)));
    const Vector3 facing = pose.GetForward();
    pose.SetParent(nullptr);
    const bool result = ExplodingProjectile::Explode(pose.GetPosition() + facing * 0.3f, facing);
    if (attachedVehicle)
        attachedVehicle->Damage(source,
                                configuration.damage * attachedVehicle->GetDamageMultiplier(armorDamage));
    if (result)
        ReportHit();
}

void TimedDetonation::Describe(Class<TimedDetonation>& type)
{
    type.Field("delay", &TimedDetonation::delay);
}

void TimedDetonation::Start()
{
    target = FindComponent<RemoteDetonatedProjectile>();
    timerAction.StartLifetime(delay);
}

void TimedDetonation::Update()
{
    if (!timerAction.TrueDone())
        return;
    if (target)
        target->Detonate();
    // Removes only this timer component, not the charge.
    Destroy(*this);
}

void TimedDetonation::OnDisable()
{
    Destroy(*this);
}
