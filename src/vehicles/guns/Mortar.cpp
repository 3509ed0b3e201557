/*
 * Throws shells along arcs of a fixed climb. Awake derives the time to the top and the upward
 * speed from trajectoryHeight, and Update lets the user change the range. GetTargetPosition turns
 * the aim into a point on scenery or water, which serves both the indicator and the shot.
 * SpawnProjectile scatters that point and gives the shell the velocity that
 * CalculateProjectileVelocity finds for it.
 */
#include "vehicles/guns/Mortar.h"

#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "level/WaterLevel.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/projectiles/Projectile.h"

#include <algorithm>
#include <cmath>

void Mortar::Describe(Class<Mortar>& type)
{
    type.Field("maxRange", &Mortar::maxRange);
    type.Field("minRange", &Mortar::minRange);
    type.Field("defaultRange", &Mortar::defaultRange);
    type.Field("rangeChangeSpeed", &Mortar::rangeChangeSpeed);
    type.Field("trajectoryHeight", &Mortar::trajectoryHeight);
    type.Field("targetSpreadRange", &Mortar::targetSpreadRange);
    type.Field("aimIndicator", &Mortar::aimIndicator);
}

void Mortar::Awake()
{
    MountedWeapon::Awake();
    if (aimIndicator)
        aimIndicator->SetActive(false);
    configuration.effectiveRange = maxRange;
    // Gravity must point down, or the root has no real value. A height of 200 with gravity at
    // -9.81 gives about 6.4 seconds and 62.6 metres per second. Both are derived only here, so
    // they must be set again if the height or the gravity changes.
    topArchTime = std::sqrt(-2 * trajectoryHeight / projectileGravity.y);
    speedVertical = -topArchTime * projectileGravity.y;
}

void Mortar::Unholster()
{
    MountedWeapon::Unholster();
    range = defaultRange;
    if (aimIndicator)
        aimIndicator->SetActive(UserIsPlayer());
}

void Mortar::Holster()
{
    MountedWeapon::Holster();
    if (aimIndicator)
        aimIndicator->SetActive(false);
}

void Mortar::Update()
{
    MountedWeapon::Update();
    if (unholstered && user)
        range = std::clamp(range + GetUserController().RangeInput() * rangeChangeSpeed, minRange, maxRange);
}

void Mortar::LateUpdate()
{
    if (user && aimIndicator && aimIndicator->IsActive())
        aimIndicator->GetTransform().SetPositionAndRotation(GetTargetPosition(), {});
}

Vector3 Mortar::GetFlatAimDirection() const
{
    return Normalize(ToGround(GetUserController().FacingDirection()));
}

/// Bots aim at where their target will be when the shell comes down.
Vector3 Mortar::GetAimPoint() const
{
    if (!UserIsAI() || !GetUserController().HasSpottedTarget())
        return GetTransform().GetPosition() + GetFlatAimDirection() * range;
    const Ref<Fighter> target = GetUserController().GetTarget();
    // On level ground a shell flies for twice topArchTime. The random factor leads the target by
    // between half of that and slightly more, so bots often drop their shells short of a moving
    // target's path.
    return target->Position() + target->Velocity() * (topArchTime * Random::Range(1, 2.05f));
}

Vector3 Mortar::GetTargetPosition() const
{
    constexpr float reach = 1000; // metres
    const Vector3 aim = GetAimPoint();
    const float muzzleHeight = GetTransform().GetPosition().y;
    const Vector3 above = aim + Vector3::up * (muzzleHeight + trajectoryHeight);
    // Coming from above, the ray stops at the first scenery, such as a roof rather than the floor
    // beneath it.
    if (const auto ground = Physics::Raycast({above, -Vector3::up}, reach, Layer::Scenery))
        return ground->point;
    return {aim.x, WaterLevel::GetHeight(), aim.z};
}

Projectile& Mortar::SpawnProjectile(const Vector3& /*direction*/, const Vector3& muzzlePosition)
{
    // The scatter is in metres around the target, so it does not grow with the range.
    const Vector3 target = GetTargetPosition() + Random::InsideUnitSphere() * targetSpreadRange;
    const Vector3 velocity = CalculateProjectileVelocity(muzzlePosition, target, trajectoryHeight,
                                                         topArchTime, speedVertical, projectileGravity);
    Projectile& shell = MountedWeapon::SpawnProjectile(Normalize(velocity), muzzlePosition);
    // The base class receives only a direction, while the arc needs this exact speed, so the
    // velocity is set after the shell exists.
    shell.velocity = velocity;
    return shell;
}

/// Nothing falls onto what lies higher than it climbs; there it takes the time to its top alone.
Vector3 Mortar::CalculateProjectileVelocity(const Vector3& muzzlePosition, const Vector3& targetPosition,
                                            float trajectoryHeight, float topArchTime, float speedVertical,
                                            const Vector3& projectileGravity)
{
    const Vector3 way = targetPosition - muzzlePosition;
    // For a target 50 metres above the muzzle and a climb of 200, the shell falls 150 in about 5.5
    // seconds and flies for about 11.9 in all; 300 metres away, it needs 25.2 metres per second
    // along the ground. The floor of 0 keeps a negative number out of the root.
    const float fall = std::max(0.0f, trajectoryHeight - way.y);
    const float flight = topArchTime + std::sqrt(-2 * fall / projectileGravity.y);
    const Vector3 speed = ToGround(way) / flight;
    return {speed.x, speedVertical, speed.z};
}
