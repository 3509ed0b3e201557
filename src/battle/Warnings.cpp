/*
 * Tells bots what threatens them and keeps the places where smoke is wanted, along with the drops
 * that actors leave behind. A new projectile is checked against the living soldiers of one team,
 * and bots it will pass closely are warned by a routine when it arrives. Smoke goes through three
 * steps: a target is registered, found by index, and marked as deployed. Anything delayed runs as
 * a routine that checks its references again after waiting.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/projectiles/Projectile.h"

#include <algorithm>

namespace
{
constexpr float farthest = 9999, nearMiss = 5, MIN_SMOKE_TARGET_SPACING = 25; // metres
constexpr float KICK_ACTOR_AMMO_RESERVE_DELAY = 0.4f;                         // seconds

/// Whether a shot will pass close to a soldier, if both go on as they do, and when.
bool WillPass(const Actor& actor, const Vector3& origin, const Vector3& direction, float speed, float reach,
              float& time)
{
    const Vector3 way = origin - actor.Position();
    // Estimates where the soldier will be after the flight and measures the way to there along the
    // shot; it is negative when he is ahead. For one standing 100 m straight ahead and a speed of
    // 500, along is -100 and time 0.2 s. A wall at 80 m rules him out, as 80 + 5 < 100, but one at
    // 96 m doesn't.
    const float along = Dot(way - actor.Velocity() * (Length(way) / speed), direction);
    if (reach + nearMiss < std::abs(along))
        return false;
    time = -along / speed;
    // The shot's drop is counted here, though the estimate of the time leaves it out.
    const Vector3 shot = origin + direction * (speed * time) + Physics::gravity * (time * time / 2);
    return Length(shot - actor.Position() - actor.Velocity() * time) < nearMiss;
}
} // namespace

void ActorManager::RegisterProjectile(Projectile& projectile)
{
    // Listeners hear of projectiles without a source too, so this stays above the return.
    gameEvents.onProjectileSpawned.Invoke(projectile);
    if (!projectile.source)
        return;
    const Vector3 origin = projectile.GetTransform().GetPosition(),
                  direction = Normalize(projectile.velocity);
    const auto wall = Physics::Raycast({origin, direction}, farthest, Layer::Scenery);
    const float reach = wall ? wall->distance : farthest;
    // Teams 0 and 1 threaten each other; a source of team -1 warns team 0.
    const int warned = projectile.source->team == -1 ? 0 : 1 - projectile.source->team;
    for (const Ref<Actor>& actor : AliveActorsOnTeam(warned))
    {
        float time;
        // WillPass sets time before it can return true, so time has a value wherever the loop goes
        // on.
        if (!actor->aiControlled ||
            !WillPass(*actor, origin, direction, projectile.configuration.speed, reach, time))
            continue;
        // Whoever sits in a vehicle that this shot can't harm isn't warned.
        if (actor->seat && projectile.armorDamage < actor->seat->vehicle->armorDamagedBy)
            continue;
        if (const Ref<AiActorController> bot = FindBot(*actor))
            instance->StartRoutine(instance->MarkTakingFire(bot, -direction, time));
    }
}

// The parameters are values because the routine outlives the call that started it; references
// could dangle during the wait.
Routine ActorManager::MarkTakingFire(Ref<AiActorController> bot, Vector3 direction, float delay)
{
    co_await Seconds(delay + AiActorController::PARAMETERS.TAKING_FIRE_REACTION_TIME);
    // The bot may have gone while the routine waited.
    if (bot)
        bot->MarkTakingFireFrom(direction);
}

void ActorManager::MakeActorsFleeFrom(const Vector3& position, float range, float diveTime, float diveRange,
                                      bool requirePointInFov)
{
    for (const Ref<Actor>& actor : instance->actors)
    {
        const Ref<AiActorController> bot = actor ? FindBot(*actor) : Ref<AiActorController>();
        if (!bot || actor->dead || actor->fallenOver)
            continue;
        const Vector3 way = position - actor->Position();
        // For a facing direction of length 1, this is a cone of about 49 degrees to either side.
        const bool isSeen = Dot(Normalize(way), bot->FacingDirection()) > 0.65f;
        if (Length(way) < range && (isSeen || !requirePointInFov))
            bot->FleeAndDiveFrom(position, diveTime, diveRange);
    }
}

bool ActorManager::RegisterSmokeTarget(const Vector3& position, int team, float lifetime)
{
    std::vector<SmokeTarget>& targets = instance->smokeTargets.at(team);
    // Deployed targets block new ones as well until they expire. At 20 m from one the request is
    // refused, at exactly 25 m it is accepted.
    if (std::ranges::any_of(targets, [&](const SmokeTarget& target) {
            return !target.IsExpired() && Length(target.position - position) < MIN_SMOKE_TARGET_SPACING;
        }))
        return false;
    targets.push_back({position, Time::now + lifetime, team});
    return true;
}

bool ActorManager::GetSmokeTargetInRange(int team, const Vector3& position, float range, int& index,
                                         Vector3& targetPosition)
{
    const std::vector<SmokeTarget>& targets = instance->smokeTargets.at(team);
    // Both outputs count only if the result is true. Otherwise index is the size of the list, and
    // the position may be that of a target out of range.
    targetPosition = {};
    for (index = 0; index < static_cast<int>(targets.size()); ++index)
    {
        if (targets[index].deployed)
            continue;
        targetPosition = targets[index].position;
        if (Length(targetPosition - position) < range)
            return true;
    }
    return false;
}

SmokeTarget& ActorManager::CompleteSmokeTarget(int team, int index)
{
    // The index is the one from GetSmokeTargetInRange. The returned reference points into the
    // vector, so registering another target can invalidate it.
    SmokeTarget& target = instance->smokeTargets.at(team).at(index);
    target.deployed = true;
    return target;
}

void ActorManager::SpawnAmmoReserveOnActor(Actor& actor)
{
    actor.hasSpawnedAmmoReserve = true;
    // The position is taken now, so the drop appears where the actor was at this moment and not
    // where he is after the delay.
    instance->StartRoutine(instance->SpawnAmmoReserve(actor.CenterPosition(), KICK_ACTOR_AMMO_RESERVE_DELAY));
    if (actor.hasWalkman)
        instance->StartRoutine(instance->SpawnTape(actor.CenterPosition(), KICK_ACTOR_AMMO_RESERVE_DELAY));
}

namespace
{
Routine PlaceLater(ActorManager&, Ref<GameObject> prefab, Vector3 position, float delay)
{
    co_await Seconds(delay);
    // Checked after the wait, so without a prefab nothing is placed.
    if (prefab)
        Instantiate(*prefab, {.position = position});
}
} // namespace

Routine ActorManager::SpawnAmmoReserve(Vector3 position, float delay)
{
    return PlaceLater(*this, ammoReservePrefab, position, delay);
}

Routine ActorManager::SpawnTape(Vector3 position, float delay)
{
    return PlaceLater(*this, tapePrefab, position, delay);
}
