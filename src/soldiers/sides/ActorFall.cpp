/*
 * Takes a soldier from his feet into a ragdoll and back again. FallOver starts the ragdoll and
 * puts his weapon away; UpdateLying then waits until he has lain still and calls GetUp, after
 * which UpdateGettingUp blends him back over the time of getupAction and FinishGettingUp returns
 * his weapon. InstantGetUp reaches the same end without the blend. Fall damage is measured from
 * startHeight, which the walking, ladder and parachute code also set, so whatever carries him has
 * to keep that height current.
 */
#include "soldiers/sides/ActorFall.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Rigidbody.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorMovement.h"
#include "soldiers/sides/ActorObstacles.h"
#include "soldiers/sides/ActorParachute.h"
#include "weapons/ThrowableWeapon.h"

#include <utility>

namespace
{
constexpr float RAGDOLL_GETUP_SPEED_THRESHOLD = 2;                                   // metres per second
constexpr float FALL_DAMAGE_DAMAGE_THRESHOLD = 7, FALL_DAMAGE_LETHAL_THRESHOLD = 30; // metres
} // namespace

// Whoever is a ragdoll already gets no further push from here. The force comes after FallOver
// because it acts on the main rigidbody of the ragdoll.
void Actor::KnockOver(const Vector3& force)
{
    if (ragdoll->IsRagdoll())
        return;
    FallOver();
    ApplyRigidbodyForce(force);
}

void Actor::ApplyRigidbodyForce(const Vector3& force)
{
    ragdoll->MainRigidbody().AddForce(force, ForceMode::Impulse);
}

void Actor::FallOver()
{
    if (Iskulou)
        return;
    if (seat)
        LeaveSeat(true);
    if (ladder)
        ExitLadder();
    animator->SetBool("ragdolled", true);
    fallenOver = true;
    ragdoll->Ragdoll(cachedVelocity);
    controller->DisableInput();
    controller->StartRagdoll();
    ik->weight = 0;
    animator->SetLayerWeight(ActorFall::RAGDOLL_ANIMATION_LAYER, 1);
    fall->lyingAction.Start();
    // A fall in the midst of getting up breaks that off: without isGettingUp, UpdateGettingUp does
    // nothing and cannot give him back his weapon while he lies.
    fall->getupAction.Stop();
    fall->isGettingUp = false;
    if (!activeWeapon)
        return;
    activeWeapon->CancelReload();
    if (auto* const throwable = dynamic_cast<ThrowableWeapon*>(&*activeWeapon))
        throwable->CancelThrow();
    activeWeapon->SetAiming(false);
    activeWeapon->GetGameObject().SetActive(false);
}

void Actor::OnBalanceSetManually()
{
    // A balance of exactly zero still keeps him standing. A negative one is put back to zero, so
    // the same loss does not throw him again at the next call.
    if (balance >= 0)
        return;
    balance = 0;
    FallOver();
}

/// On the ground: he waits until he lies still, then gets up.
void ActorFall::UpdateLying()
{
    actor.moving = false;
    const bool isFalling = Length(actor.Velocity()) > RAGDOLL_GETUP_SPEED_THRESHOLD;
    actor.makesProximityMovementNoise = isFalling;
    actor.animator->SetBool("falling", isFalling);
    actor.animator->SetBool("onBack", actor.Iskulou || actor.ragdoll->OnBack());
    actor.animator->SetBool("swim forward", actor.IsSwimming() && actor.controller->SwimInput() != Vector3());

    // Each of these conditions restarts stillAction, so he gets up only after 0.3 seconds in which
    // none of them held, and not before lyingAction has run its two seconds.
    if (isFalling || !lyingAction.TrueDone() || !actor.ragdoll->IsRagdoll() || actor.WasRecentlyInWater())
        stillAction.Start();
    else if (stillAction.TrueDone())
        actor.GetUp();

    // Damage falls due in the one update in which the drop ends. In the other updates without a
    // drop startHeight follows his body, so that the next drop is measured from where it begins.
    const bool wasFalling = isDropping;
    isDropping = actor.Velocity().y < -1;
    if (isDropping)
        return;
    actor.parachute->ResetCountdown();
    if (wasFalling && !isGettingUp)
        DealDamage();
    else
        startHeight = actor.Position().y;
}

void ActorFall::DealDamage()
{
    // The exchange makes the present height the new start, so one drop cannot be counted twice.
    const float height = actor.Position().y, drop = std::exchange(startHeight, height) - height;
    if (drop <= FALL_DAMAGE_DAMAGE_THRESHOLD)
        return;
    // Grows evenly between the two thresholds: a drop of 18.5 metres gives 11.5 / 23 * 100 = 50,
    // one of 30 metres gives 100, and a deeper one gives more than 100.
    const float damage = (drop - FALL_DAMAGE_DAMAGE_THRESHOLD) /
                         (FALL_DAMAGE_LETHAL_THRESHOLD - FALL_DAMAGE_DAMAGE_THRESHOLD) * 100;
    actor.Damage({}, {.healthDamage = damage,
                      .balanceDamage = damage,
                      .isPiercing = true,
                      .point = actor.Position(),
                      .direction = -actor.controller->FacingDirection()});
}

void Actor::LandOnFeet()
{
    if (!parachuteDeployed && !immersedInWater)
        fall->DealDamage();
}

void Actor::GetUp()
{
    ragdoll->Animate();
    controller->GettingUp();
    fall->getupAction.Start();
    fall->isGettingUp = true;
    animator->SetBool("ragdolled", false);
    movement->DelayBonusSprint();
}

void ActorFall::UpdateGettingUp()
{
    if (!isGettingUp)
        return;
    const float share = getupAction.Ratio();
    // The weight runs from 2 to 0: it is 1 at half time and 0.5 at three quarters, so the lying
    // pose does not begin to give way before the second half, when his input returns too.
    actor.animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, (1 - share) * 2);
    actor.ik->weight = share;
    if (share > 0.5f)
        actor.controller->EnableInput();
    if (getupAction.TrueDone())
        FinishGettingUp();
}

void ActorFall::FinishGettingUp()
{
    actor.fallenOver = isGettingUp = false;
    actor.obstacles->cooldownAction.Start();
    actor.controller->EndRagdoll();
    if (actor.activeWeapon)
    {
        actor.activeWeapon->GetGameObject().SetActive(true);
        actor.activeWeapon->OnWeaponAnimatorActivated();
    }
    actor.movement->DelayBonusSprint();
    actor.movement->heightOffset = 0;
    // Taking his present height as the last one keeps SmoothHeight from treating an earlier
    // change, such as a move by InstantGetUpAtPosition, as a step.
    actor.movement->lastHeight = actor.GetTransform().GetPosition().y;
}

void Actor::InstantGetUp()
{
    ragdoll->StopRagdoll();
    animator->SetBool("ragdolled", false);
    controller->GettingUp();
    controller->EnableInput();
    // These are the values the blend would have ended with, set at once.
    animator->SetLayerWeight(ActorFall::RAGDOLL_ANIMATION_LAYER, 0);
    ik->weight = 1;
    fall->FinishGettingUp();
}

void Actor::InstantGetUpAtPosition(const Vector3& position)
{
    controller->GetTransform().SetPosition(position);
    InstantGetUp();
}

float Actor::GetupProgress() const
{
    return ragdoll->IsRagdoll() ? 0 : fall->getupAction.Ratio();
}
