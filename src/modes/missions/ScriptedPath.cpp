/*
 * Holds the data of a path and answers two questions about it: where a node lies in the world and
 * in which order the modifiers come. The seeker sorts the modifiers when it takes on a path, then
 * asks for node positions as it moves.
 */
#include "modes/missions/ScriptedPath.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

#include <algorithm>

void Describe(Enum<ScriptedPathNode::Stance>& type)
{
    type.Value("Standing", ScriptedPathNode::Stance::Standing);
    type.Value("Crouched", ScriptedPathNode::Stance::Crouched);
    type.Value("Prone", ScriptedPathNode::Stance::Prone);
}

void ScriptedPathNode::Describe(Class<ScriptedPathNode>& type)
{
    type.Field("localPosition", &ScriptedPathNode::localPosition);
    type.Field("speed", &ScriptedPathNode::speed);
    type.Field("slowDownForNextTurn", &ScriptedPathNode::slowDownForNextTurn);
    type.Field("stance", &ScriptedPathNode::stance);
    type.Field("synchronize", &ScriptedPathNode::synchronize);
    type.Field("syncNumber", &ScriptedPathNode::syncNumber);
    type.Field("waitTime", &ScriptedPathNode::waitTime);
}

void ScriptedPathEdgeModifier::Describe(Class<ScriptedPathEdgeModifier>& type)
{
    type.Field("edgeIndex", &ScriptedPathEdgeModifier::edgeIndex);
    type.Field("edgeT", &ScriptedPathEdgeModifier::edgeT);
}

void ScriptedPath::Describe(Class<ScriptedPath>& type)
{
    type.Field("pathNodes", &ScriptedPath::pathNodes);
    type.Field("modifiers", &ScriptedPath::modifiers);
}

Vector3 ScriptedPath::GetNodeWorldPosition(int index) const
{
    // Worked out afresh at each call, so the nodes follow a path that is moved. An index outside
    // the list throws.
    return GetTransform().TransformPoint(pathNodes.at(index).localPosition);
}

void ScriptedPath::SortModifiers()
{
    // The seeker only looks at the first modifier still pending, so they must be in order. Edge 2
    // at 0.25 gives 2.25 and comes after edge 1 at 0.5, which gives 1.5; equal values keep their
    // order in the list.
    std::ranges::stable_sort(modifiers, {}, [](const Ref<ScriptedPathEdgeModifier>& modifier) {
        return modifier->GetSequenceValue();
    });
}
