#pragma once

#include "engine/animation/body/HumanBodyBones.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Ref.h"

#include <string>

class Transform;

/// The nearest object of that name in a tree, without its root.
Transform* FindBelow(const Transform& root, const std::string& name);

enum class AvatarIKGoal
{
    LeftFoot,
    RightFoot,
    LeftHand,
    RightHand
};

/// What a human body shall do in this frame besides its movements. Places are in the world.
struct BodyWishes
{
    struct Goal
    {
        Vector3 position;
        Quaternion rotation;
        float positionWeight = 0, rotationWeight = 0;
    };
    Goal goals[4]; // by AvatarIKGoal
    Vector3 lookAt;
    float bodyLook = 0, headLook = 0; // weights
};

/// The objects that one animator moves.
class Puppet
{
public:
    virtual ~Puppet() = default;
    virtual void Show(const float* posture, const BodyWishes& wishes) = 0;
    virtual Ref<Transform> Find(HumanBodyBones) const { return {}; }
};
