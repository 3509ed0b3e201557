/*
 * Carries out the player's kick, from the swinging leg to the damage. Use checks the cooldown,
 * starts both timers and launches the routine Kick, which plays the animation, nods the eye and
 * lets HitWithFoot look for a target a quarter of a second later. The layer of what is hit decides
 * whether it is triggered, pushed or hurt. Awake and Start prepare the leg, and a player without
 * one can still kick.
 */
#include "player/PlayerKick.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "core/SoundBank.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "level/KickActivator.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorSkin.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

namespace
{
// The sphere's front gets 0.6 + 2.4 = 3 metres away from the eye.
constexpr float KICK_RADIUS = 0.6f, KICK_RANGE = 2.4f; // metres
constexpr float KICK_DAMAGE = 30, KICK_BALANCE_DAMAGE = 120, KICK_FORCE = 300;
constexpr LayerMask KICK_MASK = Layers::solid | Layers::soldiers | Layer::Kickable;

void Push(const RaycastHit& hit, const Vector3& ahead)
{
    // What has no rigidbody above it stays where it is. The impulse acts at the point of the hit,
    // so it can also spin the body.
    if (const Ref<Rigidbody> body = hit.collider->GetGameObject().FindInParents<Rigidbody>())
        body->AddForceAtPosition(ahead * KICK_FORCE, hit.point, ForceMode::Impulse);
}
} // namespace

void PlayerKick::Awake() const
{
    const Ref<GameObject>& leg = player.kickAnimation;
    if (!leg)
        return;
    TemplatePreparation::SetupRecursiveLayer(leg->GetTransform(), Layer::FirstPerson);
    leg->SetActive(false);
}

/// He wears the trousers of his team.
void PlayerKick::Start() const
{
    if (!player.kickAnimation)
        return;
    const int team = player.actor->team;
    const Ref<ActorSkin>& skin = ActorManager::instance->actorSkin.at(team);
    const Ref<MeshRenderer> leg = player.kickAnimation->FindInChildren<MeshRenderer>(true);
    // A leg mesh of the team's skin is preferred; otherwise the leg borrows the palette of the
    // body's first renderer, which has to exist.
    if (leg && skin && skin->kickLegSkin.mesh)
        return ActorManager::ApplyOverrideSkinnedMesh(*leg, skin->kickLegSkin, team);
    const Ref<MeshRenderer> body =
        player.actor->ragdoll->animatedObject->FindAllInChildren<MeshRenderer>(true).at(0);
    for (const Ref<MeshRenderer>& renderer : player.kickAnimation->FindAllInChildren<MeshRenderer>(true))
        renderer->palette = body->palette;
}

void PlayerKick::Use()
{
    // The cooldown of 1 second outlasts the kick of 0.7, so two kicks don't overlap.
    if (!cooldownAction.TrueDone())
        return;
    cooldownAction.Start();
    kickAction.Start();
    player.StartRoutine(Kick(player));
}

void PlayerKick::ShowLeg() const
{
    // Kick switches the leg on; this takes it away when the time is up or his own camera is off.
    if (player.kickAnimation)
        player.kickAnimation->SetActive(player.fpCamera->IsEnabled() && IsKicking());
}

// Static, so the routine holds on to the player rather than to this object, and asks him for his
// kick when the foot arrives.
Routine PlayerKick::Kick(FpsActorController& player)
{
    if (const Ref<GameObject>& leg = player.kickAnimation)
    {
        leg->SetActive(true);
        leg->GetComponent<Animation>().Play();
        leg->GetComponent<AudioSource>().Play();
    }
    const Actor& soldier = *player.actor;
    if (soldier.activeWeapon && soldier.activeWeapon->animator)
        soldier.activeWeapon->animator->SetTrigger("kick");
    player.fpParent->KickCamera({3, 0, 0});
    co_await Seconds(0.15f);
    player.fpParent->KickCamera({-8, 0, 0});
    co_await Seconds(0.1f);
    // He may have fallen or died in the quarter of a second since the start; then the foot hits
    // nothing.
    if (!soldier.fallenOver && !soldier.dead)
        player.kick->HitWithFoot();
}

void PlayerKick::HitWithFoot()
{
    const Transform& eye = player.fpCamera->GetTransform();
    const Vector3 ahead = eye.GetForward();
    const auto hit = Physics::Sweep(Probe::Sphere(eye.GetPosition(), KICK_RADIUS), ahead, KICK_RANGE,
                                    KICK_MASK, std::vector<Ref<Collider>>(player.actor->hitboxColliders));
    if (!hit)
        return;
    if (player.kickHitSoundbank)
        player.kickHitSoundbank->PlayRandom();
    // This doesn't end the hit: a kickable thing is triggered and then pushed as well.
    if (hit->collider->GetLayer() == Layer::Kickable)
        if (const Ref<KickActivator> kicked = hit->collider->GetGameObject().FindInParents<KickActivator>())
            kicked->Trigger();
    if (!Layers::soldiers.Has(hit->collider->GetLayer()))
        return Push(*hit, ahead);
    const Ref<Hitbox> hitbox = hit->collider->FindComponent<Hitbox>();
    // A hitbox without an owner is passed over, and so is his own body.
    if (hitbox && hitbox->parent && hitbox->parent != Ref<Hurtable>(player.actor))
        HitBody(*hitbox->parent, *hit, ahead);
}

/// The dead may still have ammunition on them.
void PlayerKick::HitBody(Hurtable& target, const RaycastHit& hit, const Vector3& ahead) const
{
    // The cast gives null for a target that is no Actor, so dead is read from soldiers only.
    if (auto* const soldier = dynamic_cast<Actor*>(&target); soldier && soldier->dead)
    {
        Push(hit, ahead);
        if (soldier->CanSpawnAmmoReserve())
            ActorManager::SpawnAmmoReserveOnActor(*soldier);
    }
    target.Damage(player.actor, {.healthDamage = KICK_DAMAGE,
                                 .balanceDamage = KICK_BALANCE_DAMAGE,
                                 .point = hit.point,
                                 .direction = ahead,
                                 .impactForce = ahead * KICK_FORCE});
}
