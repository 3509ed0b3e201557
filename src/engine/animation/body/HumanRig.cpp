#include "engine/animation/body/HumanRig.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/body/HumanPuppet.h"
#include "engine/animation/body/Sculptor.h"
#include "engine/files/ContentError.h"

#include <algorithm>

namespace
{
/// Where the single values of a posture lie.
enum Value
{
    hipsValue = 0,
    holdValue = 3,
    weaponValue = 4,
    leftHoldValue = 7,
    leftGripValue = 8,
    aimedValue = 11,
    valueCount = 12
};
} // namespace

HumanRig::HumanRig(const Skeleton& skeleton)
    : skeleton(skeleton), hips(Need(HumanBodyBones::Hips)), spine(Need(HumanBodyBones::Spine)),
      chest(Need(HumanBodyBones::Chest)), head(Need(HumanBodyBones::Head)), weapon(skeleton.Find("weapon")),
      arms{FindLimb(HumanBodyBones::RightUpperArm, HumanBodyBones::RightLowerArm, HumanBodyBones::RightHand),
           FindLimb(HumanBodyBones::LeftUpperArm, HumanBodyBones::LeftLowerArm, HumanBodyBones::LeftHand)},
      legs{FindLimb(HumanBodyBones::RightUpperLeg, HumanBodyBones::RightLowerLeg, HumanBodyBones::RightFoot),
           FindLimb(HumanBodyBones::LeftUpperLeg, HumanBodyBones::LeftLowerLeg, HumanBodyBones::LeftFoot)}
{
    if (weapon < 0)
        throw ContentError("there is no bone weapon");
    legs[0].isLeg = legs[1].isLeg = true;
    for (const Limb* limb : {&arms[0], &arms[1], &legs[0], &legs[1]})
        if (limb->trunk != (limb->isLeg ? hips : chest))
            throw ContentError("arms must hang on the chest and legs on the hips");

    layout = {static_cast<int>(skeleton.bones.size()), valueCount};
    rest.resize(layout.GetSize());
    HumanPosture posture{};
    posture.hips = skeleton.bones[hips].position;
    posture.weapon = skeleton.bones[weapon].position;
    Write(posture, rest.data());
}

int HumanRig::Need(HumanBodyBones bone) const
{
    const int found = skeleton.Find(bone);
    if (found < 0)
        throw ContentError("a human body needs hips, spine, chest, head and both arms and legs");
    return found;
}

Limb HumanRig::FindLimb(HumanBodyBones upper, HumanBodyBones lower, HumanBodyBones end) const
{
    const int bones[] = {Need(upper), Need(lower), Need(end)};
    return {.upper = bones[0],
            .lower = bones[1],
            .end = bones[2],
            .trunk = skeleton.bones[bones[0]].parent,
            .root = skeleton.bones[bones[0]].position,
            .upperLength = Length(skeleton.bones[bones[1]].position),
            .lowerLength = Length(skeleton.bones[bones[2]].position)};
}

void HumanRig::CheckNames(const AnimationClip& clip) const
{
    for (const auto& [name, curve] : clip.curves)
    {
        const bool isPlace = name.ends_with(".at");
        const int bone = skeleton.Find(isPlace ? name.substr(0, name.size() - 3) : name);
        const bool canBePlaced = bone == hips || bone == weapon || bone == arms[0].end ||
                                 bone == arms[1].end || bone == legs[0].end || bone == legs[1].end;
        static constexpr std::string_view others[] = {"height",   "lift",  "hold",
                                                      "leftHold", "aimed", "leftGrip"};
        if (std::ranges::find(others, name) == std::end(others) && (bone < 0 || (isPlace && !canBePlaced)))
            throw ContentError("the body has no such bone or place").InField(name).InField("keys");
    }
}

void HumanRig::Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const
{
    CheckNames(clip);
    for (const float moment : moments)
    {
        Write(Sculptor(*this, clip, moment).Make(), postures);
        postures += layout.GetSize();
    }
}

PostureMask HumanRig::MakeMask(const std::vector<std::string>& names) const
{
    PostureMask mask;
    for (std::size_t i = 0; i < skeleton.bones.size(); ++i)
    {
        const Skeleton::Bone& bone = skeleton.bones[i];
        const bool isNamed = std::ranges::find(names, bone.name) != names.end();
        mask.bones[i] = isNamed || (bone.parent >= 0 && mask.bones[bone.parent] > 0) ? 1.0f : 0.0f;
    }
    for (const std::string& name : names)
        if (skeleton.Find(name) < 0)
            throw ContentError("there is no bone " + name);
    std::fill_n(mask.values + hipsValue, 3, mask.bones[hips]);
    std::fill_n(mask.values + weaponValue, 3, mask.bones[weapon]);
    std::fill_n(mask.values + leftGripValue, 3, mask.bones[arms[1].end]);
    mask.values[holdValue] = mask.values[aimedValue] = mask.bones[weapon];
    mask.values[leftHoldValue] = mask.bones[arms[1].end];
    return mask;
}

std::unique_ptr<Puppet> HumanRig::Bind(GameObject& object) const
{
    return std::make_unique<HumanPuppet>(*this, object);
}

void HumanRig::Write(const HumanPosture& posture, float* numbers) const
{
    for (int i = 0; i < layout.bones; ++i)
        SetTurn(numbers, layout.GetTurn(i), posture.turns[i]);
    float* const values = numbers + layout.GetValue(0);
    SetVector(values + hipsValue, posture.hips);
    SetVector(values + weaponValue, posture.weapon);
    SetVector(values + leftGripValue, posture.leftGrip);
    values[holdValue] = posture.hold;
    values[leftHoldValue] = posture.leftHold;
    values[aimedValue] = posture.aimed;
}

void HumanRig::Read(const float* numbers, HumanPosture& posture) const
{
    for (int i = 0; i < layout.bones; ++i)
        posture.turns[i] = GetTurn(numbers, layout.GetTurn(i));
    const float* const values = numbers + layout.GetValue(0);
    posture.hips = GetVector(values + hipsValue);
    posture.weapon = GetVector(values + weaponValue);
    posture.leftGrip = GetVector(values + leftGripValue);
    posture.hold = values[holdValue];
    posture.leftHold = values[leftHoldValue];
    posture.aimed = values[aimedValue];
}
