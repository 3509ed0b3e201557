#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

class CapturePoint;

/// What the registry reads of a soldier many times a frame. He writes it himself.
struct ActorData
{
    void SetCurrentPoint(const Ref<CapturePoint>& point)
    {
        currentPoint = point;
        currentPointValidAction.Start();
    }
    Ref<CapturePoint> GetCurrentCapturePoint() const
    {
        return currentPointValidAction.TrueDone() ? Ref<CapturePoint>() : currentPoint;
    }

    bool canCaptureFlag = false, dead = false;
    Vector3 position;
    int team = 0;
    Ref<CapturePoint> currentPoint; // where he was last counted
    TimedAction currentPointValidAction{1};
};
