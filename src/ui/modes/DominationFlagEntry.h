#pragma once

#include "engine/scene/Behaviour.h"

class CapturePoint;
class Image;

/// One of the round's places in the mode's row, with a ring that points to it.
class DominationFlagEntry : public Behaviour
{
public:
    static void Describe(Class<DominationFlagEntry>& type);

    void Initialize(CapturePoint& flag);
    void Update() override;

    Ref<Image> flagImage, circleEdge;
    Ref<CapturePoint> flag;

private:
    void UpdateColor();
    void Point();
    Routine UpdateColorRoutine();
};
