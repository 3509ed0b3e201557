#pragma once

#include "engine/math/Matrix.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class ScriptedPathSeeker;

/// One place on a path, and how to go on from there.
struct ScriptedPathNode
{
    static constexpr float DEFAULT_SPEED = 4; // metres per second

    enum class Stance
    {
        Standing,
        Crouched,
        Prone
    };
    static void Describe(Class<ScriptedPathNode>& type);

    Vector3 localPosition;
    float speed = DEFAULT_SPEED;
    bool slowDownForNextTurn = false;
    Stance stance = Stance::Standing; // from there on
    bool synchronize = false;         // waits for all who come to places with the same number
    int syncNumber = 0;
    float waitTime = 0; // real seconds
};
void Describe(Enum<ScriptedPathNode::Stance>& type);

/// Something that happens to whoever passes a place between two nodes.
class ScriptedPathEdgeModifier : public Component
{
public:
    static void Describe(Class<ScriptedPathEdgeModifier>& type);

    virtual void OnPassed(ScriptedPathSeeker&) {}
    float GetSequenceValue() const { return static_cast<float>(edgeIndex) + edgeT; }

    int edgeIndex = 0;
    float edgeT = 0.5f; // share of that edge
};

/// A way that soldiers walk in a mission, node by node.
class ScriptedPath : public Behaviour
{
public:
    static void Describe(Class<ScriptedPath>& type);

    int GetNodeCount() const { return static_cast<int>(pathNodes.size()); }
    Vector3 GetNodeWorldPosition(int index) const;
    void SortModifiers();

    std::vector<ScriptedPathNode> pathNodes;
    std::vector<Ref<ScriptedPathEdgeModifier>> modifiers;
};
