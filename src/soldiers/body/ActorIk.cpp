/*
 * Hands the aim point and the hand targets to the animator whenever it calls for IK, from fields
 * that others set.
 */
#include "soldiers/body/ActorIk.h"

void ActorIk::Awake()
{
    animator = FindComponent<Animator>();
}

void ActorIk::OnAnimatorIK()
{
    animator->SetLookAtPosition(aimPoint);
    // Without turnBody the body's share is zero and the head alone follows.
    animator->SetLookAtWeight(weight, turnBody ? weight : 0, weight);
    if (leftHandIk && handTargetL)
        Hold(AvatarIKGoal::LeftHand, *handTargetL);
    if (rightHandIk && handTargetR)
        Hold(AvatarIKGoal::RightHand, *handTargetR);
}

void ActorIk::Hold(AvatarIKGoal hand, const Transform& target)
{
    animator->SetIKPosition(hand, target.GetPosition());
    animator->SetIKPositionWeight(hand, 1);
    animator->SetIKRotation(hand, target.GetRotation());
    animator->SetIKRotationWeight(hand, 1);
}
