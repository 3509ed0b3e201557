/*
 * Knocks a soldier down and brings him back to his feet. FallOver hands the body to the ragdoll
 * and takes away input, IK and weapon; UpdateRagdollStates watches the fall, deals its damage and
 * calls GetUp once he has lain still. UpdateGetup then blends back to the animation until
 * FinishGettingUp returns the weapon. InstantGetUp skips the blend but ends in the same place.
 */
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/physics/Rigidbody.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "weapons/ThrowableWeapon.h"

namespace
{
constexpr float RAGDOLL_GETUP_SPEED_THRESHOLD = 2;                                   // metres per second
constexpr float FALL_DAMAGE_DAMAGE_THRESHOLD = 7, FALL_DAMAGE_LETHAL_THRESHOLD = 30; // metres
} // namespace

void Actor::KnockOver(const Vector3& force)
{
    // One who already lies gets no further push from here.
    if (ragdoll->IsRagdoll())
        return;
    // The push comes second, since FallOver starts the ragdoll with his own velocity.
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
    animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, 1);
    fallAction.Start();
    getupAction.Stop();
    isGettingUp = false;
    if (!activeWeapon)
        return;
    // Reload, throw and aim are ended while the weapon is still active; FinishGettingUp shows it
    // again.
    activeWeapon->CancelReload();
    if (auto* const throwable = dynamic_cast<ThrowableWeapon*>(&*activeWeapon))
        throwable->CancelThrow();
    activeWeapon->SetAiming(false);
    activeWeapon->GetGameObject().SetActive(false);
}

void Actor::OnBalanceSetManually()
{
    // Exactly 0 still leaves him standing; below that, balance is put back to 0 and he falls.
    if (balance >= 0)
        return;
    balance = 0;
    FallOver();
}

/// On the ground: he waits until he lies still, then gets up.
void Actor::UpdateRagdollStates()
{
    moving = false;
    const bool isFalling = Length(Velocity()) > RAGDOLL_GETUP_SPEED_THRESHOLD;
    makesProximityMovementNoise = isFalling;
    animator->SetBool("falling", isFalling);
    animator->SetBool("onBack", Iskulou || ragdoll->OnBack());
    animator->SetBool("swim forward", IsSwimming() && controller->SwimInput() != Vector3());

    // Restarted in every update that isn't calm, so it runs out only after an unbroken rest. An
    // animated body restarts it too, which keeps GetUp from being called again.
    if (isFalling || !fallAction.TrueDone() || !ragdoll->IsRagdoll() || WasRecentlyInWater())
        stopFallAction.Start();
    else if (stopFallAction.TrueDone())
        GetUp();

    const bool wasFalling = isFallingAsRagdoll;
    isFallingAsRagdoll = Velocity().y < -1;
    if (isFallingAsRagdoll)
        return;
    ResetParachuteCountdown();
    // He has landed when his downward speed drops to 1 or less. The start height is renewed only
    // while he isn't falling, so here it still holds the height from before the fall.
    if (wasFalling && !isGettingUp)
        DealFallDamage();
    else
        fallStartHeight = Position().y;
}

void Actor::DealFallDamage()
{
    const float drop = fallStartHeight - Position().y;
    if (drop <= FALL_DAMAGE_DAMAGE_THRESHOLD)
        return;
    // Grows evenly from 0 at 7 metres to 100 at 30: a drop of 18.5 gives 11.5 / 23 * 100 = 50.
    const float damage = (drop - FALL_DAMAGE_DAMAGE_THRESHOLD) /
                         (FALL_DAMAGE_LETHAL_THRESHOLD - FALL_DAMAGE_DAMAGE_THRESHOLD) * 100;
    Damage({}, {.healthDamage = damage,
                .balanceDamage = damage,
                .isPiercing = true,
                .point = Position(),
                .direction = -controller->FacingDirection()});
}

void Actor::GetUp()
{
    ragdoll->Animate();
    controller->GettingUp();
    getupAction.Start();
    isGettingUp = true;
    animator->SetBool("ragdolled", false);
    bonusSprintSpeedAction.StartLifetime(BONUS_SPRINT_SPEED_CHARGE_TIME);
}

void Actor::UpdateGetup()
{
    if (!isGettingUp)
        return;
    const float share = getupAction.Ratio();
    // Stays at 1 or more for the first half and then fades: 1.5 at a quarter of the way, 0.5 at
    // three quarters.
    animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, (1 - share) * 2);
    ik->weight = share;
    if (share > 0.5f)
        controller->EnableInput();
    if (getupAction.TrueDone())
        FinishGettingUp();
}

void Actor::FinishGettingUp()
{
    fallenOver = isGettingUp = false;
    climbObstacleCooldownAction.Start();
    controller->EndRagdoll();
    if (activeWeapon)
    {
        activeWeapon->GetGameObject().SetActive(true);
        activeWeapon->OnWeaponAnimatorActivated();
    }
    bonusSprintSpeedAction.StartLifetime(BONUS_SPRINT_SPEED_CHARGE_TIME);
    animatedSoldierHeightOffset = 0;
    // With no offset and the present height as the last one, SmoothHeight doesn't take the rise
    // from the ground for a step.
    lastSoldierHeight = GetTransform().GetPosition().y;
}

void Actor::InstantGetUp()
{
    ragdoll->StopRagdoll();
    animator->SetBool("ragdolled", false);
    controller->GettingUp();
    controller->EnableInput();
    animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, 0);
    ik->weight = 1;
    FinishGettingUp();
}

void Actor::InstantGetUpAtPosition(const Vector3& position)
{
    // Moved first, so that the height FinishGettingUp records is read after the move.
    controller->GetTransform().SetPosition(position);
    InstantGetUp();
}

float Actor::GetupProgress() const
{
    return ragdoll->IsRagdoll() ? 0 : getupAction.Ratio();
}
