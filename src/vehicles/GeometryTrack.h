#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class BlendShapes;
class Rigidbody;

/// A track or chain whose first shape moves every link to the place of the next.
class GeometryTrack : public Behaviour
{
public:
    static void Describe(Class<GeometryTrack>& type);

    void Awake() override;
    void FixedUpdate() override;
    void Update() override;

    Ref<Transform> speedSampleTransform; // none: its own
    Ref<Rigidbody> vehicleRigidbody;
    float linkDistance = 0.3f; // metres

private:
    Ref<BlendShapes> renderer;
    float speed = 0, phase = 0; // metres per second, links
};
