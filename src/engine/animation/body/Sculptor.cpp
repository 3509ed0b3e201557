#include "engine/animation/body/Sculptor.h"

#include "engine/animation/AnimationClip.h"
#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>

HumanPosture Sculptor::Make()
{
    BendBones();
    if (!clip.further)
    {
        Stand();
        PlaceFeet();
        PlaceHands();
    }
    return posture;
}

Vector3 Sculptor::Get(const std::string& curve, const Vector3& otherwise) const
{
    return clip.Evaluate(curve, time, clip.further ? Vector3{} : otherwise);
}

void Sculptor::BendBones()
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

/// Whoever stands or lies touches the ground, unless the height is written because he hangs, swims or has his
/// feet placed.
void Sculptor::Stand()
{
    PlaceBones();
    posture.hips.y =
        clip.Has("height") ? Get("height").x : posture.hips.y + Get("lift").x - FindLowestPoint();
    PlaceBones();
}

void Sculptor::PlaceFeet()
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
        Bend(leg, goal.position, GetKnee(isLeft, turn.y));
        posture.turns[leg.end] = Inverse(places[leg.lower].rotation) * goal.rotation;
    }
}

/// Ahead; that of a lying man outwards.
Vector3 Sculptor::GetKnee(bool isLeft, float turn) const
{
    const float side = isLeft ? -1 : 1, upright = (places[rig.hips].rotation * Vector3::up).y;
    const Vector3 ahead = Quaternion::Euler({0, turn, 0}) * Vector3{0.1f * side, 0.2f, 1},
                  outwards{side, -0.1f, 0.1f};
    return Lerp(ahead, outwards, SmoothStep(0, 1, (0.6f - upright) * 2));
}

void Sculptor::PlaceHands()
{
    for (const bool isLeft : {false, true})
    {
        const Limb& arm = rig.arms[isLeft];
        const std::string hand = rig.skeleton.bones[arm.end].name + ".at";
        if (clip.Has(hand))
            Bend(arm, Get(hand), places[rig.chest].rotation * Vector3{isLeft ? -0.8f : 0.8f, -1, -0.1f});
    }
}

void Sculptor::Bend(const Limb& limb, const Vector3& goal, const Vector3& aside)
{
    const Reach reach(limb, places[limb.upper].position, goal, aside);
    posture.turns[limb.upper] = Inverse(places[limb.trunk].rotation) * reach.upper;
    posture.turns[limb.lower] = reach.bend;
    places[limb.lower].rotation = reach.upper * reach.bend;
}

void Sculptor::PlaceBones()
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

float Sculptor::FindLowestPoint() const
{
    float lowest = infinity;
    for (std::size_t i = 0; i < rig.skeleton.bones.size(); ++i)
    {
        const Skeleton::Solid& solid = rig.skeleton.bones[i].solid;
        if (solid.shape == Skeleton::Shape::None)
            continue;
        const BonePose place = places[i] * BonePose{solid.position, {}};
        const Vector3 half = solid.size * 0.5f;
        const auto rise = [&](const Vector3& axis) { return std::fabs((place.rotation * axis).y); };
        const float below = solid.shape == Skeleton::Shape::Capsule
                                ? half.x + rise({0, half.y - half.x, 0})
                                : rise({half.x, 0, 0}) + rise({0, half.y, 0}) + rise({0, 0, half.z});
        lowest = std::min(lowest, place.position.y - below);
    }
    return lowest < infinity ? lowest : 0;
}
