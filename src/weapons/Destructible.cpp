/*
 * Lets scenery take damage until it breaks, then swaps one set of objects for another. Damage
 * arrives directly or, if takeSplashDamage is set, from explosions that Start subscribes to and
 * OnExplosion turns into an amount. Damage takes that amount from health and calls Die when none
 * is left; Shatter reaches Die without touching health. Release sets the new pieces loose.
 */
#include "weapons/Destructible.h"

#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"

void Destructible::Describe(Class<Destructible>& type)
{
    type.Field("smallArmsMultiplier", &Destructible::smallArmsMultiplier);
    type.Field("heavyArmsMultiplier", &Destructible::heavyArmsMultiplier);
    type.Field("antiTankMultiplier", &Destructible::antiTankMultiplier);
    type.Field("armorDamagedBy", &Destructible::armorDamagedBy);
    type.Field("canInstantShatter", &Destructible::canInstantShatter);
    type.Field("armorInstantShatteredBy", &Destructible::armorInstantShatteredBy);
    type.Field("activateOnDeath", &Destructible::activateOnDeath);
    type.Field("disableOnDeath", &Destructible::disableOnDeath);
    type.Field("showHitIndicator", &Destructible::showHitIndicator);
    type.Field("takeSplashDamage", &Destructible::takeSplashDamage);
    type.Field("health", &Destructible::health);
}

void Destructible::Start()
{
    if (takeSplashDamage)
        ActorManager::OnExplosion(*this, [this](const ActorManager::Explosion& explosion) {
            // The callback passes on just the source and the rating; OnExplosion asks ActorManager
            // for the strength itself.
            OnExplosion(explosion.source, explosion.damageRating);
        });
}

float Destructible::GetDamageMultiplier(ArmorRating rating) const
{
    // Any rating other than the two named here gets the small arms factor.
    return rating == ArmorRating::HeavyArms  ? heavyArmsMultiplier
           : rating == ArmorRating::AntiTank ? antiTankMultiplier
                                             : smallArmsMultiplier;
}

void Destructible::Damage(Ref<Actor>, float amount)
{
    health -= amount;
    // Exactly 0 counts as broken: a blast of 200 with a factor of 1.5 takes all of 300. Health may
    // sink further afterwards, but isDead keeps Die from running again.
    if (health <= 0 && !isDead)
        Die();
}

void Destructible::OnExplosion(Ref<Actor> source, ArmorRating rating)
{
    if (isDead || !IsDamagedByRating(rating))
        return;
    const DamageInfo blast = ActorManager::EvaluateLastExplosionDamage(GetTransform().GetPosition(), true);
    Damage(source, blast.healthDamage * GetDamageMultiplier(rating));
}

void Destructible::Die()
try
{
    // Set before any object is switched, so damage that arrives meanwhile cannot start a second
    // death.
    isDead = true;
    for (const Ref<GameObject>& object : disableOnDeath)
        object->SetActive(false);
    // Runs after the disabling, so an object in both lists ends up active.
    for (const Ref<GameObject>& object : activateOnDeath)
        Release(*object);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, GetGameObject().GetPath() + ": " + error.what());
}

void Destructible::Release(GameObject& piece)
{
    piece.SetActive(true);
    const Ref<Rigidbody> body = piece.FindComponent<Rigidbody>();
    // Pieces without a body, or with a kinematic one, stay attached to their parent.
    if (!body || body->isKinematic)
        return;
    piece.GetTransform().SetParent(nullptr);
    SetupActivatedRigidbody(*body);
}

void Destructible::SetupActivatedRigidbody(Rigidbody& rigidbody)
{
    // A random spin of at most 3, given as a change of velocity, so heavy and light pieces turn
    // alike.
    rigidbody.AddTorque(Random::InsideUnitSphere() * 3, ForceMode::VelocityChange);
}
