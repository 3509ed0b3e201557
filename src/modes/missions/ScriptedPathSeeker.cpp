/*
 * Moves an imaginary walker along a path, edge by edge. SetPath puts him at the start, and each
 * Update makes one step, turns his gaze and then lets at most one modifier act. At a node he goes
 * on, waits for a time, or waits until Synchronize is called with his number. Modifiers write into
 * modifierData, which the gaze and the head blending read back.
 */
#include "modes/missions/ScriptedPathSeeker.h"

#include "core/SMath.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int MIN_VALID_NODE_COUNT = 2;
constexpr float MIN_SPEED = 0.5f, SLOW_DOWN_SPEED_MULTIPLIER = 0.4f;
constexpr float CHANGE_SPEED_EXTRAPOLATION_TIME = 0.5f, SLOW_DOWN_EXTRAPOLATION_TIME = 1,
                AIM_LEAD_EXTRAPOLATION_TIME = 2; // seconds
constexpr float MIN_AIM_LEAD_DISTANCE = 2, LOOK_TOWARDS_TARGET_DAMP = 0.005f;
} // namespace

void ScriptedPathSeeker::SetPath(ScriptedPath& newPath, const Vector3& start, const Quaternion& facing,
                                 int startIndex)
{
    // Sorting must come before the copy, because UpdateModifiers only compares with the front of
    // the queue.
    path = newPath;
    path->SortModifiers();
    pendingModifiers.assign(path->modifiers.begin(), path->modifiers.end());
    position = start;
    rotation = facing;
    modifierData = {};
    isTraversingPath = path->GetNodeCount() >= MIN_VALID_NODE_COUNT;
    if (!isTraversingPath)
    {
        Log(LogKind::Error, "ScriptedPath must have 2 or more nodes");
        return;
    }
    // The node before startIndex counts as reached and must exist: with 1, node 0 gives stance and
    // waiting time and node 1 is the first goal.
    destinationNodeIndex = startIndex - 1;
    NextNode();
    FindNextSyncNumber();
}

void ScriptedPathSeeker::NextNode()
{
    const ScriptedPathNode& reached = GetNode(destinationNodeIndex);
    nodeStartPosition = position;
    awaitingSync = false;
    stance = reached.stance;
    // Past the last node the path is over, and that node's waiting time isn't used.
    if (++destinationNodeIndex == path->GetNodeCount())
        isTraversingPath = false;
    else if (reached.waitTime > 0)
        waitAction.StartLifetime(reached.waitTime);
}

void ScriptedPathSeeker::FindNextSyncNumber()
{
    // Needed only at the start and after leaving a meeting place: passing an ordinary node doesn't
    // change which number comes next.
    nextSyncNumber = SYNC_NUMBER_NONE;
    for (int i = destinationNodeIndex; i < path->GetNodeCount(); ++i)
        if (GetNode(i).synchronize)
        {
            nextSyncNumber = GetNode(i).syncNumber;
            return;
        }
}

void ScriptedPathSeeker::Synchronize(int syncNumber)
{
    // Every seeker of a group is told every number that is released, so those still walking or
    // waiting for another one must ignore it.
    if (!awaitingSync || syncNumber != nextSyncNumber)
        return;
    NextNode();
    FindNextSyncNumber();
}

void ScriptedPathSeeker::Update(float dt, float defaultSpeed)
{
    if (!path || !isTraversingPath || awaitingSync || !waitAction.TrueDone())
        return;
    UpdateMovement(dt, defaultSpeed);
    UpdateModifiers();
}

float ScriptedPathSeeker::GetNodeSpeed(int edge, float defaultSpeed, bool isPreviousEdge) const
{
    // Edge i runs from node i to node i + 1, so the last one is the node count less 2. Before the
    // first edge the default speed applies.
    if (edge < 0 || edge > path->GetNodeCount() - 2)
        return std::max(MIN_SPEED, defaultSpeed);
    const ScriptedPathNode& node = GetNode(edge);
    // An edge that braked was left at 0.4 of its speed, so the next one starts there: 1.6 after 4.
    const bool hasBraked = isPreviousEdge && node.slowDownForNextTurn;
    return std::max(MIN_SPEED, node.speed * (hasBraked ? SLOW_DOWN_SPEED_MULTIPLIER : 1));
}

/// Changes gently at the beginning of an edge, and brakes before a sharp turn at its end.
float ScriptedPathSeeker::GetSpeed(float travelled, float length, float remaining, float defaultSpeed) const
{
    const int edge = destinationNodeIndex - 1;
    const float before = GetNodeSpeed(edge - 1, defaultSpeed, true),
                now = GetNodeSpeed(edge, defaultSpeed, false),
                change = std::min(length / 2, before * CHANGE_SPEED_EXTRAPOLATION_TIME);
    // From 4 to 2 m/s on a 10 metre edge, the change takes 2 metres, and after 1 metre the speed
    // is 3. An edge without length takes the new speed at once, which avoids dividing by zero.
    float speed = Lerp(before, now, change > 0 ? Clamp01(travelled / change) : 1);
    if (GetNode(edge).slowDownForNextTurn)
    {
        // In the same example braking takes the last 3 metres; with 1.5 left the factor is 0.7 and
        // the speed 1.4.
        const float braking = std::min(length / 2, (before + now) / 2 * SLOW_DOWN_EXTRAPOLATION_TIME);
        if (braking > 0)
            speed *= Lerp(1, SLOW_DOWN_SPEED_MULTIPLIER, Clamp01((braking - remaining) / braking));
    }
    return std::max(MIN_SPEED, speed);
}

