/*
 * Small behaviours that push, place, scale, turn or hover their object by fixed settings. Forces
 * are applied in the physics step. Height and scale are set in LateUpdate, so they win over what
 * Update did in that frame.
 */
#include "level/scenery/Motions.h"

#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/Time.h"

#include <cmath>

void ConstantForce::Describe(Class<ConstantForce>& type)
{
    type.Field("force", &ConstantForce::force);
}

void ConstantForce::Awake()
{
    rigidbody = FindComponent<Rigidbody>();
}

void ConstantForce::FixedUpdate()
{
    // As an acceleration it doesn't depend on the body's mass.
    rigidbody->AddForce(force, ForceMode::Acceleration);
}

void ForceHeight::Describe(Class<ForceHeight>& type)
{
    type.Field("height", &ForceHeight::height);
}

void ForceHeight::LateUpdate()
{
    const Vector3 place = GetTransform().GetPosition();
    GetTransform().SetPosition({place.x, height, place.z});
}

void KeepScale::Describe(Class<KeepScale>& type)
{
    type.Field("scaleMultiplier", &KeepScale::scaleMultiplier);
}

void KeepScale::LateUpdate()
{
    // Dividing by the parent's scale cancels it: under a parent of (2, 1, 4), a multiplier of one
    // gives (0.5, 1, 0.25). It needs a parent with no 0 in its scale, and looks no further up than
    // that one.
    const Vector3 around = ParentOf(*this).GetLocalScale();
    GetTransform().SetLocalScale(
        {scaleMultiplier.x / around.x, scaleMultiplier.y / around.y, scaleMultiplier.z / around.z});
}

void Rotate::Describe(Class<Rotate>& type)
{
    type.Field("speed", &Rotate::speed);
    type.Field("randomSpeedOffset", &Rotate::randomSpeedOffset);
}

void Rotate::Awake()
{
    // Drawn once, so each object keeps its own pace: a speed of 10 with an offset of 3 gives 7 to
    // 13. Later changes of speed have no effect.
    finalSpeed = speed;
    for (int axis = 0; axis < 3; ++axis)
        if (const float most = randomSpeedOffset[axis]; most != 0)
            finalSpeed[axis] += Random::Range(-most, most);
}

void Rotate::Update()
{
    GetTransform().Rotate(finalSpeed * Time::delta);
}

void SineHover::Describe(Class<SineHover>& type)
{
    type.Field("amplitude", &SineHover::amplitude);
    type.Field("frequency", &SineHover::frequency);
}

void SineHover::Update()
{
    // The frequency is in radians per second, so a full swing takes 2 pi / frequency seconds.
    const auto height = static_cast<float>(std::sin(Time::now * frequency)) * amplitude;
    // This replaces x and z too, so the object hovers about its parent's origin.
    GetTransform().SetLocalPosition({0, height, 0});
}

void MoveToLayer::Describe(Class<MoveToLayer>& type)
{
    type.Field("layer", &MoveToLayer::layer).Range(0, 31);
}

void MoveToLayer::Awake()
{
    GetGameObject().SetLayer(Layer(layer));
}

void DeactivateIngame::Awake()
{
    GetGameObject().SetActive(false);
}
