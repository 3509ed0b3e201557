/*
 * Works out from the projectile prefab what bots and sounds need to know about a weapon, and uses
 * those numbers to aim ahead of targets and to time bombs. OnProjectilePrefabChanged caches speed,
 * gravity and the bomb and wire flags, so it has to run again whenever the prefab changes, before
 * GetLead relies on them. The two bomb methods go together: ShouldDropBombs takes the fall time
 * from DropBombTravelTime and starts from the same release velocity.
 */
#include "ai/bots/AiActorController.h"
#include "core/Extensions.h"
#include "engine/physics/Physics.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/ExplodingProjectile.h"
#include "weapons/projectiles/GrenadeProjectile.h"
#include "weapons/projectiles/TargetSeekingMissile.h"
#include "weapons/projectiles/WireGuidedMissile.h"

#include <algorithm>
#include <cmath>

namespace
{
template <class T>
bool IsExactly(const Projectile& projectile)
{
    // Compares the class itself, so a projectile of a derived class does not match, unlike with
    // the dynamic_cast in SetupTeammateDangerRange.
    return &projectile.GetClass() == classOf<T>;
}
} // namespace

void Weapon::OnProjectilePrefabChanged()
{
    const Ref<Projectile> projectile = configuration.FindProjectile();
    if (!projectile)
    {
        // The speed must not be zero even without a projectile, because GetLead divides by it.
        projectileSpeed = 100;
        projectileGravity = Physics::gravity;
        return;
    }
    const ProjectileConfiguration& shot = projectile->configuration;
    projectileSpeed = shot.speed;
    projectileGravity = Physics::gravity * shot.gravityMultiplier;
    projectileArmorRating = projectile->GetArmorDamage();
    isWireGuided = IsExactly<WireGuidedMissile>(*projectile);
    // A slow shot that takes over its carrier's velocity counts as a bomb: speed 5 does, speed 20
    // no longer does.
    isBomb = shot.inheritVelocity && shot.speed < 20;
    SetupTeammateDangerRange(*projectile);
}

void Weapon::SetupTeammateDangerRange(const Projectile& projectile)
{
    // An explosion range of 30 gives 24 here, while 20 would give 16 and is raised to 20. Grenades
    // keep their full range with the same floor, and other projectiles leave the value as it was.
    if (const auto* exploding = dynamic_cast<const ExplodingProjectile*>(&projectile))
        teammateDangerRange = std::max(exploding->explosionConfiguration.damageRange * 0.8f, 20.0f);
    else if (const auto* grenade = dynamic_cast<const GrenadeProjectile*>(&projectile))
        teammateDangerRange = std::max(grenade->explosionConfiguration.damageRange, 20.0f);
}

void Weapon::AutoAssignWeaponReflectionSound()
{
    reflectionSound = ReflectionSound::None;
    const Ref<Projectile> projectile = configuration.FindProjectile();
    if (!projectile || !configuration.loud)
        return;
    // A class derived from one of these four goes on to the tests for armor and damage. There a
    // single-shot weapon with damage 30 sounds like a handgun, and with 31 like a small rifle.
    if (IsExactly<ExplodingProjectile>(*projectile) || IsExactly<Rocket>(*projectile) ||
        IsExactly<WireGuidedMissile>(*projectile) || IsExactly<TargetSeekingMissile>(*projectile))
        reflectionSound = ReflectionSound::Launcher;
    else if (projectile->GetArmorDamage() > ArmorRating::HeavyArms)
        reflectionSound = ReflectionSound::RifleLarge;
    else
        reflectionSound = configuration.auto_ || projectile->configuration.damage > 30
                              ? ReflectionSound::RifleSmall
                              : ReflectionSound::Handgun;
}

Effectiveness Weapon::EffectivenessAgainst(TargetType targetType) const
{
    switch (targetType)
    {
    case TargetType::InfantryGroup:
        return configuration.effInfantryGroup;
    case TargetType::Unarmored:
        return configuration.effUnarmored;
    case TargetType::Armored:
        return configuration.effArmored;
    case TargetType::Air:
        return configuration.effAir;
    case TargetType::AirFastMover:
        return configuration.effAirFastMover;
    // A target type without a case of its own is rated as infantry.
    default:
        return configuration.effInfantry;
    }
}

