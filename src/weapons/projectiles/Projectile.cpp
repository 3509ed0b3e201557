/*
 * Carries a shot from the muzzle to whatever ends it. StartTravelling turns the pose and
 * configuration into a velocity, a deadline and a hit mask, so pose, source and configuration must
 * be set before it. Update then either settles the shot with one long ray or moves it a step:
 * UpdatePosition goes through LeaveMuzzle and Travel to Meet, which asks Hit what the collision
 * means. The HitType that comes back decides whether the shot flies on, and Cleanup hands it back
 * to the pool.
 */
#include "weapons/projectiles/Projectile.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Class.h"
#include "level/Splashes.h"
#include "level/SurfaceAudio.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <utility>

namespace
{
constexpr LayerMask dusty = Layer::Scenery | Layer::ShotBlocker; // shots strike a puff from it
}

void ProjectileConfiguration::Describe(Class<ProjectileConfiguration>& type)
{
    type.Field("speed", &ProjectileConfiguration::speed);
    type.Field("impactForce", &ProjectileConfiguration::impactForce);
    type.Field("lifetime", &ProjectileConfiguration::lifetime);
    type.Field("damage", &ProjectileConfiguration::damage);
    type.Field("balanceDamage", &ProjectileConfiguration::balanceDamage);
    type.Field("impactDecalSize", &ProjectileConfiguration::impactDecalSize);
    type.Field("passThroughPenetrateLayer", &ProjectileConfiguration::passThroughPenetrateLayer);
    type.Field("piercing", &ProjectileConfiguration::piercing);
    type.Field("makesFlybySound", &ProjectileConfiguration::makesFlybySound);
    type.Field("flybyPitch", &ProjectileConfiguration::flybyPitch);
    type.Field("dropoffEnd", &ProjectileConfiguration::dropoffEnd);
    type.Field("damageDropOff", &ProjectileConfiguration::damageDropOff);
    type.Field("gravityMultiplier", &ProjectileConfiguration::gravityMultiplier);
    type.Field("inheritVelocity", &ProjectileConfiguration::inheritVelocity);
}

void Projectile::Describe(Class<Projectile>& type)
{
    type.Field("configuration", &Projectile::configuration);
    type.Field("autoAssignArmorDamage", &Projectile::autoAssignArmorDamage);
    type.Field("armorDamage", &Projectile::armorDamage);
    type.Field("ballistSimulation", &Projectile::ballistSimulation);
}

void Projectile::Awake()
{
    trailRenderer = GetGameObject().FindInChildren<TrailRenderer>(true);
    GetArmorDamage();
}

ArmorRating Projectile::GetArmorDamage()
{
    // Overwrites whatever armorDamage was configured with the value of the class; a shot with its
    // own rating needs autoAssignArmorDamage off.
    if (autoAssignArmorDamage)
        AssignArmorDamage();
    return armorDamage;
}

void Projectile::Start()
{
    // Whoever sets sourceWeapon has to call StartTravelling himself.
    if (!sourceWeapon) // nobody has fired it
        StartTravelling();
}

void Projectile::ResetFields()
{
    // Clears the muzzle fields too, so a shooter must fill them in after this call.
    performInfantryInitialMuzzleTravel = false;
    initialMuzzleTravelDistance = travelDistance = 0;
}

void Projectile::StartTravelling()
{
    // Without a source both flags stay false, and the shot is then masked like the player's.
    firedByAI = source && source->aiControlled;
    firedByPlayer = source && !source->aiControlled;
    // A reused shot would otherwise draw a streak from where it last ended.
    if (trailRenderer)
        trailRenderer->Clear();
    velocity = GetTransform().GetForward() * configuration.speed;
    if (configuration.inheritVelocity)
        velocity += GetSourceVelocity();
    expireTime = Time::now + configuration.lifetime;
    hitMask = Layers::shootable;
    if (configuration.passThroughPenetrateLayer)
        hitMask = hitMask & ~Layer::Penetrable;
    // Only shots of bots can strike the FirstPerson layer.
    if (!firedByAI)
        hitMask = hitMask & ~Layer::FirstPerson;
    ActorManager::RegisterProjectile(*this);
}

void Projectile::Update()
{
    if (!ballistSimulation)
        return HitAtOnce();
    if (Time::now > expireTime)
        return Cleanup(false);
    // Taken before the move, because the flyby needs both ends of the step.
    const Vector3 from = GetTransform().GetPosition();
    UpdatePosition();
    if (!firedByPlayer && configuration.makesFlybySound && ActorManager::instance->player)
        ListenForFlyby(from);
}

void Projectile::HitAtOnce()
{
    const Ray ray{GetTransform().GetPosition(), Normalize(velocity)};
    HitType result = HitType::None;
    // Reaches 1000 metres and leaves out only seats; hitMask isn't used here.
    if (std::optional<RaycastHit> hit = ProjectileRaycast(ray, 1000, ~Layer::Seat))
    {
        bool showHitIndicator = false;
        // Hit receives the original by reference and may change it, so the puff uses a copy of the
        // first contact.
        const RaycastHit first = *hit;
        result = Hit(ray, *hit, showHitIndicator);
        if (result == HitType::Stop && first.collider && dusty.Has(first.collider->GetLayer()))
            Splashes::CreateBulletSplashEffect(first.point);
    }
    // Nothing will move this shot further, so one that would have flown on is returned at once.
    if (result == HitType::None || result == HitType::Stutter)
        Cleanup(false);
}

