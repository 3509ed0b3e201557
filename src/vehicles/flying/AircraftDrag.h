#pragma once

#include "engine/scene/Behaviour.h"

class Rigidbody;

/// Makes a body's drag grow with its speed along each of its axes.
class AircraftDrag : public Behaviour
{
public:
    static void Describe(Class<AircraftDrag>& type);

    void Awake() override;
    void FixedUpdate() override;

    float forwardDragGain = 0, sideDragGain = 0, upDragGain = 0;
    float forwardAngularDragGain = 0, sideAngularDragGain = 0, upAngularDragGain = 0;

private:
    Ref<Rigidbody> rigidbody;
    float baseDrag = 0, baseAngularDrag = 0;
};