/// Every weapon sways in a rhythm of its own.
Vector3 Weapon::SmoothNoise(float frequency) const
{
    // The three axes run at slightly different rates, so they drift apart instead of moving
    // together. Each stays between -1 and 1.
    const double u = Time::now * frequency, phase = smoothNoisePhase;
    return {static_cast<float>(std::sin(phase + 7.9 * u)), static_cast<float>(std::sin(8.3 * u + phase)),
            static_cast<float>(std::sin(8.9 * u + phase))};
}

/// What a bot adds to the place of his target, so that shot and target meet.
Vector3 Weapon::GetLead(const Vector3& origin, const Vector3& target, const Vector3& targetVelocity)
{
    // ShouldDropBombs allows for the target's movement itself, so a lead here would count it
    // twice.
    if (isBomb)
        return {};
    const Vector3 delta = target - origin, way = Normalize(delta);
    // Straight-line time with a slow error on it: distance 300 at speed 100 takes 3, and a noise
    // magnitude of 0.1 would move that between 2.7 and 3.3.
    const float flight = Length(delta) / projectileSpeed *
                         (1 + AiActorController::PARAMETERS.LEAD_NOISE_MAGNITUDE * SmoothNoise(0.2f).x);
    Vector3 lead;
    if (targetTracker)
        lead = {};
    else if (isWireGuided)
    {
        const float flown = static_cast<float>(Time::now - lastFiredTimestamp);
        // The lead shrinks while the missile flies: with a flight of 2 and 1 already flown, the
        // factor is 0.9 - 0.5 = 0.4. It reaches zero at nine tenths of the flight and stays there
        // until the next shot.
        lead = targetVelocity * flight * (flown < flight ? Clamp01(0.9f - flown / flight) : 0);
    }
    else
    {
        // Aiming above the target to make up for the drop leaves less speed along the line to it,
        // so the flight takes longer: a cosine of 0.8 turns 2 into 2.5. The floor of 0.01 keeps
        // the division finite when the aim is nearly at right angles to that line.
        const Vector3 drop = projectileGravity * (flight * flight / 2);
        const float time = flight / std::max(Dot(Normalize(delta - drop), way), 0.01f);
        lead = targetVelocity * time - projectileGravity * (time * time / 2);
    }
    return lead + SmoothNoise(0.23333f) * AiActorController::PARAMETERS.LEAD_SWAY_MAGNITUDE;
}

float Weapon::DropBombTravelTime(const Vector3& target)
{
    const float fall = Physics::gravity.y;
    // Needs a user, whose velocity the bomb takes along.
    const Vector3 velocity = user->Velocity() + CurrentMuzzle().GetForward() * projectileSpeed;
    const float rise = velocity.y / fall;
    // Solves height + velocity * t + fall * t * t / 2 = 0 for the later root, with fall negative.
    // From 80 above the target at fall -10, a level release takes 4, and one already sinking at 30
    // takes -3 + 5 = 2. A target too high to reach would give a negative root, which is cut to
    // zero.
    return -rise +
           std::sqrt(std::max(0.0f, rise * rise - 2 * (CurrentMuzzle().GetPosition().y - target.y) / fall));
}

bool Weapon::ShouldDropBombs(const Vector3& target, const Vector3& targetVelocity)
{
    const float time = DropBombTravelTime(target);
    const Vector3 velocity = user->Velocity() + CurrentMuzzle().GetForward() * projectileSpeed;
    const Vector3 impact = CurrentMuzzle().GetPosition() + velocity * time;
    // The target is taken to keep its velocity: at 10 per second and a fall of 4, the impact is
    // compared with a point 40 ahead of it. The allowed spread serves as a distance here.
    return Length(ToGround(impact - target - targetVelocity * time)) < configuration.aiAllowedAimSpread;
}
