/*
 * Gives a weapon its first-person or third-person appearance and keeps its animator up to date.
 * FindRenderers fills the list in the model that Hide and Show work on, so they reach only what
 * the last search found. For other soldiers' eyes, CreateTpImposter copies the weapon and lets
 * CullFpsObjects strip the copy, which leaves the original whole.
 */
#include "battle/SoundRouting.h"
#include "core/ScriptHost.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "soldiers/ActorController.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"
#include "weapons/parts/WeaponModel.h"
#include "weapons/parts/WeaponScope.h"

#include <algorithm>
#include <utility>

void Weapon::FindRenderers(bool thirdperson)
{
    // Without a third-person model the whole weapon is searched, even when the third person is
    // asked for.
    const bool isModel = thirdperson && thirdPersonTransform;
    model->renderers = (isModel ? thirdPersonTransform->GetGameObject() : GetGameObject())
                           .FindAllInChildren<MeshRenderer>(true);
    if (thirdperson)
        return;
    // Only the first-person view gets this far, so the model that others see keeps its shadows.
    for (const Ref<MeshRenderer>& renderer : model->renderers)
    {
        renderer->shadows = ShadowMode::Off;
        renderer->Refresh();
    }
    if (configuration.scopeAimObject)
        Use(scope).Replace(model->renderers);
}

void Weapon::WearColors(const Ref<Palette>& palette)
{
    // Searches afresh because the model's list may hold the third-person part alone, and the
    // colors belong on the whole weapon.
    for (const Ref<MeshRenderer>& renderer : GetGameObject().FindAllInChildren<MeshRenderer>(true))
    {
        renderer->palette = palette;
        renderer->Paint();
    }
}

void Weapon::Hide()
{
    isHidden = true;
    // Entries can be empty, so each is tested before use.
    for (const Ref<MeshRenderer>& renderer : model->renderers)
        if (renderer)
            renderer->SetEnabled(false);
}

void Weapon::Show()
{
    isHidden = false;
    for (const Ref<MeshRenderer>& renderer : model->renderers)
        if (renderer)
            renderer->SetEnabled(true);
}

/// Leaves what others see: the model with the muzzles on it.
void Weapon::CullFpsObjects()
{
    if (const Ref<Animator> own = FindComponent<Animator>())
        DestroyNow(*own);
    // Objects go at once, not at the end of the frame, so the searches further down no longer find
    // them.
    for (const Ref<GameObject>& object : cullInThirdPerson)
        if (object)
            DestroyNow(*object);
    for (Component* const script : GetGameObject().FindAllInChildren(&::IsA<ScriptHost>, true))
        DestroyNow(*script);
    // Must come before the flashes are looked up and the muzzles moved, as both go through
    // configuration.muzzles.
    if (!configuration.optionalThirdPersonMuzzles.empty())
        configuration.muzzles = configuration.optionalThirdPersonMuzzles;
    FindMuzzleFlashParticles(); // others see another flash than the player
    if (!thirdPersonTransform)
        return;
    // The model moves directly under the weapon and the muzzles under the model, because every
    // other direct child is destroyed below, with all that hangs on it. The test against
    // thirdPersonTransform keeps the model from becoming its own parent.
    thirdPersonTransform->SetParent(&GetTransform());
    for (const Ref<Transform>& muzzle : configuration.muzzles)
        if (muzzle && muzzle != thirdPersonTransform)
            muzzle->SetParent(&*thirdPersonTransform);
    // The list is held apart from the hierarchy, which changes while children are destroyed.
    const std::vector<Transform*> children = GetTransform().GetChildren();
    for (Transform* child : children)
        if (child != &*thirdPersonTransform)
            DestroyNow(child->GetGameObject());
}

Ref<GameObject> Weapon::CreateTpImposter(Ref<Transform>& thirdPersonNode)
{
    // The caller gets nothing back and thirdPersonNode stays as it was.
    if (!thirdPersonTransform)
        return {};
    GameObject& copy = Instantiate(GetGameObject());
    Weapon& weapon = copy.GetComponent<Weapon>();
    weapon.CullFpsObjects();
    // Has to be read before the weapon component is destroyed. The copied object lives on without
    // it, as a mere model.
    thirdPersonNode = weapon.thirdPersonTransform;
    DestroyNow(weapon);
    model->imposter = copy;
    return copy;
}

/// The way others see it held.
void Weapon::PutInHand(Transform& imposter) const
{
    imposter.SetLocalPosition(thirdPersonOffset);
    imposter.SetLocalRotation(Quaternion::Euler(thirdPersonRotation));
    imposter.SetLocalScale(Vector3::one * thirdPersonScale);
}

void Weapon::SetupFirstPerson()
{
    TemplatePreparation::SetupRecursiveLayer(GetTransform(), Layer::FirstPerson);
    if (!audio)
        return;
    audio->spatialBlend = 0.4f;
    // Such a weapon keeps its own mixer and priority, but has already received the layer and the
    // blend.
    if (configuration.forceWorldAudioOutput)
        return;
    SoundRouting::SetOutputAudioMixer(*audio, AudioMixerType::FirstPerson);
    audio->priority = 0;
}

void Weapon::FindMuzzleFlashParticles()
{
    model->muzzleFlashes.clear();
    // A missing muzzle still adds an empty entry, so both lists keep the same indices.
    for (const Ref<Transform>& muzzle : configuration.muzzles)
        model->muzzleFlashes.push_back(muzzle ? muzzle->GetGameObject().FindInChildren<Particles>(true)
                                              : Ref<Particles>());
}

void Weapon::UpdateAnimator()
{
    animator->SetFloat("random", Random::Range(0, 100));
    // The sight mode may be kept by another weapon, while the animator driven here is this one's
    // own.
    const Weapon& sights = GetSightOwner();
    if (!sights.configuration.sightModes.empty())
    {
        const float wanted = static_cast<float>(sights.activeSightModeIndex);
        animator->SetInteger("sight mode", sights.activeSightModeIndex);
        // Lerp covers long ways quickly but would only creep up to the goal, and MoveTowards makes
        // it arrive. From 0 to 1 with a delta of 0.02, Lerp gives 0.3 and the step makes it 0.32.
        model->sightMode = MoveTowards(Lerp(model->sightMode, wanted, Time::delta * 15), wanted, Time::delta);
        animator->SetFloat("smooth sight mode", model->sightMode);
    }
    if (!unholstered)
        return;
    animator->SetBool("charging", !chargeAction.TrueDone());
    // The controller is reached through the user, so a weapon that nobody holds is left out.
    // Reloading ends the tuck even during a sprint.
    if (user)
        animator->SetBool("tuck", GetUserController().IsSprinting() && !reloading);
}

void Weapon::OnWeaponAnimatorActivated()
{
    // Refreshed first, since TellAnimatorOfAmmo reads the cached value, and also when no animator
    // is active.
    cachedHasAnyAmmo = HasLoadedAmmo() || HasSpareAmmo();
    if (HasActiveAnimator())
        TellAnimatorOfAmmo();
    if (configuration.scopeAimObject)
        configuration.scopeAimObject->SetActive(false);
}

void Weapon::TellAnimatorOfAmmo()
{
    animator->SetBool("no ammo", !cachedHasAnyAmmo);
    animator->SetFloat("no ammo blend", cachedHasAnyAmmo ? 0 : 1);
    animator->SetInteger("loaded ammo", ammo);
}
