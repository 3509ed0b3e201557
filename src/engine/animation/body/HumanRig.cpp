#include "engine/animation/body/HumanRig.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/body/HumanPuppet.h"
#include "engine/files/ContentError.h"
#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>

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

/// Works out one posture of a clip.
class Sculptor
{
public:
    Sculptor(const HumanRig& rig, const AnimationClip& clip, float time) : rig(rig), clip(clip), time(time) {}

    HumanPosture Make()
    {
        Bend();
        if (!clip.further)
        {
            Stand();
            PlaceFeet();
            PlaceHands();
        }
        return posture;
    }

private:
    Vector3 Get(const std::string& curve, const Vector3& otherwise = {}) const
    {
        return clip.Evaluate(curve, time, clip.further ? Vector3{} : otherwise);
    }

    void Bend()
    {
        const std::vector<Skeleton::Bone>& bones = rig.skeleton.bones;
        for (std::size_t i = 0; i < bones.size(); ++i)
            posture.turns[i] = Quaternion::Euler(Get(bones[i].name));
        posture.hips = Get("hips.at");
        posture.weapon = Get("weapon.at");
        if (!clip.further && !clip.Has("weapon.at")) // it hangs from its sling, should anybody see it
        {
            posture.weapon = {0.04f, -0.08f, 0.27f};
            posture.turns[rig.weapon] = Quaternion::Euler({80, -30, 0});
        }
        posture.leftGrip = Get("leftGrip");
        posture.hold = Get("hold").x;
        posture.leftHold = Get("leftHold", {1, 0, 0}).x;
        posture.aimed = Get("aimed").x;
    }

    /// Whoever stands or lies touches the ground, unless the height is written because he hangs, swims or has
    /// his feet placed.
    void Stand()
    {
        Place();
        posture.hips.y =
            clip.Has("height") ? Get("height").x : posture.hips.y + Get("lift").x - FindLowestPoint();
        Place();
    }

    void PlaceFeet()
    {
        for (const bool isLeft : {false, true})
        {
            const Limb& leg = rig.legs[isLeft];
            const std::string foot = rig.skeleton.bones[leg.end].name;
            const Vector3 turn = Get(foot);
            BonePose goal{Get(foot + ".at"), Quaternion::Euler(turn)};
            if (Length(clip.steps.speed) > 0)
                goal = clip.steps.GetFoot(isLeft, time / clip.length, clip.length, turn);
            else if (!clip.Has(foot + ".at"))
                continue;

            // Knees point ahead, those of a lying man outwards.
            const float side = isLeft ? -1 : 1, upright = (places[rig.hips].rotation * Vector3{0, 1, 0}).y;
            const Vector3 ahead = Quaternion::Euler({0, turn.y, 0}) * Vector3{0.1f * side, 0.2f, 1},
                          outwards{side, -0.1f, 0.1f};
            const float lying = Clamp01((0.6f - upright) * 2);
            const float share = lying * lying * (3 - 2 * lying);
            Bend(leg, goal.position, ahead + (outwards - ahead) * share);
            posture.turns[leg.end] = Inverse(places[leg.lower].rotation) * goal.rotation;
        }
    }

    void PlaceHands()
    {
        for (const bool isLeft : {false, true})
        {
            const Limb& arm = rig.arms[isLeft];
            const std::string hand = rig.skeleton.bones[arm.end].name + ".at";
            if (clip.Has(hand))
                Bend(arm, Get(hand), places[rig.chest].rotation * Vector3{isLeft ? -0.8f : 0.8f, -1, -0.1f});
        }
    }

    void Bend(const Limb& limb, const Vector3& goal, const Vector3& aside)
    {
        const Reach reach(limb, places[limb.upper].position, goal, aside);
        posture.turns[limb.upper] = Inverse(places[limb.trunk].rotation) * reach.upper;
        posture.turns[limb.lower] = reach.bend;
        places[limb.lower].rotation = reach.upper * reach.bend;
    }

    void Place()
    {
        const std::vector<Skeleton::Bone>& bones = rig.skeleton.bones;
        for (int i = 0; i < static_cast<int>(bones.size()); ++i)
        {
            const Vector3 at = i == rig.hips     ? posture.hips
                               : i == rig.weapon ? posture.weapon
                                                 : bones[i].position;
            places[i] = (i ? places[bones[i].parent] : BonePose{}) * BonePose{at, posture.turns[i]};
        }
    }

    float FindLowestPoint() const
    {
        float lowest = 1e9f;
        for (std::size_t i = 0; i < rig.skeleton.bones.size(); ++i)
            if (const Skeleton::Solid& solid = rig.skeleton.bones[i].solid;
                solid.shape != Skeleton::Shape::None)
            {
                const BonePose place = places[i] * BonePose{solid.position, {}};
                const Vector3 half = solid.size * 0.5f;
                const auto rise = [&](const Vector3& axis) { return std::fabs((place.rotation * axis).y); };
                const float below = solid.shape == Skeleton::Shape::Capsule
                                        ? half.x + rise({0, half.y - half.x, 0})
                                        : rise({half.x, 0, 0}) + rise({0, half.y, 0}) + rise({0, 0, half.z});
                lowest = std::min(lowest, place.position.y - below);
            }
        return lowest;
    }

    const HumanRig& rig;
    const AnimationClip& clip;
    float time;
    HumanPosture posture;
    BonePose places[PostureLayout::mostBones];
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
