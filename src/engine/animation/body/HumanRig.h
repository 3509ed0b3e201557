#pragma once

#include "engine/animation/Rig.h"
#include "engine/animation/body/Limb.h"
#include "engine/animation/body/Skeleton.h"

/// A posture of a human body, and of what both hands hold: the bone "weapon".
struct HumanPosture
{
    Quaternion turns[PostureLayout::mostBones];
    Vector3 hips;     // in the body's space
    Vector3 weapon;   // from the chest
    Vector3 leftGrip; // how far the left hand is from its place on the weapon
    float hold;       // 1: both hands are on the weapon, 0: they hang as the clip says
    float leftHold;   // 0: only the right hand is on it
    float aimed;      // 1: it points exactly at what he looks at
};

/// The clips of human bodies say only what matters: the height of the hips follows from whatever touches the
/// ground, and the arms follow the weapon.
class HumanRig : public Rig
{
public:
    explicit HumanRig(const Skeleton& skeleton);

    void Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const override;
    using Rig::MakeMask;
    PostureMask MakeMask(const std::vector<std::string>& bones) const override;
    std::unique_ptr<Puppet> Bind(GameObject& object) const override;

    void Read(const float* numbers, HumanPosture& posture) const;

    const Skeleton& skeleton;
    int hips, spine, chest, head, weapon;
    Limb arms[2], legs[2]; // the right one first

private:
    int Need(HumanBodyBones bone) const;
    Limb FindLimb(HumanBodyBones upper, HumanBodyBones lower, HumanBodyBones end) const;
    void CheckNames(const AnimationClip& clip) const;
    void Write(const HumanPosture& posture, float* numbers) const;
};
