/*
 * Decides whether a bot stands, crouches, lies or leans. BotPosture::Update eases the lean and
 * switches the crouch with a delay, while the controller's Lean, Crouch and Prone answer from that
 * state. What HoldPosture has told him goes before all else until its timer runs out.
 */
#include "ai/mind/BotPosture.h"

#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "weapons/Weapon.h"

namespace
{
/// Who can't fire for a while keeps his head down.
bool IsBusy(const Ref<Weapon>& weapon)
{
    // Short cooldowns don't count, or he'd duck between the shots of a fast gun.
    return weapon && (weapon->reloading || (weapon->configuration.cooldown > 0.3f && weapon->CoolingDown()));
}
} // namespace

void BotPosture::Update()
{
    const Ref<CoverPoint>& cover = bot.cover;
    float wanted = 0;
    if (!toldAction.TrueDone())
        wanted = toldLean;
    else if (bot.inCover && cover && cover->type != CoverPointType::Crouch)
        wanted = IsBusy(bot.actor->activeWeapon) ? 0 : cover->type == CoverPointType::LeanLeft ? -1 : 1;
    else if (bot.isInCqcZone)
        wanted = bot.GetCornerLean();
    // From one side fully to the other takes a second.
    lean = MoveTowards(lean, wanted, 2 * Time::delta);
    if (bot.IsMoving() || bot.isSeated)
        lastStep = Time::now;
    constexpr double pause = 1; // seconds, unless he has to run
    const bool isRunning = bot.IsFleeing() || bot.IsSprinting();
    // The pause stops him from bobbing up and down. Running skips it, and since a runner never
    // wants to crouch, that only gets him up faster.
    if (WantsToCrouch() != isLow && (isRunning || Time::now - lastChange > pause))
    {
        isLow = !isLow;
        lastChange = Time::now;
    }
}

/// Whoever only waits for his leader's next step stays upright.
bool BotPosture::WantsToCrouch() const
{
    constexpr double stop = 1; // seconds
    if (bot.IsFleeing() || bot.IsSprinting() || !bot.IsAlert())
        return false;
    // An alert bot under fire goes low even on the move; otherwise he must have stood still for
    // over a second.
    if (bot.IsTakingFire() || Time::now - lastStep > stop)
        return true;
    return bot.IsOnPlayerSquad() && bot.squad->leader->Crouch();
}

/// Far away, and only where he'd see his target from down there.
void BotPosture::CheckEngageTargetWhileProne()
{
    const Actor& actor = *bot.actor;
    // The ray starts 0.2 metres above the ground, where his eyes would be when he lies down.
    engagesProne = !actor.IsSeated() && !bot.HasPath() && bot.targetDistance > 200 &&
                   bot.HasSpottedTarget() &&
                   ActorManager::CanSeeRayTest(actor, *bot.target, actor.Position() + Vector3(0, 0.2f, 0),
                                               bot.target->CenterPosition());
}

float AiActorController::Lean()
{
    return posture->lean;
}

void AiActorController::HoldPosture(Stance stance, float lean)
{
    // Holds for the timer's one second only, so a longer pose has to be told again.
    posture->toldAction.Start();
    posture->toldStance = stance;
    posture->toldLean = lean;
}

bool AiActorController::Crouch()
{
    if (!posture->toldAction.TrueDone())
        return posture->toldStance == Stance::Crouch;
    if (inCover && cover)
        return cover->type == CoverPointType::Crouch && IsBusy(actor->activeWeapon);
    return posture->isLow;
}

bool AiActorController::Prone()
{
    if (!posture->toldAction.TrueDone())
        return posture->toldStance == Stance::Prone;
    // Goes before the reasons to lie down, as such a weapon can't be used there.
    if (actor->activeWeapon && !actor->activeWeapon->allowProne)
        return false;
    // engagesProne dates from the last check, so path and target are asked again.
    if (!HasPath() && HasSpottedTarget() && posture->engagesProne)
        return true;
    return cachedIsFollowing && squad && squad->leader && squad->leader->actor->stance == Stance::Prone;
}
