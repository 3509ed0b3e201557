#include "engine/animation/NodeRig.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Puppet.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace
{
/// "Bar" of "Bar.at".
std::string GetNodeName(const std::string& curve)
{
    for (const std::string_view ending : {".at", ".size"})
        if (curve.ends_with(ending))
            return curve.substr(0, curve.size() - ending.size());
    return curve;
}

class NodePuppet : public Puppet
{
public:
    NodePuppet(const NodeRig& rig, GameObject& object) : rig(rig)
    {
        for (const NodeRig::Node& node : rig.nodes)
        {
            Transform* const found =
                node.name == "self" ? &object.GetTransform() : FindBelow(object.GetTransform(), node.name);
            resting.push_back(found ? Resting{*found, found->GetLocalPosition(), found->GetLocalScale(),
                                              found->GetLocalRotation()}
                                    : Resting{});
        }
    }

    void Show(const float* posture, const BodyWishes&) override
    {
        const float* const values = posture + rig.layout.GetValue(0);
        for (std::size_t i = 0; i < resting.size(); ++i)
        {
            const NodeRig::Node& node = rig.nodes[i];
            const auto& [transform, position, scale, rotation] = resting[i];
            if (!transform)
                continue;
            transform->SetLocalRotation(rotation * GetTurn(posture, rig.layout.GetTurn(static_cast<int>(i))));
            if (node.place >= 0)
                transform->SetLocalPosition(position + GetVector(values + node.place));
            if (node.size >= 0)
                transform->SetLocalScale(scale * GetVector(values + node.size));
        }
    }

private:
    struct Resting
    {
        Ref<Transform> transform;
        Vector3 position, scale;
        Quaternion rotation;
    };
    const NodeRig& rig;
    std::vector<Resting> resting;
};
} // namespace

NodeRig::NodeRig(const std::vector<const AnimationClip*>& clips)
{
    for (const AnimationClip* clip : clips)
        for (const auto& [curve, keys] : clip->curves)
        {
            Node& node = GetNode(GetNodeName(curve));
            if (curve.ends_with(".at"))
                node.place = 0;
            else if (curve.ends_with(".size"))
                node.size = 0;
        }
    layout.bones = static_cast<int>(nodes.size());
    for (Node& node : nodes)
        for (int* value : {&node.place, &node.size})
            if (*value == 0)
            {
                *value = layout.values;
                layout.values += 3;
            }
    if (layout.bones > PostureLayout::mostBones || layout.values > PostureLayout::mostValues)
        throw ContentError("its clips move too many objects");

    rest.resize(layout.GetSize());
    for (int i = 0; i < layout.bones; ++i)
        SetTurn(rest.data(), layout.GetTurn(i), {});
    for (const Node& node : nodes)
        if (node.size >= 0)
            SetVector(rest.data() + layout.GetValue(node.size), {1, 1, 1});
}

NodeRig::Node& NodeRig::GetNode(const std::string& name)
{
    const auto found = std::ranges::find(nodes, name, &Node::name);
    return found == nodes.end() ? nodes.emplace_back(Node{name}) : *found;
}

void NodeRig::Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const
{
    for (const float moment : moments)
    {
        float* const values = postures + layout.GetValue(0);
        const auto write = [&](int value, const Vector3& v) {
            if (value >= 0)
                SetVector(values + value, v);
        };
        for (std::size_t i = 0; i < nodes.size(); ++i)
        {
            const auto& [name, place, size] = nodes[i];
            SetTurn(postures, layout.GetTurn(static_cast<int>(i)),
                    Quaternion::Euler(clip.Evaluate(name, moment)));
            write(place, clip.Evaluate(name + ".at", moment));
            write(size, clip.Evaluate(name + ".size", moment, clip.further ? Vector3{} : Vector3{1, 1, 1}));
        }
        postures += layout.GetSize();
    }
}

PostureMask NodeRig::MakeMask(const std::vector<std::string>& names) const
{
    PostureMask mask;
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (std::ranges::find(names, nodes[i].name) != names.end())
        {
            mask.bones[i] = 1;
            for (const int value : {nodes[i].place, nodes[i].size})
                if (value >= 0)
                    std::fill_n(mask.values + value, 3, 1.0f);
        }
    return mask;
}

PostureMask NodeRig::MakeMask(const std::vector<const AnimationClip*>& clips) const
{
    PostureMask mask;
    for (const AnimationClip* clip : clips)
        for (std::size_t i = 0; i < nodes.size(); ++i)
        {
            const auto& [name, place, size] = nodes[i];
            if (clip->Has(name))
                mask.bones[i] = 1;
            if (clip->Has(name + ".at"))
                std::fill_n(mask.values + place, 3, 1.0f);
            if (clip->Has(name + ".size"))
                std::fill_n(mask.values + size, 3, 1.0f);
        }
    return mask;
}

std::unique_ptr<Puppet> NodeRig::Bind(GameObject& object) const
{
    return std::make_unique<NodePuppet>(*this, object);
}
