/*
 * Names a soldier's basic figures for the class description and answers simple questions about his
 * seat, capture point and visibility to others. On foot he is neither driver nor passenger.
 */
#include "soldiers/Fighter.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

void Fighter::Describe(Class<Fighter>& type)
{
    type.Field("name", &Fighter::name);
    type.Field("health", &Fighter::health);
    type.Field("maxHealth", &Fighter::maxHealth);
    type.Field("balance", &Fighter::balance);
    type.Field("maxBalance", &Fighter::maxBalance);
}

bool Fighter::IsDriver() const
{
    return seat && seat->IsDriverSeat();
}

bool Fighter::IsPassenger() const
{
    return seat && !seat->IsDriverSeat();
}

Ref<CapturePoint> Fighter::GetCurrentCapturePoint() const
{
    return ActorManager::instance->actorData.at(actorIndex).GetCurrentCapturePoint();
}

void Fighter::Highlight(float time)
{
    highlightAction.StartLifetime(time);
    // Set at once, or IsHighlighted would stay false until the next UpdateCachedValues. His
    // vehicle is highlighted for the same time.
    cachedIsHighlighted = true;
    if (seat)
        seat->vehicle->Highlight(time);
}

void Fighter::MarkHighPriorityTarget(float duration)
{
    isHighPriorityTargetAction.StartLifetime(duration);
}
