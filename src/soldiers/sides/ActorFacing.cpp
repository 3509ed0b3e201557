/*
 * Decides where a soldier's body and upper body point. Update takes the aim from the controller, a
 * ladder or an obstacle being crossed, turns the body only as far as needed and leaves the rest to
 * the ik. The aim layer and the aiming flag are updated separately, and both give way to what else
 * he is doing.
 */
#include "soldiers/sides/ActorFacing.h"

#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorObstacles.h"
#include "weapons/Weapon.h"

namespace
{
constexpr int AIM_ANIMATION_LAYER = 1;
constexpr float CLAMP_FACING_ANGLE = 50, CLAMP_FACING_ANGLE_CROUCH_ALERTED = 20,
                CLAMP_FACING_ANGLE_PRONE = 10;

float YawOf(const Vector3& direction)
{
    return AtanAngle({direction.z, direction.x}) * degreesPerRadian;
}
} // namespace

void ActorFacing::Update()
{
    actor.animator->SetFloat("lean", actor.controller->Lean());
    Vector3 aim = actor.controller->FacingDirection();
    if (actor.ladder)
    {
        // On a ladder both body and aim follow the ladder, whatever the controller wants.
        aim = actor.ladder->GetTransform().GetForward();
        actor.GetTransform().SetRotation(actor.ladder->GetTransform().GetRotation());
    }
    else
    {
        if (!actor.obstacles->animationAction.TrueDone())
            aim = actor.obstacles->flatWay;
        // In a seat his body isn't turned here, but the ik still gets the aim.
        if (!actor.seat)
            TurnTo(aim);
    }
    actor.ik->aimPoint = actor.GetTransform().GetPosition() + aim * 100;
}

/// Only as far as his upper body can't follow the aim by itself.
void ActorFacing::TurnTo(const Vector3& aim)
{
    const float limit = actor.stance == Stance::Prone ? CLAMP_FACING_ANGLE_PRONE
                        : actor.stance == Stance::Crouch && actor.controller->IsAlert()
                            ? CLAMP_FACING_ANGLE_CROUCH_ALERTED
                            : CLAMP_FACING_ANGLE;
    // If he faces 0 and aims at 70 with a limit of 50, he turns to 20, which leaves exactly 50 to
    // the upper body. Within the limit the body stays still. DeltaAngle takes the short way round,
    // so 350 to 10 is a turn of 20.
    const float yaw = YawOf(actor.GetTransform().GetForward()), off = DeltaAngle(yaw, YawOf(aim));
    if (__builtin_fabsf(off) > limit)
        actor.GetTransform().SetRotation(Quaternion::Euler({0, yaw + off - Sign(off) * limit, 0}));
}

void ActorFacing::UpdateAimLayer()
{
    const bool isBusy = (!actor.controller->IdlePose() && actor.controller->UseSprintingAnimation()) ||
                        actor.ControllingVehicle() || actor.ladder || actor.IsSwimming() ||
                        !actor.obstacles->animationAction.TrueDone() || actor.stance == Stance::Prone;
    // At 3 a second, a full change of the layer takes a third of a second, so the arms don't snap
    // between poses.
    aimLayerWeight = MoveTowards(aimLayerWeight, isBusy ? 0 : 1, 3 * Time::delta);
    actor.animator->SetLayerWeight(AIM_ANIMATION_LAYER, aimLayerWeight);
}

void ActorFacing::UpdateAiming()
{
    // A running aimingAction keeps him aiming after the controller has let go. Bare hands can aim
    // too, but a fallen soldier can't.
    actor.aiming = !actor.fallenOver && (actor.controller->Aiming() || !aimingAction.TrueDone()) &&
                   (!actor.activeWeapon || actor.activeWeapon->CanBeAimed());
}

void Actor::ForceStance(Stance value)
{
    // The controller is told as well, so that both hold the same stance.
    stance = value;
    controller->ForceChangeStance(value);
}

void Actor::ApplyRecoil(const Vector3& impulse)
{
    constexpr int smallThing = 3; // as clips hold weapons
    // Without a weapon the "fire" trigger is used; the recoil reaches the controller in either
    // case.
    const bool hasThrown = activeWeapon && activeWeapon->configuration.pose == smallThing;
    animator->SetTrigger(hasThrown ? NameHash("throw") : NameHash("fire"));
    controller->ApplyRecoil(impulse);
}
