#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Transform.h"

/// Turns a soldier's look to where he aims, and his hands to what he holds on to. Beside his animator.
class ActorIk : public Component, public AnimatorIkListener
{
public:
    static void Describe(Class<ActorIk>&) {}

    void Awake() override;
    void OnAnimatorIK() override;

    void SetHandIkEnabled(bool left, bool right)
    {
        leftHandIk = left;
        rightHandIk = right;
    }

    Ref<Animator> animator;
    Vector3 aimPoint;     // in the world
    bool turnBody = true; // not only the head
    float weight = 0;
    bool leftHandIk = false, rightHandIk = false;
    Ref<Transform> handTargetL, handTargetR;

private:
    void Hold(AvatarIKGoal hand, const Transform& target);
};
