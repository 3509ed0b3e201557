/*
 * Holds a part's heading in the world while its parent turns, but lets it tilt with the parent. If
 * a seat is given, the heading is taken afresh whenever the seat becomes occupied.
 */
#include "vehicles/IndependentRotation.h"

#include "core/Extensions.h"
#include "engine/scene/Class.h"
#include "soldiers/Seat.h"

void IndependentRotation::Describe(Class<IndependentRotation>& type)
{
    type.Field("onlyWhenSeatTaken", &IndependentRotation::onlyWhenSeatTaken);
    type.Method("Activate", &IndependentRotation::Activate);
    type.Method("Deactivate", &IndependentRotation::Deactivate);
}

void IndependentRotation::Awake()
{
    if (!onlyWhenSeatTaken)
        Activate();
}

void IndependentRotation::Activate()
{
    targetDirection = Normalize(ToGround(GetTransform().GetForward()));
    active = true;
}

void IndependentRotation::FollowSeat()
{
    // Activating again while active would take a new heading each frame, and the part would turn
    // with its parent.
    if (!onlyWhenSeatTaken->IsOccupied())
        Deactivate();
    else if (!active)
        Activate();
}

void IndependentRotation::LateUpdate()
{
    if (onlyWhenSeatTaken)
        FollowSeat();
    const Transform* const parent = GetTransform().GetParent();
    if (!active || !parent)
        return;
    // Removing the share along the parent's up axis lays the heading in the parent's plane.
    const Vector3 up = parent->GetUp(), level = targetDirection - up * Dot(targetDirection, up);
    GetTransform().SetRotation(Quaternion::LookRotation(level, up));
}
