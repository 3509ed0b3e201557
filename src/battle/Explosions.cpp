/*
 * Carries out explosions and their effects on soldiers, vehicles, water and light. Explode records
 * the blast, tells the listeners and scripts, shows the effects and then hits soldiers before
 * vehicles; it returns whether any living soldier or vehicle was hit. Measure turns distance into
 * strength for both kinds of target and for EvaluateLastExplosionDamage, which answers later
 * questions from the recorded blast. Listeners belong to an owner and fall silent when he is gone.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "core/ModFailures.h"
#include "core/SMath.h"
#include "engine/content/Content.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/MuzzleFlashManager.h"

#include <algorithm>

namespace
{
constexpr float MAX_BALANCE_DAMAGE_THROUGH_WALL = 20, alertRange = 50; // metres

struct Blast
{
    float damage, balance; // shares of the full strength
};

// Each curve is read at the distance as a share of its own range: 3 metres of a range of 6 reads
// it at 0.5. Beyond the range the value at 1 holds, so callers check the range themselves where it
// matters.
Blast Measure(const ExplosionConfiguration& configuration, float distance)
{
    return {configuration.damageFalloff.Evaluate(Clamp01(distance / configuration.damageRange)),
            configuration.balanceFalloff.Evaluate(Clamp01(distance / configuration.balanceRange))};
}

/// Neither his feet nor his head can be seen from there.
bool IsBehindCover(const Actor& actor, const Vector3& point)
{
    const Vector3 feet = actor.Position() + Vector3{0, 0.05f, 0};
    // Without a controller there is no head position to ask for, and the middle of the body stands
    // in for it.
    const Vector3 head = actor.controller ? actor.controller->GetHeadPosition() : actor.CenterPosition();
    return Physics::IsBlocked(point, feet, Layer::Scenery) && Physics::IsBlocked(point, head, Layer::Scenery);
}

bool Hit(Actor& actor, const ActorManager::Explosion& explosion, bool isFriendly)
{
    const ExplosionConfiguration& configuration = explosion.configuration;
    const Vector3 way = actor.CenterPosition() - explosion.point;
    const float distance = Length(way);
    // This comes before the range check, so that living bots within 50 metres are alerted even by
    // a blast that can't hurt them.
    if (const Ref<AiActorController> bot = ActorManager::FindBot(actor);
        bot && distance < alertRange && !actor.dead)
        bot->SetAlert();
    if (distance > std::max(configuration.damageRange, configuration.balanceRange))
        return false;

    Blast blast = Measure(configuration, distance);
    if (isFriendly)
        blast.balance /= 2;
    const Vector3 direction = Normalize(way), push = direction * configuration.force * blast.balance;
    // Bodies are thrown about, but don't count as a hit.
    if (actor.dead)
    {
        actor.ApplyRigidbodyForce(push);
        return false;
    }
    DamageInfo info{.balanceDamage = blast.balance * configuration.balanceDamage,
                    .isSplashDamage = true,
                    .point = actor.CenterPosition(),
                    .direction = direction,
                    .impactForce = push,
                    .beKilledByBomb = true,
                    .isByGrenade = explosion.isGrenade};
    // Cover takes away all damage to health and limits the loss of balance to 20; the push stays
    // as it was. In the open, a friendly blast does a fifth of the damage to health.
    if (IsBehindCover(actor, explosion.point))
        info.balanceDamage = std::clamp(info.balanceDamage, 0.0f, MAX_BALANCE_DAMAGE_THROUGH_WALL);
    else
        info.healthDamage = blast.damage * configuration.infantryDamageMultiplier * configuration.damage *
                            (isFriendly ? 0.2f : 1);
    actor.Damage(explosion.source, info);
    return true;
}

bool Hit(Vehicle& vehicle, const ActorManager::Explosion& explosion)
try
{
    const float distance = Distance(vehicle.GetTransform().GetPosition(), explosion.point);
    // Distance is measured to the vehicle's own position, not to its hull, and cover plays no
    // part.
    if (!vehicle.GetGameObject().IsActive() || !vehicle.IsDamagedByRating(explosion.damageRating) ||
        distance >= explosion.configuration.damageRange)
        return false;
    vehicle.Damage(explosion.source,
                   Measure(explosion.configuration, distance).damage * explosion.configuration.damage);
    return true;
}
catch (const std::exception& error)
{
    // Caught for each vehicle, so that a failure in one doesn't keep the blast from the rest.
    HandleModException(error);
    return false;
}

/// What lies in shallow water throws it up.
void Splash(const Vector3& point)
{
    constexpr float deepest = 5; // metres
    float depth;
    // The second place, 0.2 metres lower, catches blasts just above the surface. The depth is
    // looked at only after IsInWater has said yes.
    for (const Vector3& place : {point, point - Vector3{0, 0.2f, 0}})
        if (WaterLevel::IsInWater(place, depth) && depth < deepest)
        {
            constexpr float lasting = 4; // seconds
            const Vector3 surface = point + Vector3{0, depth, 0};
            Destroy(Instantiate(Content::Get<GameObject>("effects/splash-blast"), {.position = surface}),
                    lasting);
            return;
        }
}

void Flash(const ActorManager::Explosion& explosion)
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    // Only strong blasts flash: a range above 3 and damage above 50, both. The distance below
    // needs a player.
    if (explosion.configuration.damageRange <= 3 || explosion.configuration.damage <= 50 || !player)
        return;
    constexpr float range = 20; // metres
    MuzzleFlashManager::RegisterLightFlash(explosion.point, Distance(explosion.point, player->Position()),
                                           explosion.source && !explosion.source->aiControlled, range);
}
} // namespace

bool ActorManager::Explode(Ref<Actor> source, const Vector3& point,
                           const ExplosionConfiguration& configuration, ArmorRating damageRating,
                           bool reduceFriendlyDamage, bool isGrenade)
try
{
    const Explosion explosion{source, point, configuration, damageRating, isGrenade};
    // Recorded before anybody is told, so that a listener can already call
    // EvaluateLastExplosionDamage for this blast.
    instance->lastExplosion = explosion;
    // A copy, because a listener may call OnExplosion, which changes the list during the loop.
    for (const ExplosionListener& listener : std::vector(instance->explosionListeners))
        if (listener.owner)
            listener.hear(explosion);
    gameEvents.onExplosion.Invoke(point, configuration.damageRange, source);
    Splash(point);
    Flash(explosion);

    bool hasHit = false;
    // At least alertRange, or else a small blast would never reach the bots that should only be
    // alerted.
    const float range = std::max({configuration.damageRange, configuration.balanceRange, alertRange});
    // The |= calls Hit for everyone, even after the first success. A source within reach counts as
    // his own friend, since his team is the same.
    for (const Ref<Actor>& actor : ActorsInRange(point, range))
        if (actor)
            hasHit |= Hit(*actor, explosion, reduceFriendlyDamage && source && source->team == actor->team);
    for (const Ref<Vehicle>& vehicle : std::vector(instance->vehicles))
        if (vehicle)
            hasHit |= Hit(*vehicle, explosion);
    return hasHit;
}
catch (const std::exception& error)
{
    HandleModException(error);
    return false;
}

void ActorManager::OnExplosion(Component& owner, std::function<void(const Explosion&)> listener)
{
    // Listeners whose owners are gone are cleared out here, whenever a new one arrives; until then
    // Explode skips them.
    std::erase_if(instance->explosionListeners, [](const ExplosionListener& old) { return !old.owner; });
    instance->explosionListeners.push_back({owner, std::move(listener)});
}

// What the last blast would do at a point, without doing it. Neither friendship nor the infantry
// multiplier counts here. Before the first explosion the answer is an empty DamageInfo.
DamageInfo ActorManager::EvaluateLastExplosionDamage(const Vector3& point, bool ignoreLevelGeometry)
{
    if (!instance->lastExplosion)
        return {};
    const Explosion& explosion = *instance->lastExplosion;
    const ExplosionConfiguration& configuration = explosion.configuration;
    const Vector3 way = point - explosion.point;
    const Blast blast = Measure(configuration, Length(way));
    DamageInfo info{.balanceDamage = std::max(blast.balance, 0.0f) * configuration.balanceDamage,
                    .isSplashDamage = true,
                    .point = point,
                    .direction = Normalize(way),
                    .impactForce = Normalize(way) * configuration.force * std::max(blast.balance, 0.0f)};
    if (ignoreLevelGeometry || !Physics::IsBlocked(explosion.point, point, Layer::Scenery))
        info.healthDamage = std::max(blast.damage, 0.0f) * configuration.damage;
    else
        info.balanceDamage = std::min(info.balanceDamage, MAX_BALANCE_DAMAGE_THROUGH_WALL);
    return info;
}

void ActorManager::CreateBloodExplosion(const RaycastHit& hit)
{
    Instantiate(
        *instance->genericExplosionPrefab,
        {.position = hit.point, .rotation = SMath::LookRotationRespectUp(Vector3::forward, hit.normal)});
    // The blast starts a little off the surface, since the lines that test for cover are drawn
    // from its centre.
    Explode({}, hit.point + hit.normal * 0.3f, instance->bloodExplosion, ArmorRating::AntiTank, false);
}
