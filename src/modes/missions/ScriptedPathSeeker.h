/*
 * Declares the seeker, which keeps a walker's progress apart from the soldier who follows it. Its
 * owner calls SetPath first and Update regularly, then reads position, gaze, stance and
 * modifierData; gestures come back through the callback interface. Whoever coordinates several
 * seekers reads awaitingSync and nextSyncNumber and answers with Synchronize.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "modes/missions/ScriptedPathModifiers.h"

#include <deque>

/// Whoever walks a path: gestures are his own business.
class IScriptedPathSeekerCallbackTarget
{
public:
    virtual ~IScriptedPathSeekerCallbackTarget() = default;
    virtual void OnAnimationTriggered(AnimationModifier::Animation animation) = 0;
};

/// Works out where on a path somebody is, and where he looks. It moves nobody by itself.
class ScriptedPathSeeker
{
public:
    // Means that no meeting place lies ahead. ScriptedPathGroup skips it, so a node must not use
    // 255 as its own number.
    static constexpr int SYNC_NUMBER_NONE = 255;

    // What the modifiers passed so far have set; SetPath clears it all.
    struct ModifierData
    {
        Vector3 overrideLookAtPoint, prevHeadLookAtPoint, headLookAtPoint;
        bool hasOverrideLookAtPoint = false, hasHeadLookAtPoint = false, isNotAlert = false,
             isLeaning = false;
        float lean = 0;
    };

    // Keeps a reference only, so the owner must live at least as long as the seeker.
    explicit ScriptedPathSeeker(IScriptedPathSeekerCallbackTarget& owner) : callbackTarget(owner) {}

    void SetPath(ScriptedPath& newPath, const Vector3& start, const Quaternion& facing, int startIndex);
    void Update(float dt, float defaultSpeed);
    void Synchronize(int syncNumber);
    // Position and path remain, but Update does nothing until SetPath is called again. PathWalker
    // takes this for the end of a round and starts anew.
    void Stop() { isTraversingPath = false; }
    void OverrideLookAtPoint(const Vector3& point, LookAtModifier::Target target);
    void CancelOverrideLookAtPoint(LookAtModifier::Target target);
    Vector3 GetInterpolatedHeadLookAtPoint() const;
    float GetInterpolatedHeadIKWeight() const;

    Ref<ScriptedPath> path;
    Vector3 position, lookAtPoint;
    Quaternion rotation;
    // The edge being walked is this less 1; after the last node it equals the node count.
    int destinationNodeIndex = 0;
    bool isTraversingPath = false, awaitingSync = false;
    ScriptedPathNode::Stance stance = ScriptedPathNode::Stance::Standing;
    int nextSyncNumber = SYNC_NUMBER_NONE;
    ModifierData modifierData;
    IScriptedPathSeekerCallbackTarget& callbackTarget;

private:
    const ScriptedPathNode& GetNode(int index) const { return path->pathNodes.at(index); }
    void NextNode();
    void FindNextSyncNumber();
    float GetNodeSpeed(int edge, float defaultSpeed, bool isPreviousEdge) const;
    float GetSpeed(float travelled, float length, float remaining, float defaultSpeed) const;
    Vector3 GetLookAtPoint(const Vector3& next, float travelled, float remaining, float speed) const;
    void UpdateMovement(float dt, float defaultSpeed);
    void UpdateModifiers();

    // Where the present edge began; on the first edge that is the start given to SetPath, not a
    // node.
    Vector3 nodeStartPosition;
    float currentSeekerSequenceValue = 0;
    std::deque<Ref<ScriptedPathEdgeModifier>> pendingModifiers;
    TimedAction waitAction{0, true}, interpolateHeadWeightAction{0.3f, true},
        interpolateHeadPositionAction{0.3f, true};
};
