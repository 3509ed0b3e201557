/*
 * Replaces the wrench's melee hit for bodies that physics can move. A sphere sweep from the muzzle
 * picks the target; a miss or a kinematic body falls back to the ordinary wrench. Otherwise the
 * body is pushed, sound and particles play, and a routine covers it with the gold material.
 * Soldiers get their old materials back after a death and a return to life, while other things
 * stay covered.
 */
#include "weapons/SuperWrench.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Probe.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"

namespace
{
void Cover(MeshRenderer& renderer, const Ref<Material>& material)
{
    // Even a renderer with an empty material list gets slot 0 filled.
    const int slots = std::max(static_cast<int>(renderer.materials.size()), 1);
    for (int slot = 0; slot < slots; ++slot)
        renderer.SetMaterial(material, slot);
    renderer.Refresh();
}
} // namespace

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
    // A body that belongs to a soldier may be just one of his parts, so the search goes up through
    // the parents.
    if (const Ref<Actor> soldier = body->GetGameObject().FindInParents<Actor>())
        soldier->StartRoutine(GildSoldier(*soldier, goldMaterial));
    else
        StartRoutine(Gild(body->GetGameObject()));
}

void SuperWrench::KnockAway(Rigidbody& body, const Vector3& point) const
{
    constexpr float lift = 0.1f, rise = 0.05f, share = 0.02f, brake = 0.2f;
    body.GetTransform().SetPosition(body.GetPosition() + Vector3::up * lift);
    // With a force of 100 the factor is 2, almost wholly along the wrench's forward direction.
    // Applied at the point of impact, the push can also spin the body.
    body.AddForceAtPosition((GetTransform().GetForward() + Vector3::up * rise) * (force * share), point,
                            ForceMode::VelocityChange);
    body.drag = body.angularDrag = brake;
}

/// Until he comes back from the dead, in his own uniform.
Routine SuperWrench::GildSoldier(Actor& soldier, Ref<Material> gold)
{
    const std::array looks{soldier.skinnedRenderer, soldier.skinnedRendererRagdoll};
    std::array<std::vector<Ref<Material>>, 2> uniform;
    // Already gold means another run of this routine holds the real uniform. Going on would save
    // gold as the uniform and later put that back.
    if (looks[0]->Uses(*gold))
        co_return;
    for (std::size_t body = 0; body < looks.size(); ++body)
    {
        uniform[body] = looks[body]->materials;
        Cover(*looks[body], gold);
    }
    // Two waits are needed: the first lasts through the rest of his life, the second until he is
    // alive again.
    while (!soldier.dead)
        co_await NextFrame();
    while (soldier.dead)
        co_await NextFrame();
    for (std::size_t body = 0; body < looks.size(); ++body)
    {
        looks[body]->materials = uniform[body];
        looks[body]->Refresh();
    }
}

Routine SuperWrench::Gild(Ref<GameObject> thing)
{
    co_await PhysicsStep();
    // The object may have gone during the physics step, so it is checked again after the wait.
    if (!thing)
        co_return;
    for (const Ref<MeshRenderer>& renderer : thing->FindAllInChildren<MeshRenderer>())
        Cover(*renderer, goldMaterial);
}
