/*
 * Shows a posture on the objects of a human body. Show unpacks the numbers, looks up where the
 * present weapon is held, lets a Finisher bend the posture to the frame's wishes, and only then
 * writes turns to the objects. The list of objects runs parallel to the skeleton's bones, so one
 * index serves skeleton, posture and objects. The Finisher lives for a single call and changes the
 * posture in place, each step building on the turns the one before has left.
 */
#include "engine/animation/body/HumanPuppet.h"

#include "engine/files/ContentError.h"
#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
/// The cheap blend: never more than a degree off between turns that lie near each other.
[[gnu::always_inline]] inline Quaternion Blend(const Quaternion& a, const Quaternion& b, float share)
{
    // For unit turns and shares from 0 to 1, the flipped sign keeps the sum away from zero length,
    // so the root below can be divided by.
    const float to = Dot(a, b) < 0 ? -share : share, from = 1 - share;
    const Quaternion sum{a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to,
                         a.w * from + b.w * to};
    const float scale = 1 / std::sqrt(Dot(sum, sum));
    return {sum.x * scale, sum.y * scale, sum.z * scale, sum.w * scale};
}

/// Finishes a posture: a look at the aim point, a weapon that points there, hands that stay on it. Works in
/// the space of the body.
class Finisher
{
public:
    Finisher(const HumanRig& rig, HumanPosture& posture, const Transform& body, const Vector3* grips)
        : rig(rig), posture(posture), body(body), grips(grips)
    {
    }

    // The order matters: the look bends the trunk, PlaceTrunk measures it, the weapon hangs on the
    // chest, and the arms reach for the weapon. Goals come last and so blend over the hands' hold.
    void Finish(const BodyWishes& wishes)
    {
        const bool looks = wishes.bodyLook > 0 || wishes.headLook > 0;
        // Without a look the aim means nothing. HoldWeapon uses it only with a bodyLook above 0,
        // which implies one.
        const Vector3 aim = looks ? body.InverseTransformPoint(wishes.lookAt) : Vector3{};
        if (looks)
            LookAt(aim, wishes.bodyLook, wishes.headLook);
        PlaceTrunk();
        if (posture.hold > 0)
            HoldWeapon(aim, wishes.bodyLook);
        for (const bool isLeft : {false, true})
        {
            Follow(rig.arms[isLeft],
                   wishes.goals[static_cast<int>(isLeft ? AvatarIKGoal::LeftHand : AvatarIKGoal::RightHand)],
                   Elbow(isLeft));
            Follow(rig.legs[isLeft],
                   wishes.goals[static_cast<int>(isLeft ? AvatarIKGoal::LeftFoot : AvatarIKGoal::RightFoot)],
                   hips.rotation * Vector3{0, 0, 1});
        }
    }

private:
    /// Spine and chest take a part of the turn each, the head the rest.
    void LookAt(const Vector3& aim, float body, float head)
    {
        // The direction is taken from a point 0.65 above the hips. In this method body is a weight
        // and hides the Transform of that name.
        const Vector3 ahead = Normalize(aim - posture.hips - Vector3{0, 0.65f, 0});
        Quaternion above = posture.turns[rig.hips];
        const Vector3 facing =
            above * (posture.turns[rig.spine] * (posture.turns[rig.chest] * Vector3{0, 0, 1}));
        const float already = std::atan2(facing.x, facing.z) * degreesPerRadian;
        const float off = DeltaAngle(already, std::atan2(ahead.x, ahead.z) * degreesPerRadian);
        // An aim far behind is followed by 80 degrees at most. Looking up is a negative pitch,
        // hence the minus.
        const float yaw = std::clamp(off, -80.0f, 80.0f),
                    pitch = -std::asin(ClampUnit(ahead.y)) * degreesPerRadian;

        // With full weights the shares add up to 1: a yaw of 40 gives the spine 10, the chest 14
        // and the head 16. Each bone is turned in the space of the body and then put back under
        // its parent, whose new turn the next bone starts from.
        for (const auto& [bone, share] :
             {std::pair{rig.spine, 0.25f * body}, {rig.chest, 0.35f * body}, {rig.head, 0.4f * head}})
        {
            Quaternion& turn = posture.turns[bone];
            const Quaternion turned = Quaternion::Euler({pitch * share, yaw * share, 0}) * (above * turn);
            turn = Inverse(above) * turned;
            above = turned;
        }
        // However the trunk is bent, the eyes find the aim.
        Quaternion& turn = posture.turns[rig.head];
        // By now above is the head's own turn in the body; taking its local turn off again leaves
        // that of whatever carries it.
        const Quaternion neck = above * Inverse(turn);
        turn = Blend(turn, Inverse(neck) * Quaternion::Euler({pitch * head, already + yaw * head, 0}),
                     head * 0.7f);
    }

    void PlaceTrunk()
    {
        const std::vector<Skeleton::Bone>& bones = rig.skeleton.bones;
        // These are kept for the steps that follow, so they must be worked out after the trunk's
        // last change. The hips take their place from the posture, spine and chest theirs from the
        // skeleton.
        hips = {posture.hips, posture.turns[rig.hips]};
        chest = hips * BonePose{bones[rig.spine].position, posture.turns[rig.spine]} *
                BonePose{bones[rig.chest].position, posture.turns[rig.chest]};
    }

