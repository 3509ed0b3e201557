/*
 * Hurts a body whose hitbox or ragdoll part stays in the trigger, then spares it for a while. The
 * pause is kept on the body, so it holds for its other hitboxes and other such places too.
 */
#include "places/DeathCollider.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "soldiers/Hurtable.h"
#include "soldiers/body/Hitbox.h"

void DeathCollider::Awake()
{
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>())
        renderer->SetEnabled(false);
}

void DeathCollider::OnTriggerStay(Collider& other)
{
    const Layer layer = other.GetLayer();
    const Ref<Hitbox> hitbox = other.FindComponent<Hitbox>();
    if ((layer != Layer::Hitbox && layer != Layer::Ragdoll) || !hitbox || !hitbox->parent ||
        !hitbox->parent->canHurtByMagma)
        return;
    Hurtable& body = *hitbox->parent;
    // Cleared before the damage, so that a second hitbox in the trigger doesn't hurt the body
    // again.
    body.canHurtByMagma = false;
    body.Damage({}, {.healthDamage = 50,
                     .isPiercing = true,
                     .point = hitbox->GetTransform().GetPosition(),
                     .direction = Vector3::up * 5,
                     .impactForce = Vector3::up * 5});
    body.Invoke("EnableHurtByMagma", 2); // by itself: this place may be gone by then
}
