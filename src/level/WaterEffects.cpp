/*
 * Effects that ask WaterLevel whether their object is in water. Ripples are emitted one at a time
 * on the surface above a moving object, a camera's picture is tinted after the frame's updates,
 * and an object is switched on or off once at its start. Without a WaterLevel the answer is no, so
 * there are no rings and no tint.
 */
#include "level/WaterEffects.h"

#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Overlay.h"
#include "level/WaterLevel.h"

#include <algorithm>
#include <utility>

void WaterRipples::Describe(Class<WaterRipples>& type)
{
    type.Field("speedThreshold", &WaterRipples::speedThreshold);
}

void WaterRipples::Awake()
{
    constexpr float leastRate = 0.1f; // a second
    rigidbody = GetGameObject().FindInParents<Rigidbody>();
    particles = FindComponent<Particles>();
    // Update emits the rings one by one, at the pace of the particles' own rate: 5 a second makes
    // the action last 0.2 seconds. The least rate keeps a rate of 0 from dividing by zero.
    particles->Stop();
    last = GetTransform().GetPosition();
    emitParticleAction.lifetime = 1 / std::max(particles->rate, leastRate);
}

/// What the game moves by itself, such as soldiers, has no speed as a body.
float WaterRipples::GetSpeed()
{
    // Each call moves last on, so this must run once a frame for the way to match Time::delta.
    const Vector3 now = GetTransform().GetPosition(), way = now - std::exchange(last, now);
    return rigidbody->isKinematic ? Length(way) / std::max(Time::delta, 1e-3f)
                                  : Length(rigidbody->GetVelocity());
}

void WaterRipples::Update()
{
    // Without a rigidbody there is no speed to test, and rings appear even at rest.
    if (!particles || (rigidbody && GetSpeed() <= speedThreshold))
        return;
    const Vector3 position = GetTransform().GetPosition();
    float depth;
    if (!WaterLevel::IsInWater(position, depth) || !emitParticleAction.Done())
        return;
    emitParticleAction.Start();
    constexpr float lift = 0.03f; // metres, or the surface would hide it
    // The ray starts a metre above the surface, because Raycast finds water from above and not
    // from within.
    if (const auto surface = WaterLevel::Raycast({position + Vector3::up * (depth + 1), -Vector3::up}))
        particles->Emit({.position = surface->point + Vector3::up * lift,
                         .size = particles->stretch * particles->size,
                         .lifetime = particles->lifetime});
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
    // With invert off, an object in water gives false != true and stays active; a dry one is
    // switched off.
    GetGameObject().SetActive(invert != WaterLevel::IsInWater(GetTransform().GetPosition()));
}