    void HoldWeapon(const Vector3& aim, float look)
    {
        BonePose weapon = chest * BonePose{posture.weapon, posture.turns[rig.weapon]};
        if (const float share = look * posture.aimed; share > 0)
        {
            // The weapon is turned in the space of the body, so the next line has to bring it back
            // under the chest.
            weapon.rotation = Blend(weapon.rotation, Quaternion::LookRotation(aim - weapon.position), share);
            posture.turns[rig.weapon] = Inverse(chest.rotation) * weapon.rotation;
        }
        // The palms lie on the grips, and the wrists behind them.
        static const BonePose right{{0.011f, 0.024f, -0.065f}, Quaternion::Euler({-70, -10, 0})},
            left{{-0.035f, -0.025f, -0.055f}, Quaternion::Euler({-105, 35, 0})};
        // The left hand can let go alone: a hold of 0.8 and a leftHold of 0.5 leave it 0.4.
        const float hold = posture.hold, leftHold = hold * posture.leftHold;
        Bend(rig.arms[0], weapon * BonePose{grips[0] + right.position, right.rotation}, Elbow(false), hold,
             hold);
        Bend(rig.arms[1], weapon * BonePose{grips[1] + left.position + posture.leftGrip, left.rotation},
             Elbow(true), leftHold, leftHold);
    }

    /// Points down and outwards.
    Vector3 Elbow(bool isLeft) const { return chest.rotation * Vector3{isLeft ? -0.5f : 0.8f, -1, -0.1f}; }

    void Follow(const Limb& limb, const BodyWishes::Goal& goal, const Vector3& aside)
    {
        // Goals are given in the world and are brought into the body's space here.
        if (goal.positionWeight > 0 || goal.rotationWeight > 0)
            Bend(limb,
                 {body.InverseTransformPoint(goal.position), Inverse(body.GetRotation()) * goal.rotation},
                 aside, goal.positionWeight, goal.rotationWeight);
    }

    void Bend(const Limb& limb, const BonePose& goal, const Vector3& aside, float placed, float turned)
    {
        const BonePose& trunk = limb.trunk == rig.hips ? hips : chest;
        const Reach reach(limb, trunk * limb.root, goal.position, aside);
        Quaternion& upper = posture.turns[limb.upper];
        Quaternion& lower = posture.turns[limb.lower];
        Quaternion& end = posture.turns[limb.end];
        // The reach gives the upper bone in the body's space, so the trunk's turn is taken off.
        // The bend is already relative to the upper bone.
        upper = Blend(upper, Inverse(trunk.rotation) * reach.upper, placed);
        lower = Blend(lower, reach.bend, placed);
        // Uses upper and lower as just blended, so the hand or foot gets its rotation even if the
        // limb goes only part of the way.
        end = Blend(end, Inverse(trunk.rotation * upper * lower) * goal.rotation, turned);
    }

    const HumanRig& rig;
    HumanPosture& posture;
    const Transform& body;
    const Vector3* grips;
    BonePose hips, chest;
};
} // namespace

HumanPuppet::HumanPuppet(const HumanRig& rig, GameObject& object) : rig(rig), body(object.GetTransform())
{
    // Parents must come before their children in the skeleton, since bones[bone.parent] is read
    // while the list grows. Each bone has to be a child of its parent's object, and one that is
    // missing throws.
    for (const Skeleton::Bone& bone : rig.skeleton.bones)
    {
        Transform& above = bone.parent < 0 ? *body : *bones[bone.parent];
        Transform* const found = above.FindChild(bone.name);
        if (!found)
            throw ContentError("has no bone " + bone.name).InObject(above.GetGameObject().GetPath());
        bones.push_back(*found);
    }
}

/// Weapons say where they want to be held with nodes of these names.
void HumanPuppet::FindGrips()
{
    const Ref<Transform>& bone = bones[rig.weapon];
    // While the same weapon hangs there and is active, its grips stay as they were measured.
    if (!bone || (held && held->GetParent() == &*bone && held->GetGameObject().IsActive()))
        return;
    Ref<Transform> now;
    // Of several active children the last one counts.
    for (Transform* child : bone->GetChildren())
        if (child->GetGameObject().IsActive())
            now = *child;
    if (now == held)
        return;
    held = now;
    // Grips are kept in the space of the weapon bone, so they stay right however it moves.
    for (const auto& [name, grip] : {std::pair{"Grip", &grips[0]}, {"Hand", &grips[1]}})
        if (const Transform* const node = now ? FindBelow(*now, name) : nullptr)
            *grip = bone->InverseTransformPoint(node->GetPosition());
}

void HumanPuppet::Show(const float* numbers, const BodyWishes& wishes)
{
    HumanPosture posture;
    rig.Read(numbers, posture);
    FindGrips();
    Finisher(rig, posture, *body, grips).Finish(wishes);
    // An object may have gone since the puppet was bound, so each is checked. Only hips and weapon
    // are also moved; other bones just turn and keep their distance from their parents.
    for (std::size_t i = 0; i < bones.size(); ++i)
        if (bones[i])
            bones[i]->SetLocalRotation(posture.turns[i]);
    if (bones[rig.hips])
        bones[rig.hips]->SetLocalPosition(posture.hips);
    if (bones[rig.weapon])
        bones[rig.weapon]->SetLocalPosition(posture.weapon);
}

Ref<Transform> HumanPuppet::Find(HumanBodyBones bone) const
{
    // A skeleton may lack the bone; the answer is then empty.
    const int found = rig.skeleton.Find(bone);
    return found < 0 ? Ref<Transform>() : bones[found];
}
