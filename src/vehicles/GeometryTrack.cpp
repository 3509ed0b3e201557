/*
 * Makes a track run by cycling one blend shape: physics steps sample the speed along the sample
 * transform's forward axis, and frames add it up into a phase.
 */
#include "vehicles/GeometryTrack.h"

#include "engine/animation/BlendShapes.h"
#include "engine/math/Maths.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

void GeometryTrack::Describe(Class<GeometryTrack>& type)
{
    type.Field("speedSampleTransform", &GeometryTrack::speedSampleTransform);
    type.Field("linkDistance", &GeometryTrack::linkDistance);
    type.Field("vehicleRigidbody", &GeometryTrack::vehicleRigidbody);
}

void GeometryTrack::Awake()
{
    renderer = FindComponent<BlendShapes>();
    if (!speedSampleTransform)
        speedSampleTransform = GetTransform();
}

void GeometryTrack::FixedUpdate()
{
    const Transform& sample = *speedSampleTransform;
    speed = Dot(vehicleRigidbody->GetPointVelocity(sample.GetPosition()), sample.GetForward());
}

void GeometryTrack::Update()
{
    // The jump from 1 to 0 is unseen, as links are alike. At 3 metres per second and 0.3 metres a
    // link, the shape cycles ten times a second.
    phase = Repeat(phase + speed * Time::delta / linkDistance, 1);
    renderer->SetWeight(0, phase);
}
