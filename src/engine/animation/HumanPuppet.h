#pragma once

#include "engine/animation/HumanRig.h"
#include "engine/animation/Puppet.h"

/// A human body of game objects: every bone is one.
class HumanPuppet : public Puppet
{
public:
    HumanPuppet(const HumanRig& rig, GameObject& object);

    void Show(const float* numbers, const BodyWishes& wishes) override;
    Ref<Transform> Find(HumanBodyBones bone) const override;

private:
    const HumanRig& rig;
    Ref<Transform> body;
    std::vector<Ref<Transform>> bones;
};