/// False: a wall that the muzzle pokes through has stopped it.
bool Projectile::LeaveMuzzle()
{
    // The exchange clears the flag, so this happens once per shot. With the muzzle 0.8 m ahead,
    // the shot is set back 0.8 m and travels the same stretch forwards, ending where it was if
    // nothing lies between.
    if (!std::exchange(performInfantryInitialMuzzleTravel, false))
        return true;
    const Vector3 stretch = GetTransform().GetForward() * initialMuzzleTravelDistance;
    GetTransform().SetPosition(GetTransform().GetPosition() - stretch);
    return Travel(stretch);
}

void Projectile::UpdatePosition()
{
    if (!LeaveMuzzle())
        return;
    velocity += Physics::gravity * (configuration.gravityMultiplier * Time::delta);
    const Vector3 step = velocity * Time::delta;
    Travel(step);
    // Added after Travel, so the damage worked out during a hit uses the distance before this
    // step.
    travelDistance += Length(step);
}

/// Whatever lies on the next stretch of its way, water included.
Projectile::HitType Projectile::Meet(const Ray& ray, float length)
{
    std::optional<RaycastHit> hit = ProjectileRaycast(ray, length * 2, hitMask); // up to a frame early
    // Water counts only up to the hit, so nothing splashes behind a wall. Without a hit it counts
    // for one step, not two, or the next frame would splash at the same place again.
    if (const auto surface = WaterLevel::Raycast(ray, hit ? hit->distance : length))
    {
        Splashes::CreateSplashEffect(false, surface->point);
        SurfaceAudio::PlaySplash(surface->point);
    }
    if (!hit)
        return HitType::None;
    bool showHitIndicator = false;
    const HitType result = Hit(ray, *hit, showHitIndicator);
    if (showHitIndicator)
        ReportHit();
    // A centimetre past the contact, so that the next ray doesn't start on the surface it has just
    // gone through.
    if (result == HitType::Stutter)
        GetTransform().SetPosition(hit->point + Normalize(velocity) * 0.01f);
    else if (result == HitType::Stop && hit->collider && dusty.Has(hit->collider->GetLayer()) &&
             !hit->collider->GetRigidbody())
        Splashes::CreateBulletSplashEffect(hit->point);
    return result;
}

bool Projectile::Travel(const Vector3& delta)
{
    if (!ballistSimulation)
        return false;
    const Vector3 from = GetTransform().GetPosition();
    if (const float length = Length(delta); length > 0)
    {
        // After a Stutter, Meet has already placed the shot behind the obstacle, so delta must not
        // be added as well.
        if (const HitType result = Meet({from, delta / length}, length); result != HitType::None)
            return result == HitType::Stutter;
        // Keeps the nose along the path as gravity bends it; a zero step has no direction to look
        // in.
        GetTransform().SetRotation(Quaternion::LookRotation(delta));
    }
    GetTransform().SetPosition(from + delta);
    return true;
}

/// Bots throw over whatever they hide behind.
std::optional<RaycastHit> Projectile::FindWallBeforeHand(float radius) const
{
    if (!performInfantryInitialMuzzleTravel || !source || source->aiControlled)
        return std::nullopt;
    // Sweeps from the body out to the hand. This works only while the muzzle flag is set, as
    // initialMuzzleTravelDistance has no meaning otherwise.
    const Vector3 ahead = GetTransform().GetForward(),
                  body = GetTransform().GetPosition() - ahead * initialMuzzleTravelDistance;
    return Physics::Sweep(Probe::Sphere(body, radius), ahead, initialMuzzleTravelDistance,
                          Layers::solid | Layer::Penetrable);
}

Vector3 Projectile::GetSourceVelocity() const
{
    return source ? source->Velocity() : Vector3();
}

void Projectile::ReportHit() const
{
    if (source)
        source->controller->OnHitSomebody();
}

float Projectile::DamageDropOff() const
{
    // With a dropoffEnd of 300, a shot that has flown 150 metres reads the curve at 0.5. An end of
    // 0 or less reads it at 0 whatever the distance.
    return configuration.damageDropOff.Evaluate(
        configuration.dropoffEnd > 0 ? travelDistance / configuration.dropoffEnd : 0);
}

void Projectile::Cleanup(bool)
{
    // The argument makes no difference here; ExplodingProjectile uses it to delay the return after
    // a hit.
    ProjectilePoolManager::CleanupProjectile(*this);
}

/// The player hears a shot at the moment in which it passes him.
void Projectile::ListenForFlyby(const Vector3& from)
{
    const Vector3 player = ActorManager::instance->player->Position(), now = GetTransform().GetPosition();
    // A negative product means the shot is still approaching. It has passed in the frame where the
    // last answer was yes and this one is no: from 5 metres before the player to 1 metre behind
    // him, for example.
    const bool wasComing = std::exchange(travellingTowardsPlayer, Dot(now - player, velocity) < 0);
    if (!wasComing || travellingTowardsPlayer || now == from)
        return;
    // A fast shot may cover metres in one frame, so the sound comes from the point of the step
    // nearest to the player, not from where the step ended.
    SoundFlyby(SMath::LineVsPointClosest(from, now - from, player),
               Random::Range(configuration.flybyPitch * 0.9f, configuration.flybyPitch));
}

void Projectile::SoundFlyby(const Vector3& place, float pitch) const
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!player || Length(place - player->Position()) >= PASS_PLAYER_MAX_SOUND_DISTANCE)
        return;
    // In a vehicle that this shot is too weak to harm, the player hears nothing of it.
    if (player->IsSeated() && player->seat->vehicle->armorDamagedBy > armorDamage)
        return;
    player->controller->BulletFlyby(place, pitch);
}