/// Round the next corner before he is there.
Vector3 ScriptedPathSeeker::GetLookAtPoint(const Vector3& next, float travelled, float remaining,
                                           float speed) const
{
    if (modifierData.hasOverrideLookAtPoint)
        return modifierData.overrideLookAtPoint;
    const Vector3 goal = path->GetNodeWorldPosition(destinationNodeIndex);
    const float lead = std::max(MIN_AIM_LEAD_DISTANCE, speed * AIM_LEAD_EXTRAPOLATION_TIME);
    if (remaining > lead)
        return goal;
    // After the last node there is no corner, so he looks where his next step leads.
    if (destinationNodeIndex + 1 >= path->GetNodeCount())
        return next;
    const Vector3 edge = path->GetNodeWorldPosition(destinationNodeIndex + 1) - goal;
    // At 4 m/s the lead is 8 metres, so with 5 remaining he looks up to 3 metres beyond the
    // corner. Twice the distance travelled limits this, so the gaze doesn't jump ahead right at
    // the start of a short edge.
    return goal + ClampLength(edge, std::min(lead - remaining, 2 * travelled));
}

void ScriptedPathSeeker::UpdateMovement(float dt, float defaultSpeed)
{
    const Vector3 goal = path->GetNodeWorldPosition(destinationNodeIndex);
    const float remaining = Length(goal - position), travelled = Length(position - nodeStartPosition),
                length = Length(goal - nodeStartPosition),
                step = GetSpeed(travelled, length, remaining, defaultSpeed) * dt;
    // Being on the goal already counts as arrival too, so no vector of length zero is normalized.
    // What is left of the step is dropped: one update never passes more than one node.
    const bool hasArrived = step >= remaining;
    const Vector3 next = hasArrived ? goal : position + Normalize(goal - position) * step;
    lookAtPoint = GetLookAtPoint(next, travelled, remaining,
                                 GetNodeSpeed(destinationNodeIndex - 1, defaultSpeed, false));
    // Measured from the old position, because at the end of the path lookAtPoint is the next
    // position itself and would give no direction afterwards.
    if (const Vector3 way = lookAtPoint - position; Length(way) > 0)
        rotation = SMath::DampSlerp(rotation, Quaternion::LookRotation(way), LOOK_TOWARDS_TARGET_DAMP, dt);
    position = next;
    // Must come before NextNode changes the index. With node 3 as goal and 4 of 10 metres
    // travelled before this step, it is 2.4.
    currentSeekerSequenceValue =
        static_cast<float>(destinationNodeIndex - 1) + (length > 0 ? travelled / length : 1);
    if (!hasArrived)
        return;
    if (GetNode(destinationNodeIndex).synchronize)
        awaitingSync = true;
    else
        NextNode();
}

void ScriptedPathSeeker::UpdateModifiers()
{
    if (pendingModifiers.empty() ||
        currentSeekerSequenceValue <= pendingModifiers.front()->GetSequenceValue())
        return;
    // Taken out of the queue before it acts, and held by its own reference, so OnPassed may change
    // the queue.
    const Ref<ScriptedPathEdgeModifier> passed = pendingModifiers.front();
    pendingModifiers.pop_front();
    passed->OnPassed(*this);
}

void ScriptedPathSeeker::OverrideLookAtPoint(const Vector3& point, LookAtModifier::Target target)
{
    if (target == LookAtModifier::Target::Body)
    {
        modifierData.overrideLookAtPoint = point;
        modifierData.hasOverrideLookAtPoint = true;
        return;
    }
    // If the head already has a target, it glides from the old point to the new one; otherwise
    // only the weight rises.
    if (modifierData.hasHeadLookAtPoint)
    {
        modifierData.prevHeadLookAtPoint = modifierData.headLookAtPoint;
        interpolateHeadPositionAction.Start();
    }
    else
        interpolateHeadWeightAction.Start();
    modifierData.headLookAtPoint = point;
    modifierData.hasHeadLookAtPoint = true;
}

void ScriptedPathSeeker::CancelOverrideLookAtPoint(LookAtModifier::Target target)
{
    if (target == LookAtModifier::Target::Body)
    {
        modifierData.hasOverrideLookAtPoint = false;
        return;
    }
    // The point itself is kept, since the head still needs it while the weight falls.
    modifierData.hasHeadLookAtPoint = false;
    interpolateHeadWeightAction.Start();
}

Vector3 ScriptedPathSeeker::GetInterpolatedHeadLookAtPoint() const
{
    return interpolateHeadPositionAction.TrueDone()
               ? modifierData.headLookAtPoint
               : Lerp(modifierData.prevHeadLookAtPoint, modifierData.headLookAtPoint,
                      interpolateHeadPositionAction.Ratio());
}

float ScriptedPathSeeker::GetInterpolatedHeadIKWeight() const
{
    const float blend = interpolateHeadWeightAction.TrueDone() ? 1 : interpolateHeadWeightAction.Ratio();
    return modifierData.hasHeadLookAtPoint ? blend : 1 - blend;
}
