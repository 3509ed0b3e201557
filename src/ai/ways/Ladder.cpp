/*
 * Keeps a straight climbing line and computes points on it and beside its ends. Start puts off
 * Register by half a second; that enters the ladder in the ActorManager and has the
 * PathfindingManager look for its nodes. Heights count from the foot along the up axis.
 */
#include "ai/ways/Ladder.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"

#include <algorithm>

void Ladder::Describe(Class<Ladder>& type)
{
    type.Field("height", &Ladder::height).Edit(1).Range(1, 50);
    type.Field("bottomExitDirection", &Ladder::bottomExitDirection);
    type.Field("topExitDirection", &Ladder::topExitDirection);
    type.Method("Register", &Ladder::Register);
}

void Ladder::Start()
{
    Invoke("Register", 0.5f); // the level's graphs are there by then
}

void Ladder::OnDestroy()
{
    // A ladder destroyed before Register has run isn't in the list, and erasing then does nothing.
    if (ActorManager::instance)
        std::erase(ActorManager::instance->ladders, Ref<Ladder>(*this));
}

void Ladder::Register()
{
    ActorManager::RegisterLadder(*this);
    if (!PathfindingManager::FindLadderNodes(*this))
        Log("No pathfinding nodes found for ladder " + GetGameObject().name +
            ", is pathfinding navmesh outdated?");
}

void Ladder::Stretch()
{
    // With height 10 and a scale of 2 this gives 20; a second call would give 40, as the scale
    // remains.
    height = Length(GetTransform().TransformVector(Vector3::up * height));
}

Vector3 Ladder::GetPositionAtHeight(float at) const
{
    return GetTransform().GetPosition() + GetTransform().GetUp() * at;
}

float Ladder::GetProjectedHeightAtPosition(const Vector3& position) const
{
    // With a height of 10, a point 12 up gives 10 and one below the foot gives 0.
    return std::clamp(Dot(position - GetTransform().GetPosition(), GetTransform().GetUp()), 0.0f, height);
}

Vector3 Ladder::GetClosestPositionTo(const Vector3& position) const
{
    return GetPositionAtHeight(GetProjectedHeightAtPosition(position));
}

Vector3 Ladder::GetBottomExitPosition() const
{
    return GetTransform().TransformPoint(bottomExitDirection);
}

Vector3 Ladder::GetTopExitPosition() const
{
    return GetTopPosition() + GetTransform().TransformVector(topExitDirection);
}
