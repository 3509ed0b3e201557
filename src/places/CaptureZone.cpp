/*
 * Gives the trigger volume beside it to the capture points that lie inside it.
 */
#include "places/CaptureZone.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "places/CapturePoint.h"
#include "places/TriggerVolume.h"

void CaptureZone::Describe(Class<CaptureZone>& type)
{
    type.Order(-1); // before anybody draws the zone
}

void CaptureZone::Start()
{
    auto& volume = GetComponent<TriggerVolume>();
    // Points outside keep their circle. Where zones overlap, the last to start wins.
    for (const Ref<CapturePoint>& point : World::FindAll<CapturePoint>())
        if (volume.PointIsInVolume(point->GetTransform().GetPosition()))
            point->captureVolume = volume;
}
