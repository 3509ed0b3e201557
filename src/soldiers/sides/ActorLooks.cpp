/*
 * Decides which parts of a soldier are drawn. He has two bodies, one animated and one for the
 * ragdoll, each with its own renderer and its own set of accessories, and the start and end of a
 * ragdoll swap the two sets. Show and Hide act on the bodies, the parachute and the weapon, while
 * UpdateDistanceCull touches just the weapon of a soldier led by the AI. The hitbox colliders, the
 * team and the culling of his animator are switched here too.
 */
#include "soldiers/sides/ActorLooks.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorSkin.h"
#include "soldiers/sides/ActorEquipment.h"
#include "soldiers/sides/ActorFall.h"
#include "weapons/Weapon.h"

namespace
{
// The new renderer sits on the same object as its sibling and shares its palette, so it moves with
// the same bones. It also takes over whether the sibling is enabled, so an accessory put on a
// hidden body starts hidden. Refresh comes after mesh, materials and palette are set.
MeshRenderer& CreateAccessoryObject(const ActorAccessory& accessory, const MeshRenderer& sibling)
{
    MeshRenderer& renderer = sibling.GetGameObject().AddComponent<MeshRenderer>();
    renderer.mesh = accessory.mesh;
    renderer.materials = accessory.materials;
    renderer.palette = sibling.palette;
    renderer.SetEnabled(sibling.IsEnabled());
    renderer.Refresh();
    return renderer;
}
} // namespace

void Actor::Show()
{
    // The animated body is drawn only while the ragdoll is in its Animate state, and the canopy
    // only while it is open.
    skinnedRenderer->SetEnabled(ragdoll->state == RaggyState::Animate);
    skinnedRendererRagdoll->SetEnabled(true);
    parachuteRenderer->SetEnabled(parachuteDeployed);
    // DeployParachute reads isRendered, so a hidden soldier who opens his parachute gets no
    // visible canopy.
    ragdoll->controlRenderers = isRendered = true;
    if (activeWeapon)
        activeWeapon->Show();
}

void Actor::Hide()
{
    for (const Ref<MeshRenderer>& renderer : {skinnedRenderer, skinnedRendererRagdoll, parachuteRenderer})
        renderer->SetEnabled(false);
    ragdoll->controlRenderers = isRendered = false;
    if (activeWeapon)
        activeWeapon->Hide();
}

/// Far away and behind the player's back nobody misses his weapon.
void ActorLooks::UpdateDistanceCull()
{
    actor.distanceCull = ShouldDistanceCull();
    // The weapon is touched only when its state differs from the wanted one, which spares a call
    // to Show or Hide in each update.
    if (!actor.aiControlled || !actor.activeWeapon || actor.activeWeapon->isHidden == actor.distanceCull)
        return;
    if (actor.distanceCull)
        actor.activeWeapon->Hide();
    else
        actor.activeWeapon->Show();
}

bool ActorLooks::ShouldDistanceCull() const
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    // Without a player, or while he is spectating, there is no view of his to judge by, so nothing
    // is culled.
    return actor.aiControlled && player && !CurrentBattle::IsSpectating() &&
           !player->controller->SeesDetail(actor.Position());
}

void Actor::EnableHitboxColliders()
{
    // The flag is set in any state, but the colliders are switched on here only if he is animated
    // at the moment.
    ragdoll->autoDisableColliders = true;
    if (ragdoll->state == RaggyState::Animate)
        for (const Ref<Collider>& collider : hitboxColliders)
            collider->SetEnabled(true);
}

bool Actor::DisableHitboxColliders()
{
    // Read before the loop switches them off, so that a caller learns the former state and can
    // restore it.
    const bool wereEnabled = HitboxCollidersAreEnabled();
    ragdoll->autoDisableColliders = false;
    for (const Ref<Collider>& collider : hitboxColliders)
        collider->SetEnabled(false);
    return wereEnabled;
}

bool Actor::HitboxCollidersAreEnabled() const
{
    // The first collider answers for the whole list, which must not be empty: at(0) throws if it
    // is.
    return hitboxColliders.at(0)->IsEnabled();
}

