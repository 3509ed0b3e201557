/*
 * Takes a hit from the first refusal to the last consequence, and runs the recovery that follows.
 * Actor::Damage lets armour and an enclosed seat weaken or stop the hit, subtracts what is left
 * from health and balance, and then has ActorDamage show blood and choose one reaction. Two
 * versions of the hit travel side by side: the one left by the armour decides what he loses, the
 * original supplies force and flags. Draining the armour, wavering aim and recovery are separate
 * steps that must be called repeatedly to make progress.
 */
#include "soldiers/sides/ActorDamage.h"

#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "core/PlayerMoments.h"
#include "core/SuperKey.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorDeath.h"
#include "soldiers/sides/ActorMovement.h"
#include "soldiers/sides/ActorParachute.h"
#include "weapons/DecalManager.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float HERO_ARMOR_MAX_DAMAGE = 40, HERO_ARMOR_MAX_BALANCE_DAMAGE = 45,
                HERO_ARMOR_ACCUMULATED_DAMAGE_DRAIN_RATE = 1; // of the maximum, in a second
constexpr float RAGDOLL_TOSS_BALANCE_DAMAGE_THRESHOLD = 200, RAGDOLL_TOSS_FORCE_MAGNITUDE = 2;
constexpr int MAX_BLOOD_DROPS_PER_DAMAGE = 16;
} // namespace

bool Actor::Damage(Ref<Actor> source, const DamageInfo& info)
{
    const bool isFriendly = source && source->team == team;
    // The event comes last, so its listeners hear only of hits that nothing before it has refused,
    // and a true answer from them swallows the hit. A refusal here leaves the armour and the wake
    // timer untouched.
    if (isInvulnerable || (!aiControlled && SuperKey::IsUnhurt) ||
        (CurrentBattle::instance->isZombieMode && isFriendly) || onTakeDamage.Invoke(*this, source, info))
        return false;
    const DamageInfo felt = injury->WearHeroArmor(info);
    death->staysAwakeAction.Start();
    if (injury->IsShielded(info) || dead)
        return false;

    if (felt.healthDamage > 5)
        movement->DelayBonusSprint();
    controller->ReceivedDamage(isFriendly, info.healthDamage, info.balanceDamage, info.point, info.direction,
                               info.impactForce);
    health -= felt.healthDamage;
    // An enclosed seat keeps his balance as it is, so a hit that pierces it can wound but not
    // unbalance him. Elsewhere balance stops at -100, however many hits add up.
    if (!seat || !seat->enclosed)
        balance = std::max(balance - felt.balanceDamage, -100.0f);
    injury->Bleed(felt);

    // Read before React, which may knock him over and so change fallenOver. Unscripted hits on
    // hero armour keep at most 45 balance damage and never pass the threshold of 200.
    const bool isTossed =
        info.isSplashDamage && !fallenOver && felt.balanceDamage > RAGDOLL_TOSS_BALANCE_DAMAGE_THRESHOLD;
    // Comes after the subtraction, because the wait begins only if the new health counts as
    // injured. Each further hit that leaves him injured starts it again.
    if (!aiControlled)
        injury->StartRecoveryWait();
    injury->React(source, info);
    if (isTossed && ragdoll->IsRagdoll())
        injury->Toss();
    controller->OnHealthChanged(true);
    if (aiControlled)
    {
        if (felt.balanceDamage > 20)
            parachute->stunAction.Start();
        if (ActorInfo)
            ActorInfo->SetHealth(health / maxHealth);
    }
    return true;
}

/// Its wearer loses so much health in a second at most.
DamageInfo ActorDamage::WearHeroArmor(DamageInfo info)
{
    // Scripted damage passes the armour whole and uses up none of its allowance.
    if (!actor.hasHeroArmor || info.isScripted)
        return info;
    // With 30 already let through, a hit of 25 finds room for 10 and fills the total to 40.
    // Further hits then cost no health until the total drains. Balance damage is limited for each
    // hit alone and is not added up.
    const float room = HERO_ARMOR_MAX_DAMAGE - armorDamage;
    info.healthDamage =
        actor.HeroArmorIgnoresDamage() ? 0 : std::min(info.healthDamage, std::max(room, 0.0f));
    info.balanceDamage = std::min(info.balanceDamage, HERO_ARMOR_MAX_BALANCE_DAMAGE);
    armorDamage = std::min(armorDamage + info.healthDamage, HERO_ARMOR_MAX_DAMAGE);
    return info;
}

void ActorDamage::DrainArmorDamage()
{
    // A full total of 40 is gone after one second without hits.
    armorDamage = MoveTowards(armorDamage, 0,
                              HERO_ARMOR_MAX_DAMAGE * HERO_ARMOR_ACCUMULATED_DAMAGE_DRAIN_RATE * Time::delta);
}

