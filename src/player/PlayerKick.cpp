#include "battle/ActorManager.h"
#include "core/SoundBank.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "soldiers/Actor.h"
#include "soldiers/body/Hitbox.h"
#include "weapons/Weapon.h"

namespace
{
constexpr float KICK_RADIUS = 0.6f, KICK_RANGE = 2.4f; // metres
constexpr float KICK_DAMAGE = 30, KICK_BALANCE_DAMAGE = 120, KICK_FORCE = 300;
constexpr int KICK_MASK = 16848129, RAGDOLL_LAYER = 10;
} // namespace

Routine FpsActorController::Kick()
{
    kickCooldownAction.Start();
    kickAction.Start();
    if (kickAnimation)
    {
        kickAnimation->SetActive(true);
        kickAnimation->GetComponent<Animation>().Play();
        kickAnimation->GetComponent<AudioSource>().Play();
    }
    if (actor->activeWeapon && actor->activeWeapon->animator)
        actor->activeWeapon->animator->SetTrigger("kick");
    fpParent->KickCamera({3, 0, 0});
    co_await Seconds(0.15f);
    fpParent->KickCamera({-8, 0, 0});
    co_await Seconds(0.1f);
    if (!actor->fallenOver && !actor->dead)
        HitWithFoot();
}

void FpsActorController::HitWithFoot()
{
    const Transform& eye = fpCamera->GetTransform();
    const Vector3 ahead = eye.GetForward();
    const auto hit = Physics::Sweep(Probe::Sphere(eye.GetPosition(), KICK_RADIUS), ahead, KICK_RANGE,
                                    KICK_MASK, std::vector<Ref<Collider>>(actor->hitboxColliders));
    if (!hit)
        return;
    if (kickHitSoundbank)
        kickHitSoundbank->PlayRandom();
    const auto push = [&] {
        if (const Ref<Rigidbody> body = hit->collider->GetGameObject().FindInParents<Rigidbody>())
            body->AddForceAtPosition(ahead * KICK_FORCE, hit->point, ForceMode::Impulse);
    };
    const int layer = hit->collider->GetLayer();
    if (!Hitbox::IsHitboxLayer(layer) && layer != RAGDOLL_LAYER)
        return push();
    const Ref<Hitbox> hitbox = hit->collider->FindComponent<Hitbox>();
    const Ref<Actor> target = hitbox ? hitbox->parent->FindComponent<Actor>() : Ref<Actor>();
    if (!target || target == actor)
        return;
    if (target->dead)
    {
        push();
        if (target->CanSpawnAmmoReserve())
            ActorManager::SpawnAmmoReserveOnActor(*target);
    }
    target->Damage(actor, {.healthDamage = KICK_DAMAGE,
                           .balanceDamage = KICK_BALANCE_DAMAGE,
                           .point = hit->point,
                           .direction = ahead,
                           .impactForce = ahead * KICK_FORCE});
}
