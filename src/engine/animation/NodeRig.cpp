/*
 * Gathers the curves of the given clips into nodes and gives each node one turn and up to three
 * vectors in a posture. The constructor fixes nodes, layout and rest posture; baking and both
 * kinds of mask then only read them, so they agree on where each number lies.
 */
#include "engine/animation/NodeRig.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/NodePuppet.h"
#include "engine/files/ContentError.h"

#include <algorithm>

namespace
{
/// What a clip that doesn't mention a value means by that.
Vector3 GetUsual(int value, bool isFurther)
{
    // Sizes are factors, so silence means 1, but 0 in a further clip, whose values are added to a
    // posture instead of mixed into it.
    return value == NodeRig::Size && !isFurther ? Vector3{1, 1, 1} : Vector3{};
}
} // namespace

NodeRig::NodeRig(const std::vector<const AnimationClip*>& clips)
{
    for (const AnimationClip* clip : clips)
        for (const auto& [curve, keys] : clip->curves)
            AddCurve(curve);
    layout.bones = static_cast<int>(nodes.size());
    // A PostureMask has room for just so many, and MakeMask fills it unchecked. Vectors take three
    // numbers each, so 21 of them (63) fit and a 22nd (66) throws.
    if (layout.bones > PostureLayout::mostBones || layout.values > PostureLayout::mostValues)
        throw ContentError("its clips move too many objects");

    // Rounded up to whole fours: 5 nodes and 6 values take 32 + 8 = 40 numbers. Those that only
    // fill up stay 0.
    rest.resize(layout.GetSize());
    for (int i = 0; i < layout.bones; ++i)
    {
        SetTurn(rest.data(), layout.GetTurn(i), {});
        for (int value = 0; value < ValueCount; ++value)
            if (nodes[i].values[value] >= 0)
                SetVector(rest.data() + layout.GetValue(nodes[i].values[value]), GetUsual(value, false));
    }
}

void NodeRig::AddCurve(const std::string& curve)
{
    for (int value = 0; value < ValueCount; ++value)
        if (curve.ends_with(endings[value]))
        {
            // GetNode may grow the list, so the reference is taken only after it returns. "arm.at"
            // leads to the node "arm", which gets a turn too, even if no clip turns it.
            int& place = nodes[GetNode(curve.substr(0, curve.rfind('.')))].values[value];
            if (place >= 0)
                return;
            place = layout.values;
            layout.values += 3;
            return;
        }
    GetNode(curve);
}

int NodeRig::GetNode(const std::string& name)
{
    const std::size_t index =
        static_cast<std::size_t>(std::ranges::find(nodes, name, &Node::name) - nodes.begin());
    if (index == nodes.size())
        nodes.push_back({name});
    return static_cast<int>(index);
}

// The caller provides room for moments.size() * layout.GetSize() numbers. Those that only fill up
// a four are not written.
void NodeRig::Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const
{
    for (const float moment : moments)
    {
        for (int i = 0; i < layout.bones; ++i)
        {
            const Node& node = nodes[i];
            SetTurn(postures, layout.GetTurn(i), Quaternion::Euler(clip.Evaluate(node.name, moment)));
            for (int value = 0; value < ValueCount; ++value)
                if (node.values[value] >= 0)
                    SetVector(
                        postures + layout.GetValue(node.values[value]),
                        clip.Evaluate(node.name + endings[value], moment, GetUsual(value, clip.further)));
        }
        postures += layout.GetSize();
    }
}

// Nodes know no parents, so only the very names given count.
PostureMask NodeRig::MakeMask(const std::vector<std::string>& names) const
{
    PostureMask mask;
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (std::ranges::find(names, nodes[i].name) != names.end())
        {
            mask.bones[i] = 1;
            for (const int place : nodes[i].values)
                if (place >= 0)
                    std::fill_n(mask.values + place, 3, 1.0f);
        }
    return mask;
}

// The clips must be among those the rig was built from, since only their curves have places. Turn
// and vectors are asked for separately: a clip that just shifts a node leaves its turn out of the
// mask.
PostureMask NodeRig::MakeMask(const std::vector<const AnimationClip*>& clips) const
{
    PostureMask mask;
    for (const AnimationClip* clip : clips)
        for (std::size_t i = 0; i < nodes.size(); ++i)
        {
            if (clip->Has(nodes[i].name))
                mask.bones[i] = 1;
            for (int value = 0; value < ValueCount; ++value)
                if (clip->Has(nodes[i].name + endings[value]))
                    std::fill_n(mask.values + nodes[i].values[value], 3, 1.0f);
        }
    return mask;
}

std::unique_ptr<Puppet> NodeRig::Bind(GameObject& object) const
{
    return std::make_unique<NodePuppet>(*this, object);
}
