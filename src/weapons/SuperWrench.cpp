#include "weapons/SuperWrench.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Probe.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"

void SuperWrench::Describe(Class<SuperWrench>& type)
{
    type.Field("goldMaterial", &SuperWrench::goldMaterial);
    type.Field("cashParticles", &SuperWrench::cashParticles);
}

void SuperWrench::ShootMeleeRay()
{
    const Transform& muzzle = *configuration.muzzles.at(0);
    const std::optional<RaycastHit> hit =
        Physics::Sweep(Probe::Sphere(muzzle.GetPosition(), radius), muzzle.GetForward(), range,
                       Physics::usualLayers, user->hitboxColliders);
    const Ref<Rigidbody> body = hit ? hit->collider->GetRigidbody() : nullptr;
    if (!body || body->isKinematic)
        return Wrench::ShootMeleeRay();
    KnockAway(*body, hit->point);
    PlaySound(hitSound);
    if (cashParticles)
        cashParticles->Play();
    StartRoutine(Gild(body->GetGameObject()));
}

void SuperWrench::KnockAway(Rigidbody& body, const Vector3& point) const
{
    constexpr float lift = 0.1f, rise = 0.05f, share = 0.02f, brake = 0.2f;
    body.GetTransform().SetPosition(body.GetPosition() + Vector3::up * lift);
    body.AddForceAtPosition((GetTransform().GetForward() + Vector3::up * rise) * (force * share), point,
                            ForceMode::VelocityChange);
    body.drag = body.angularDrag = brake;
}

Routine SuperWrench::Gild(Ref<GameObject> thing)
{
    co_await PhysicsStep();
    if (!thing)
        co_return;
    for (const Ref<MeshRenderer>& renderer : thing->FindAllInChildren<MeshRenderer>())
    {
        const int slots = std::max(static_cast<int>(renderer->materials.size()), 1);
        for (int slot = 0; slot < slots; ++slot)
            renderer->SetMaterial(goldMaterial, slot);
        renderer->Refresh();
    }
}
