/*
 * Moves game objects by a blended posture, measured from where they rested when the puppet was
 * made. The constructor looks up the rig's nodes and keeps their resting poses in the rig's order,
 * so that one index serves both lists. Show first sets the objects themselves and then brings some
 * ahead by moving their carriers.
 */
#include "engine/animation/NodePuppet.h"

#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"

namespace
{
BonePose GetLocalPose(const Transform& transform)
{
    return {transform.GetLocalPosition(), transform.GetLocalRotation()};
}
} // namespace

NodePuppet::NodePuppet(const NodeRig& rig, GameObject& object) : rig(rig)
{
    Transform& self = object.GetTransform();
    for (const NodeRig::Node& node : rig.nodes)
    {
        Transform* const found = node.name == "self" ? &self : FindBelow(self, node.name);
        Resting& resting = nodes.emplace_back();
        // The empty entry stays, or the later nodes would no longer match the rig's numbers.
        if (!found)
            continue;
        resting = {found, GetLocalPose(*found), found->GetLocalScale(), {}, {}};
        Transform* carrier = found;
        // Climbs to the direct child of the animator's object and gathers the poses on the way.
        // For Arm/Hand/Gun the carrier of Gun is Arm, and carried is Hand's pose times Gun's.
        for (; carrier != &self && carrier->GetParent() != &self; carrier = carrier->GetParent())
            resting.carried = GetLocalPose(*carrier) * resting.carried;
        resting.carrier = carrier;
    }
}

void NodePuppet::Show(const float* posture, const BodyWishes&)
{
    const auto get = [&](int value) { return GetVector(posture + rig.layout.GetValue(value)); };
    for (std::size_t i = 0; i < nodes.size(); ++i)
    {
        const Ref<Transform>& transform = nodes[i].transform;
        const int* const values = rig.nodes[i].values;
        if (!transform)
            continue;
        // The turn comes after the resting one, in the object's own axes; places are added and
        // sizes multiplied. A value of -1 leaves that part of the object alone.
        transform->SetLocalRotation(nodes[i].pose.rotation *
                                    GetTurn(posture, rig.layout.GetTurn(static_cast<int>(i))));
        if (values[NodeRig::Place] >= 0)
            transform->SetLocalPosition(nodes[i].pose.position + get(values[NodeRig::Place]));
        if (values[NodeRig::Size] >= 0)
            transform->SetLocalScale(nodes[i].scale * get(values[NodeRig::Size]));
    }
    // This waits for the loop above, which may set a carrier that is a node too and would
    // overwrite the result.
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (const int value = rig.nodes[i].values[NodeRig::Ahead]; value >= 0 && nodes[i].carrier)
            BringAhead(nodes[i], get(value));
}

/// Metres are blended together with the weight, and so they are for the whole way.
void NodePuppet::BringAhead(const Resting& node, const Vector3& wish)
{
    const auto [weight, metres, unused] = wish;
    // This also keeps the division below from a weight of 0.
    if (weight <= 0)
        return;
    const Quaternion turn = Inverse(node.carried.rotation);
    // The carrier is placed so that the node, not the carrier itself, ends up straight ahead and
    // unturned. A wish of 0.5 and 0.6 means 1.2 metres, approached halfway.
    const Vector3 place = Vector3{0, 0, metres / weight} - turn * node.carried.position;
    node.carrier->SetLocalPosition(Lerp(node.carrier->GetLocalPosition(), place, weight));
    node.carrier->SetLocalRotation(Slerp(node.carrier->GetLocalRotation(), turn, weight));
}
