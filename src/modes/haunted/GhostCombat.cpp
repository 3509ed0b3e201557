/*
 * Runs the ghost's fight with the player. UpdateCombat watches the distance and opens or closes
 * the fight, which is one routine, Combat, looping through light bursts and a heavy shot. Both
 * kinds of shot leave through Fire, with different spread. isCharging is set by the routine and
 * read by UpdateCombat, so that distance alone doesn't break off a fight in mid-charge.
 */
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/Particles.h"
#include "engine/scene/Routine.h"
#include "modes/haunted/Ghost.h"
#include "soldiers/Actor.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

float Ghost::GetDistanceToPlayer() const
{
    // With no player the distance is infinite, which is beyond either range.
    const Ref<Fighter>& player = ActorManager::instance->player;
    return player ? Distance(player->Position(), GetTransform().GetPosition()) : infinity;
}

void Ghost::UpdateCombat()
{
    // The gap between the ranges keeps the fight from flickering: at 45 an idle ghost stays idle,
    // while one that fights goes on.
    constexpr float ENTER_COMBAT_RANGE = 30, EXIT_COMBAT_RANGE = 60, TURN_SPEED_COMBAT = 120;
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool isAlive = player && !player->dead;
    const float distance = GetDistanceToPlayer();
    if (!isInCombat)
    {
        if (isAlive && distance < ENTER_COMBAT_RANGE)
            StartCombat();
        return;
    }
    if (!isAlive || (distance > EXIT_COMBAT_RANGE && !isCharging))
        return EndCombat();
    TurnTo(ToGround(player->Position() - GetTransform().GetPosition()), TURN_SPEED_COMBAT);
}

void Ghost::StartCombat()
{
    isInCombat = true;
    combatCoroutine = StartRoutine(Combat());
    coreParticles->Play();
}

void Ghost::EndCombat()
{
    // The routine may be stopped at any of its waits, so whatever it could have left on is put out
    // here.
    isInCombat = isCharging = false;
    animator->SetBool("charge", false);
    StopRoutine(combatCoroutine);
    coreParticles->Stop();
    chargeParticles->Stop();
}

/// A few bursts, then it swells for one heavy shot, and begins anew.
Routine Ghost::Combat()
{
    constexpr float cooldown = 4, chargeTime = 5, windUp = 0.1f; // seconds
    co_await Seconds(cooldown);
    while (true)
    {
        for (int bursts = Random::RangeInt(2, 5); bursts > 0; --bursts)
        {
            animator->SetTrigger("attack");
            coreParticles->Stop(false);
            burstParticles->Play();
            co_await Seconds(windUp);
            audio->PlayOneShot(burstFire);
            coreParticles->Play();
            // Not awaited: twelve shots 0.03 seconds apart take about 0.36, and the next step
            // comes no sooner than 1.5, so bursts don't overlap.
            StartRoutine(FireLightProjectileBurst());
            co_await Seconds(Random::Range(1.5f, 3));
        }
        animator->SetBool("charge", true);
        isCharging = true;
        chargeParticles->Play();
        co_await Seconds(chargeTime);
        chargeParticles->Stop();
        coreParticles->Stop(false);
        isCharging = false;
        animator->SetTrigger("attack");
        burstParticles->Play();
        audio->PlayOneShot(chargeFire);
        co_await Seconds(windUp);
        FireChargedProjectile();
        animator->SetBool("charge", false);
        coreParticles->Play();
        co_await Seconds(cooldown);
    }
}

/// It doesn't follow whoever runs.
Routine Ghost::FireLightProjectileBurst()
{
    constexpr int PROJECTILE_BURST_NUMBER = 12;
    const Vector3 aim = Normalize(ActorManager::instance->player->CenterPosition() - core->GetPosition());
    for (int i = 0; i < PROJECTILE_BURST_NUMBER; ++i)
    {
        co_await Seconds(0.03f);
        Fire(*lightProjectile, aim, 0.3f);
    }
}

void Ghost::FireChargedProjectile()
{
    Fire(*heavyProjectile, Normalize(ActorManager::instance->player->CenterPosition() - core->GetPosition()),
         0.005f);
}

void Ghost::Fire(const GameObject& projectile, const Vector3& aim, float spread)
{
    // The aim has length 1, so a spread of 0.3 turns a shot by at most about 17 degrees, and 0.005
    // by about 0.3.
    const Quaternion rotation = Quaternion::LookRotation(aim + Random::InsideUnitSphere() * spread);
    ProjectilePoolManager::InstantiateProjectile(projectile, core->GetPosition(), rotation).StartTravelling();
}