void ActorLooks::SetColliderLayers(const std::vector<Ref<Collider>>& colliders, Layer layer)
{
    for (const Ref<Collider>& collider : colliders)
        collider->GetGameObject().SetLayer(layer);
}

void Actor::SetTeam(int newTeam)
{
    team = newTeam;
    // Colours are relative to the player: blue for his team, red for any other. A soldier without
    // an ActorInfo skips this.
    if (ActorInfo)
        ActorInfo->ChangeColor(team == CurrentBattle::PlayerTeam() ? Color{0, 0, 1, 1} : Color{1, 0, 0, 1});
    ActorManager::OnSetTeam(*this);
}

void Actor::SetModelSkin(const MeshSkin& skin)
{
    // Both bodies get the same skin, so that his looks do not change when one takes the place of
    // the other.
    ActorManager::ApplyOverrideSkinnedMesh(*skinnedRenderer, skin, team);
    ActorManager::ApplyOverrideSkinnedMesh(*skinnedRendererRagdoll, skin, team);
}

/// Both bodies wear it, each on its own bones.
void Actor::AddAccessory(const ActorAccessory& accessory)
{
    looks->accessories.emplace_back(CreateAccessoryObject(accessory, *skinnedRenderer));
    looks->ragdollAccessories.emplace_back(CreateAccessoryObject(accessory, *skinnedRendererRagdoll));
}

void Actor::RemoveAccessories()
{
    for (std::vector<Ref<MeshRenderer>>* const renderers : {&looks->accessories, &looks->ragdollAccessories})
    {
        for (const Ref<MeshRenderer>& renderer : *renderers)
            Destroy(*renderer);
        // The lists are emptied together with the renderers, or ShowAccessories would later reach
        // for destroyed ones.
        renderers->clear();
    }
}

void ActorLooks::OnStartRagdoll()
{
    ShowAccessories(false);
    // A drop left over from before would let UpdateLying take its first update for a landing and
    // deal damage.
    actor.fall->isDropping = false;
}

void ActorLooks::OnEndRagdoll()
{
    ShowAccessories(true);
}

// One set is enabled exactly when the other is not, so an accessory is not seen twice.
void ActorLooks::ShowAccessories(bool onAnimatedBody)
{
    for (const Ref<MeshRenderer>& renderer : accessories)
        renderer->SetEnabled(onAnimatedBody);
    for (const Ref<MeshRenderer>& renderer : ragdollAccessories)
        renderer->SetEnabled(!onAnimatedBody);
}

void Actor::SetImposterShadowMode(ShadowMode mode)
{
    for (const auto& [weapon, renderers] : equipment->imposters)
        for (const Ref<MeshRenderer>& renderer : renderers)
            if (renderer) // a script may have destroyed the weapon
            {
                renderer->shadows = mode;
                renderer->Paint();
            }
}

void Actor::SetImposterRenderingEnabled(bool enabled)
{
    for (const auto& [weapon, renderers] : equipment->imposters)
        for (const Ref<MeshRenderer>& renderer : renderers)
            if (renderer)
                renderer->SetEnabled(enabled);
}

/// The player looks at his own squad on the map and on the screen where he takes command, in front of him or
/// not.
void Actor::OnJoinPlayerSquad()
{
    ragdoll->usualCulling = animator->cullingMode = AnimatorCullingMode::AlwaysAnimate;
}

void Actor::OnDroppedFromSquad()
{
    ragdoll->usualCulling = animator->cullingMode = AnimatorCullingMode::CullUpdateTransforms;
}

// Keeps the animator running for a while even if he is out of sight or the game time stands still.
// Afterwards the culling mode goes back to what it was at the call, while the update mode goes to
// Normal whatever it was before.
Routine Actor::ForceApplyAnimatorForTime(float time)
{
    const AnimatorCullingMode mode = animator->cullingMode;
    animator->cullingMode = AnimatorCullingMode::AlwaysAnimate;
    animator->updateMode = AnimatorUpdateMode::UnscaledTime;
    co_await RealSeconds(time);
    animator->cullingMode = mode;
    animator->updateMode = AnimatorUpdateMode::Normal;
}
