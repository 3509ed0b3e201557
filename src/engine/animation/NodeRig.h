#pragma once

#include "engine/animation/Rig.h"

/// Any objects, found by their names below the animator; "self" is the animator's own. What clips say of them
/// starts from how they stand at rest, so that one clip serves many models; a model may lack some of them.
class NodeRig : public Rig
{
public:
    /// Curves of a node, by the endings of their names. Without an ending they are turns.
    enum Value
    {
        Place, // ".at": metres by which it is moved
        Size,  // ".size": factors
        Ahead, // ".ahead": [weight, metres]: what carries the node brings it straight before the animator
        ValueCount
    };
    static constexpr const char* endings[ValueCount] = {".at", ".size", ".ahead"};

    struct Node
    {
        std::string name;
        int values[ValueCount] = {-1, -1, -1}; // where they lie in a posture; -1: no clip speaks of them
    };

    explicit NodeRig(const std::vector<const AnimationClip*>& clips);

    void Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const override;
    PostureMask MakeMask(const std::vector<std::string>& names) const override;
    PostureMask MakeMask(const std::vector<const AnimationClip*>& clips) const override;
    std::unique_ptr<Puppet> Bind(GameObject& object) const override;

    std::vector<Node> nodes;

private:
    void AddCurve(const std::string& curve);
    int GetNode(const std::string& name); // made if need be
};
