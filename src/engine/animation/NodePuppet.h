#pragma once

#include "engine/animation/NodeRig.h"
#include "engine/animation/Puppet.h"
#include "engine/animation/body/Limb.h"

/// Objects that leave their places and come back to them.
class NodePuppet : public Puppet
{
public:
    NodePuppet(const NodeRig& rig, GameObject& object);

    void Show(const float* posture, const BodyWishes& wishes) override;

private:
    struct Resting
    {
        Ref<Transform> transform;
        BonePose pose;
        Vector3 scale;
        Ref<Transform> carrier; // the child of the animator's object in which it lies
        BonePose carried;       // its pose there
    };
    static void BringAhead(const Resting& node, const Vector3& wish);

    const NodeRig& rig;
    std::vector<Resting> nodes;
};
