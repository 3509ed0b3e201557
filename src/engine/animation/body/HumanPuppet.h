#pragma once

#include "engine/animation/Puppet.h"
#include "engine/animation/body/HumanRig.h"

/// A human body of game objects: every bone is one.
class HumanPuppet : public Puppet
{
public:
    HumanPuppet(const HumanRig& rig, GameObject& object);

    void Show(const float* numbers, const BodyWishes& wishes) override;
    Ref<Transform> Find(HumanBodyBones bone) const override;

private:
    void FindGrips();

    const HumanRig& rig;
    Ref<Transform> body;
    std::vector<Ref<Transform>> bones;
    Ref<Transform> held; // what hangs on the bone "weapon" and is active
    /// Where the hands take it, seen from that bone.
    Vector3 grips[2]{{0, -0.045f, -0.045f}, {0.04f, 0.02f, 0.295f}};
};
