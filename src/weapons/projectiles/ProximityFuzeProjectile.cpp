/*
 * Makes an exploding projectile go off when it passes close to a target. After the base update,
 * each frame checks the distance flown, then the vehicles, then living soldiers if infantry is
 * listed, and the first match detonates and ends the search.
 */
#include "weapons/projectiles/ProximityFuzeProjectile.h"

#include "battle/ActorManager.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void ProximityFuzeProjectile::Describe(Class<ProximityFuzeProjectile>& type)
{
    type.Field("detonationDistance", &ProximityFuzeProjectile::detonationDistance);
    type.Field("distanceWobbleGain", &ProximityFuzeProjectile::distanceWobbleGain);
    type.Field("armDistance", &ProximityFuzeProjectile::armDistance);
    type.Field("autoExplodeDistance", &ProximityFuzeProjectile::autoExplodeDistance);
    type.Field("allowAllTargets", &ProximityFuzeProjectile::allowAllTargets);
    type.Field("allowedTargetTypes", &ProximityFuzeProjectile::allowedTargetTypes);
}

void ProximityFuzeProjectile::Awake()
{
    ExplodingProjectile::Awake();
    // Worked out once, so a later change to allowedTargetTypes doesn't reach the infantry check.
    useInfantryTrigger =
        std::ranges::find(allowedTargetTypes, TargetType::Infantry) != allowedTargetTypes.end();
}

void ProximityFuzeProjectile::Update()
{
    ExplodingProjectile::Update();
    // The base update may have ended the flight already; going on could set it off a second time.
    if (!IsActiveAndEnabled())
        return;
    if (travelDistance > autoExplodeDistance)
    {
        const float shift = detonationDistance * distanceWobbleGain * Random::Range(-1, 1);
        return Detonate(GetTransform().GetPosition() + Normalize(velocity) * shift, 0);
    }
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
    {
        const bool isWanted = allowAllTargets || std::ranges::find(allowedTargetTypes, vehicle->targetType) !=
                                                     allowedTargetTypes.end();
        if (isWanted && !vehicle->SeatsActor(source) &&
            CheckProximityDetonation(vehicle->GetTransform().GetPosition()))
            return;
    }
    if (useInfantryTrigger)
        for (const Ref<Fighter> actor : ActorManager::instance->actors)
            if (actor && !actor->dead && CheckProximityDetonation(actor->CenterPosition()))
                return;
}

/// Looks at the way of the last frame and of the next.
bool ProximityFuzeProjectile::CheckProximityDetonation(const Vector3& target)
{
    // The segment runs from one step behind to one step ahead, so a fast shot can't jump over a
    // target between frames. At 600 m/s and 0.02 s a step is 12 metres; t = 0.75 lies 18 metres
    // along, 6 ahead of the present position.
    const Vector3 step = velocity * Time::delta, from = GetTransform().GetPosition() - step;
    const float t = SMath::LineVsPointClosestT(from, step * 2, target);
    // The closest point is at or past an end of the segment, so the target isn't being passed now.
    if (t <= 0 || t >= 1)
        return false;
    const Vector3 nearest = from + step * (2 * t);
    const float distance = Length(target - nearest);
    if (travelDistance <= armDistance || distance >= detonationDistance)
        return false;
    Detonate(nearest, distance * Random::Range(-1, 1) * distanceWobbleGain);
    return true;
}

void ProximityFuzeProjectile::Detonate(const Vector3& place, float shift)
{
    GetTransform().SetPosition(place + Normalize(velocity) * shift);
    if (Explode(place, Normalize(velocity)))
        ReportHit();
}