bool ActorDamage::IsShielded(const DamageInfo& info) const
{
    // Piercing hits always get through. Others do so only at a seat open to direct fire, and
    // splash damage not even there.
    return actor.seat && actor.seat->enclosed && !info.isPiercing &&
           (!actor.seat->enclosedDamagedByDirectFire || info.isSplashDamage);
}

/// The player feels it instead: his own blood would hide the rest from him.
void ActorDamage::Bleed(const DamageInfo& info) const
{
    if (!actor.controller->SeesOwnBlood())
        return;
    // One drop for every ten points begun: 35 damage gives 4 drops, and from 150 upwards the limit
    // of 16 isn't far. No health damage, as when armour takes it all, means no blood.
    const int drops =
        std::min(static_cast<int>(std::ceil(info.healthDamage / 10)), MAX_BLOOD_DROPS_PER_DAMAGE);
    const float share = CurrentBattle::GameParameters().bloodExplosions ? 0.3f : 0.1f;
    for (int i = 0; i < drops; ++i)
        DecalManager::CreateBloodDrop(info.point, ClampLength(info.impactForce * share, 5), actor.team);
}

/// He dies, is pushed, falls or flinches.
void ActorDamage::React(const Ref<Actor>& source, const DamageInfo& info)
{
    // Death is tested first, so a fatal hit never ends as a mere fall. A body that is already limp
    // is only pushed, whatever its balance.
    if (actor.health <= 0)
    {
        if (source)
            battleNews.onKill.Raise(BattleNews::Kill{source, actor, info.beKilledByBomb, info.isByGrenade});
        recoveryAction.Stop();
        actor.Die(info.impactForce, source, false);
    }
    else if (actor.ragdoll->IsRagdoll())
        actor.ApplyRigidbodyForce(info.impactForce);
    else if (actor.balance < 0)
    {
        if (!actor.aiControlled)
            playerMoments.onKnockedOver.Raise();
        actor.KnockOver(Vector3{0, 100, 0} + info.impactForce);
    }
    else
        Hurt(Random::Range(-2, 2));
}

/// An explosion lifts him off the ground, a little more on one side.
void ActorDamage::Toss()
{
    // All limbs are pushed at the same random spot, up to 5 away from him on the ground plane,
    // which gives the body some spin. VelocityChange leaves mass out, so heavy and light limbs
    // rise alike.
    const Vector3 place = actor.GetTransform().GetPosition() + ToGround(Random::InsideUnitSphere()) * 5;
    for (const Ref<Rigidbody>& body : actor.ragdoll->rigidbodies)
        body->AddForceAtPosition({0, RAGDOLL_TOSS_FORCE_MAGNITUDE, 0}, place, ForceMode::VelocityChange);
}

void ActorDamage::Hurt(float x)
{
    if (actor.fallenOver || actor.dead)
        return;
    actor.animator->SetFloat("hurt x", x);
    actor.animator->SetTrigger("hurt");
    hurtAction.Start();
}

/// His aim wavers, and comes back.
void ActorDamage::UpdateHurt()
{
    if (hurtAction.TrueDone() || actor.fallenOver)
        return;
    const float share = hurtAction.Ratio();
    // The weight is 1 at ratio 0, drops to 0.5 at 0.2 and climbs back to 1 at the end: 0.5 + 0.625
    // * 0.8. Both branches meet at 0.5, so the aim doesn't jump.
    actor.ik->weight = 0.5f + (share < 0.2f ? 0.5f - 2.5f * share : 0.625f * (share - 0.2f));
}

void Actor::SetHealth(float value)
{
    if (!dead)
        health = value;
}

bool Actor::IsInjured() const
{
    constexpr float barely = 100;
    // With a maximum of 250 he is injured only below 100; with a maximum of 60, below 60. At zero
    // or less he is not injured but dying, so no recovery begins.
    return health > 0 && health < std::min(barely, maxHealth);
}

/// The player's soldier is well again if nobody hits him for a while.
void ActorDamage::StartRecoveryWait()
{
    if (!actor.IsInjured())
        return;
    Log("开始");
    recoveryAction.Start();
}

void ActorDamage::Recover()
{
    // A zero end counts as no wait at all, so a soldier who was never hurt isn't healed here.
    // Health returns in one step, not bit by bit.
    if (actor.aiControlled || recoveryAction.GetEnd() == 0 || !recoveryAction.Done())
        return;
    actor.health = actor.maxHealth;
    actor.controller->OnHealthChanged(true);
    recoveryAction.Stop();
}

bool Actor::HeroArmorIgnoresDamage() const
{
    return hasHeroArmor && !injury->armorIgnoresDamageAction.TrueDone();
}
