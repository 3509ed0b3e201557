/*
 * Throws a grenade that falls, spins and bounces under its own simulation until its fuse runs out.
 * StartTravelling sets the timers for Flee and for either Explode or ArmGround; Update moves it
 * and passes each contact to Bounce, which also sets off an armed grenade once it is slow enough.
 * Explode disables and hides it, and End destroys the object instead of handing it to the pool.
 */
#include "weapons/projectiles/GrenadeProjectile.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Probe.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "weapons/projectiles/ExplodingProjectile.h"

#include <algorithm>

namespace
{
constexpr float ROTATION_SPEED_MAGNITUDE = 400, MAX_FLEE_RANGE = 10, FLEE_BEFORE_FUSE_TIME = 2;
} // namespace

void GrenadeProjectile::Describe(Class<GrenadeProjectile>& type)
{
    type.Field("explosionConfiguration", &GrenadeProjectile::explosionConfiguration);
    type.Field("renderers", &GrenadeProjectile::renderers);
    type.Field("activateOnExplosion", &GrenadeProjectile::activateOnExplosion);
    type.Field("deactivateAgainTime", &GrenadeProjectile::deactivateAgainTime);
    type.Field("radius", &GrenadeProjectile::radius);
    type.Field("bounciness", &GrenadeProjectile::bounciness);
    type.Field("bounceDrag", &GrenadeProjectile::bounceDrag);
    type.Field("cleanupTime", &GrenadeProjectile::cleanupTime);
    type.Field("onlyDetonateOnGround", &GrenadeProjectile::onlyDetonateOnGround);
    type.Field("groundDetonationSpeedThreshold", &GrenadeProjectile::groundDetonationSpeedThreshold);
    type.Method("Flee", &GrenadeProjectile::Flee);
    type.Method("ArmGround", &GrenadeProjectile::ArmGround);
    type.Method("Explode", &GrenadeProjectile::Explode);
    type.Method("End", &GrenadeProjectile::End);
    type.Method("Deactivate", &GrenadeProjectile::Deactivate);
}

void GrenadeProjectile::StartTravelling()
{
    // The base class's StartTravelling isn't called, so expireTime and hitMask play no part here:
    // the fuse is a timer and Update sweeps with its own layers.
    velocity = GetTransform().GetForward() * configuration.speed;
    rotationAxis = Random::OnUnitSphere();
    angularSpeed = ROTATION_SPEED_MAGNITUDE;
    // A lifetime of 5 seconds gives the warning after 3; one of 2.5 or less gives none.
    if (const float warning = configuration.lifetime - FLEE_BEFORE_FUSE_TIME; warning > 0.5f)
        Invoke("Flee", warning);
    detonationTime = Time::now + configuration.lifetime;
    Invoke(onlyDetonateOnGround ? "ArmGround" : "Explode", configuration.lifetime);
    // The hand may have reached through a wall, in which case the grenade starts by bouncing off
    // the near side.
    if (const auto wall = FindWallBeforeHand(radius))
        Bounce(*wall);
}

void GrenadeProjectile::Update()
{
    velocity += Physics::gravity * Time::delta;
    Transform& pose = GetTransform();
    const Vector3 step = velocity * Time::delta;
    const float length = Length(step);
    // Without a step, as when no time passes, there is no direction to divide out.
    if (length > 0)
    {
        // Looks two steps ahead, so contact is found up to a frame early; Bounce then places the
        // grenade and the step itself is dropped.
        const auto hit = Physics::Sweep(Probe::Sphere(pose.GetPosition(), radius), step / length, length * 2,
                                        Layers::solid | Layer::Penetrable);
        if (hit)
            Bounce(*hit);
        else
            pose.SetPosition(pose.GetPosition() + step);
    }
    pose.SetRotation(pose.GetRotation() * Quaternion::AngleAxis(angularSpeed * Time::delta, rotationAxis));
}

void GrenadeProjectile::Bounce(const RaycastHit& hit)
{
    Transform& pose = GetTransform();
    // The extra centimetre keeps the next sweep from starting in touch with the same surface.
    pose.SetPosition(hit.point + hit.normal * (radius + 0.01f));
    // Reverses the part of the velocity that goes into the surface. Falling straight down at 10
    // m/s with a bounciness of 0.5 gives 5 upwards; a bounceDrag of 0.2 then takes 1, leaving 4
    // and a spin of -400 degrees per second.
    velocity -= hit.normal * (Dot(velocity, hit.normal) * (1 + bounciness));
    const Vector3 drag = velocity * bounceDrag;
    velocity -= drag;
    rotationAxis = Inverse(pose.GetRotation()) * Normalize(Cross(drag, {0, 1, 0}) + rotationAxis);
    angularSpeed = -ROTATION_SPEED_MAGNITUDE * Length(drag);
    if (groundDetonationArmed && Length(velocity) < groundDetonationSpeedThreshold)
        Explode();
}

void GrenadeProjectile::Flee()
{
    // Explode disables the grenade, so a warning that is still pending ends here.
    if (!IsActiveAndEnabled())
        return;
    // Waits until the grenade has nearly come to rest, asking again every 0.2 seconds, so that the
    // soldiers flee from where it lies.
    if (Length(velocity) >= 2)
        return Invoke("Flee", 0.2f);
    const float range =
        std::max(0.8f * std::max(explosionConfiguration.balanceRange, explosionConfiguration.damageRange),
                 MAX_FLEE_RANGE);
    ActorManager::MakeActorsFleeFrom(GetTransform().GetPosition(), range,
                                     static_cast<float>(detonationTime - Time::now) - 0.5f, range * 0.8f,
                                     true);
}

void GrenadeProjectile::Explode()
{
    Transform& pose = GetTransform();
    const Vector3 place = pose.GetPosition();
    if (ActorManager::Explode(source, place, explosionConfiguration, armorDamage, false, true))
        ReportHit();
    pose.SetRotation(Quaternion::LookRotation({0, 1, 0}));
    // Ends the movement and any further bounce; the timers set below still have to run.
    SetEnabled(false);
    for (const Ref<MeshRenderer>& renderer : renderers)
        renderer->SetEnabled(false);
    if (const Ref<Particles> particles = FindComponent<Particles>())
        particles->Play();
    if (const Ref<AudioSource> audio = FindComponent<AudioSource>())
        PlayExplosionSound(*audio, place + Vector3(0, 0.5f, 0), 1);
    if (activateOnExplosion)
    {
        activateOnExplosion->SetActive(true);
        if (deactivateAgainTime > 0)
            Invoke("Deactivate", deactivateAgainTime);
    }
    Invoke("End", cleanupTime);
}

void GrenadeProjectile::End()
{
    Destroy(GetGameObject());
}

void GrenadeProjectile::Deactivate()
{
    activateOnExplosion->SetActive(false);
}
