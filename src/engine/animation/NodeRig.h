#pragma once

#include "engine/animation/Rig.h"

/// Any objects, found by their names below the animator: "Magazine" turns one, "Magazine.at" moves it by so
/// many metres, "Magazine.size" scales it. All of it starts from how they stand at rest, so that one clip
/// serves many models; a model may lack some of them.
class NodeRig : public Rig
{
public:
    explicit NodeRig(const std::vector<const AnimationClip*>& clips);

    void Bake(const AnimationClip& clip, const std::vector<float>& moments, float* postures) const override;
    PostureMask MakeMask(const std::vector<std::string>& names) const override;
    PostureMask MakeMask(const std::vector<const AnimationClip*>& clips) const override;
    std::unique_ptr<Puppet> Bind(GameObject& object) const override;

    struct Node
    {
        std::string name;
        int place = -1, size = -1; // where these values lie; -1: it never changes
    };
    std::vector<Node> nodes;

private:
    Node& GetNode(const std::string& name);
};
