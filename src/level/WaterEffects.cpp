#include "level/WaterEffects.h"

#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Overlay.h"
#include "level/WaterLevel.h"

#include <algorithm>

void WaterRipples::Describe(Class<WaterRipples>& type)
{
    type.Field("speedThreshold", &WaterRipples::speedThreshold);
}

void WaterRipples::Awake()
{
    constexpr float leastRate = 0.1f; // a second
    rigidbody = GetGameObject().FindInParents<Rigidbody>();
    particles = FindComponent<Particles>();
    particles->Stop();
    emitParticleAction.lifetime = 1 / std::max(particles->rate, leastRate);
}

void WaterRipples::Update()
{
    if (rigidbody && Length(rigidbody->GetVelocity()) <= speedThreshold)
        return;
    const Vector3 position = GetTransform().GetPosition();
    float depth;
    if (!WaterLevel::IsInWater(position, depth) || !emitParticleAction.Done())
        return;
    particles->Emit({.position = position + Vector3::up * depth,
                     .size = Vector3::one * particles->size,
                     .color = particles->color,
                     .lifetime = particles->lifetime});
    emitParticleAction.Start();
}

void UnderwaterCamera::LateUpdate()
{
    constexpr Color tint{0.2f, 0.2f, 0.5f, 0.9f};
    if (GetComponent<Camera>().IsEnabled() && WaterLevel::IsInWater(GetTransform().GetPosition()))
        Overlay::Fill(tint);
}

void DeactivateUnderwater::Describe(Class<DeactivateUnderwater>& type)
{
    type.Field("invert", &DeactivateUnderwater::invert);
}

void DeactivateUnderwater::Start()
{
    GetGameObject().SetActive(invert != WaterLevel::IsInWater(GetTransform().GetPosition()));
}
