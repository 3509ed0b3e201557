/*
 * Turns a collision or a dive into water into an explosion and keeps the spent shell in place
 * until its smoke is gone. Travel looks for water, Hit lets the base class judge the collision,
 * and both end in Explode, which hides and disables the shell and starts a chain of timers:
 * StopSmoke, then CleanupDelayed, then the base class's Cleanup. StartTravelling shows and enables
 * the shell again, since a pooled one may have exploded before. Rocket adds a light, switched on
 * at the start and off at the explosion.
 */
#include "weapons/projectiles/ExplodingProjectile.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "core/Layers.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"

namespace
{
constexpr float EXPLOSION_SOURCE_NORMAL_OFFSET = 0.3f, EXPLOSION_WATER_DEPTH = 1.5f,
                AI_MISFIRE_TRAVEL_DISTANCE_THRESHOLD = 5; // metres
constexpr float CLEANUP_TIME = 5;                         // seconds
} // namespace

void PlayExplosionSound(AudioSource& audio, const Vector3& place, float pitch)
{
    const Vector3 eye = CurrentBattle::GetPlayerCameraPosition();
    SoundRouting::UpdateSoundOutputGroupCombat(audio, Length(eye - place),
                                               !Physics::IsBlocked(place, eye, Layers::solid));
    // Up to a tenth higher or lower, so that repeated explosions don't sound alike.
    audio.pitch = pitch * Random::Range(0.9f, 1.1f);
    audio.Play();
}

void ExplodingProjectile::Describe(Class<ExplodingProjectile>& type)
{
    type.Field("explosionConfiguration", &ExplodingProjectile::explosionConfiguration);
    type.Field("smokeTime", &ExplodingProjectile::smokeTime);
    type.Field("renderers", &ExplodingProjectile::renderers);
    type.Field("trailParticles", &ExplodingProjectile::trailParticles);
    type.Field("impactParticles", &ExplodingProjectile::impactParticles);
    type.Field("activateOnExplosion", &ExplodingProjectile::activateOnExplosion);
    type.Field("deactivateAgainTime", &ExplodingProjectile::deactivateAgainTime);
    type.Field("explodeAtWaterSurface", &ExplodingProjectile::explodeAtWaterSurface);
    // Invoke finds these methods by name, so a renamed one has to change here and in its Invoke
    // call.
    type.Method("StopSmoke", &ExplodingProjectile::StopSmoke);
    type.Method("CleanupDelayed", &ExplodingProjectile::CleanupDelayed);
    type.Method("Deactivate", &ExplodingProjectile::Deactivate);
}

void ExplodingProjectile::Awake()
{
    Projectile::Awake();
    audioSource = FindComponent<AudioSource>();
    // Remembered once, because PlayExplosionSound overwrites the source's pitch; starting from the
    // overwritten value would let it drift with each reuse.
    if (audioSource)
        pitch = audioSource->pitch;
}

void ExplodingProjectile::StartTravelling()
{
    Projectile::StartTravelling();
    SetEnabled(true);
    if (trailParticles)
        trailParticles->Play();
    if (impactParticles)
        impactParticles->Stop();
    ShowRenderers(true);
}

void ExplodingProjectile::ShowRenderers(bool shown)
{
    for (const Ref<MeshRenderer>& renderer : renderers)
        if (renderer)
            renderer->SetEnabled(shown);
}

bool ExplodingProjectile::Travel(const Vector3& delta)
{
    // The ray starts 1.5 m above the shell, so it meets the surface when the shell itself is that
    // deep. With water at height 0, a step from -1.2 to -1.8 is tested from 0.3 to -0.3 and
    // detonates, and the shell is lifted back to the surface.
    if (explodeAtWaterSurface)
        if (const auto surface = WaterLevel::Raycast(
                {GetTransform().GetPosition() + Vector3(0, EXPLOSION_WATER_DEPTH, 0), Normalize(delta)},
                Length(delta)))
        {
            if (OnWaterSurfaceDetonation(surface->point))
                ReportHit();
            return false;
        }
    return Projectile::Travel(delta);
}

bool ExplodingProjectile::OnWaterSurfaceDetonation(const Vector3& enterPosition)
{
    GetTransform().SetPosition(enterPosition);
    return Explode(enterPosition, {0, 1, 0});
}

Projectile::HitType ExplodingProjectile::Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
{
    const HitType result = Projectile::Hit(ray, hit, showHitIndicator);
    if (result != HitType::Stop && result != HitType::StopNoDecal)
        return result;
    const Vector3 place = hit.point + hit.normal * EXPLOSION_SOURCE_NORMAL_OFFSET;
    GetTransform().SetPosition(place);
    // The operator |= always evaluates its right side; a short-circuiting || would skip the
    // explosion whenever the indicator was already set.
    showHitIndicator |= Explode(place, hit.normal);
    return result;
}

bool ExplodingProjectile::Explode(const Vector3& position, const Vector3& up)
{
    // UpdatePosition adds a step to travelDistance only after Travel returns, so the step that
    // hits isn't counted: a bot's shell that hits in its first step has travelled 0 and counts as
    // misfired.
    const bool misfired = firedByAI && travelDistance < AI_MISFIRE_TRAVEL_DISTANCE_THRESHOLD;
    const bool result =
        ActorManager::Explode(source, position, explosionConfiguration, armorDamage, misfired);
    GetTransform().SetRotation(Quaternion::LookRotation(up));
    SetEnabled(false);
    ShowRenderers(false);
    if (trailParticles)
        trailParticles->Stop();
    if (impactParticles)
        impactParticles->Play();
    if (audioSource)
        PlayExplosionSound(*audioSource, position + up * 0.5f, pitch);
    if (activateOnExplosion)
    {
        activateOnExplosion->SetActive(true);
        if (deactivateAgainTime > 0)
            Invoke("Deactivate", deactivateAgainTime);
    }
    // With the default smokeTime the smoke stops after 8 seconds and the shell goes back 5 seconds
    // later, 13 after the explosion.
    Invoke("StopSmoke", smokeTime);
    return result;
}

void ExplodingProjectile::StopSmoke()
{
    if (impactParticles)
        impactParticles->Stop();
    Invoke("CleanupDelayed", CLEANUP_TIME);
}

void ExplodingProjectile::Deactivate()
{
    activateOnExplosion->SetActive(false);
}

/// What has exploded stays for its smoke.
void ExplodingProjectile::Cleanup(bool hitSomething)
{
    // After a hit nothing may be returned yet, as the smoke still plays on this object.
    // CleanupDelayed calls the base class directly and so gets past this check.
    if (!hitSomething)
        Projectile::Cleanup(false);
}

void Rocket::Awake()
{
    ExplodingProjectile::Awake();
    light = GetGameObject().FindInChildren<Light>(true);
}

void Rocket::SetLight(bool lit)
{
    if (light)
        light->SetEnabled(lit);
}

void Rocket::StartTravelling()
{
    ExplodingProjectile::StartTravelling();
    SetLight(true);
}

bool Rocket::Explode(const Vector3& position, const Vector3& up)
{
    // The light goes out before the base class explodes the shell, which stays in the level for
    // its smoke.
    SetLight(false);
    return ExplodingProjectile::Explode(position, up);
}
