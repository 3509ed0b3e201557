/*
 * Turns a soldier towards his aim and sets how far the aiming animation shows. UpdateFacing picks
 * the direction, with a ladder or an obstacle overriding the controller, and gives it to TurnTo
 * for the body and to the IK as a distant point. UpdateAimLayer and UpdateAiming keep the layer
 * weight and the aiming flag apart from that.
 */
#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActorIk.h"
#include "weapons/Weapon.h"

namespace
{
constexpr float CLAMP_FACING_ANGLE = 50, CLAMP_FACING_ANGLE_CROUCH_ALERTED = 20,
                CLAMP_FACING_ANGLE_PRONE = 10;

float YawOf(const Vector3& direction)
{
    // With z first, 0 degrees lies along z and 90 along x, as the Euler angle in TurnTo expects.
    return AtanAngle({direction.z, direction.x}) * degreesPerRadian;
}
} // namespace

void Actor::UpdateFacing()
{
    animator->SetFloat("lean", controller->Lean());
    Vector3 aim = controller->FacingDirection();
    if (ladder)
    {
        aim = ladder->GetTransform().GetForward();
        GetTransform().SetRotation(ladder->GetTransform().GetRotation());
    }
    else
    {
        if (!climbObstacleAnimationAction.TrueDone())
            aim = climbObstacleFlatDelta;
        // In a seat his body keeps its rotation and just the aim point below moves.
        if (!seat)
            TurnTo(aim);
    }
    ik->aimPoint = GetTransform().GetPosition() + aim * 100;
}

/// Only as far as his upper body can't follow the aim by itself.
void Actor::TurnTo(const Vector3& aim)
{
    const float limit = stance == Stance::Prone ? CLAMP_FACING_ANGLE_PRONE
                        : stance == Stance::Crouch && controller->IsAlert()
                            ? CLAMP_FACING_ANGLE_CROUCH_ALERTED
                            : CLAMP_FACING_ANGLE;
    const float yaw = YawOf(GetTransform().GetForward()), off = DeltaAngle(yaw, YawOf(aim));
    // Turns by the excess alone: at yaw 0, with the aim at 70 and a limit of 50, he turns to 20.
    if (__builtin_fabsf(off) > limit)
        GetTransform().SetRotation(Quaternion::Euler({0, yaw + off - Sign(off) * limit, 0}));
}

void Actor::UpdateAimLayer()
{
    const bool isBusy = (!controller->IdlePose() && controller->UseSprintingAnimation()) ||
                        ControllingVehicle() || ladder || IsSwimming() ||
                        !climbObstacleAnimationAction.TrueDone() || stance == Stance::Prone;
    // At 3 a second, a full fade takes a third of a second.
    aimAnimationLayerWeight = MoveTowards(aimAnimationLayerWeight, isBusy ? 0 : 1, 3 * Time::delta);
    animator->SetLayerWeight(AIM_ANIMATION_LAYER, aimAnimationLayerWeight);
}

void Actor::UpdateAiming()
{
    aiming = !fallenOver && (controller->Aiming() || !aimingAction.TrueDone()) &&
             (!activeWeapon || activeWeapon->CanBeAimed());
}

float Actor::GetBonusSprintAmount() const
{
    // Stays 0 for three quarters of the charge, then climbs: a ratio of 0.875 gives (0.875 - 0.75)
    // * 4 = 0.5.
    return bonusSprintSpeedAction.TrueDone() ? 1 : Clamp01((bonusSprintSpeedAction.Ratio() - 0.75f) * 4);
}

void Actor::ForceStance(Stance value)
{
    stance = value;
    // The controller is told, not asked as in UpdateStance, so it can't refuse.
    controller->ForceChangeStance(value);
}

void Actor::ApplyRecoil(const Vector3& impulse)
{
    constexpr int smallThing = 3; // as clips hold weapons
    const bool hasThrown = activeWeapon && activeWeapon->configuration.pose == smallThing;
    animator->SetTrigger(hasThrown ? NameHash("throw") : NameHash("fire"));
    controller->ApplyRecoil(impulse);
}
