#include "battle/SoundRouting.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <utility>

void Weapon::FindRenderers(bool thirdperson)
{
    const bool isModel = thirdperson && thirdPersonTransform;
    renderers = (isModel ? thirdPersonTransform->GetGameObject() : GetGameObject())
                    .FindAllInChildren<MeshRenderer>(true);
    if (thirdperson)
        return;
    for (const Ref<MeshRenderer>& renderer : renderers)
    {
        renderer->shadows = ShadowMode::Off;
        renderer->Refresh();
    }
    nonScopeRenderers = renderers;
    if (configuration.scopeAimObject)
        for (const Ref<MeshRenderer>& inScope :
             configuration.scopeAimObject->FindAllInChildren<MeshRenderer>(true))
            std::erase(nonScopeRenderers, inScope);
}

void Weapon::WearColors(const Ref<Palette>& palette)
{
    for (const Ref<MeshRenderer>& renderer : GetGameObject().FindAllInChildren<MeshRenderer>(true))
    {
        renderer->palette = palette;
        renderer->Paint();
    }
}

void Weapon::Hide()
{
    isHidden = true;
    for (const Ref<MeshRenderer>& renderer : renderers)
        if (renderer)
            renderer->SetEnabled(false);
}

void Weapon::Show()
{
    isHidden = false;
    for (const Ref<MeshRenderer>& renderer : renderers)
        if (renderer)
            renderer->SetEnabled(true);
}

/// Leaves what others see: the model with the muzzles on it.
void Weapon::CullFpsObjects()
{
    if (const Ref<Animator> own = FindComponent<Animator>())
        DestroyNow(*own);
    for (const Ref<GameObject>& object : cullInThirdPerson)
        if (object)
            DestroyNow(*object);
    if (!configuration.optionalThirdPersonMuzzles.empty())
        configuration.muzzles = configuration.optionalThirdPersonMuzzles;
    FindMuzzleFlashParticles(); // others see another flash than the player
    if (!thirdPersonTransform)
        return;
    thirdPersonTransform->SetParent(&GetTransform());
    for (const Ref<Transform>& muzzle : configuration.muzzles)
        if (muzzle && muzzle != thirdPersonTransform)
            muzzle->SetParent(&*thirdPersonTransform);
    const std::vector<Transform*> children = GetTransform().GetChildren();
    for (Transform* child : children)
        if (child != &*thirdPersonTransform)
            DestroyNow(child->GetGameObject());
}

Ref<GameObject> Weapon::CreateTpImposter(Ref<Transform>& thirdPersonNode)
{
    if (!thirdPersonTransform)
        return {};
    GameObject& copy = Instantiate(GetGameObject());
    Weapon& weapon = copy.GetComponent<Weapon>();
    weapon.CullFpsObjects();
    thirdPersonNode = weapon.thirdPersonTransform;
    DestroyNow(weapon);
    thirdPersonImposter = copy;
    return copy;
}

void Weapon::SetupFirstPerson()
{
    TemplatePreparation::SetupRecursiveLayer(GetTransform(), LAYER_FIRST_PERSON);
    if (!audio)
        return;
    audio->spatialBlend = 0.4f;
    if (configuration.forceWorldAudioOutput)
        return;
    SoundRouting::SetOutputAudioMixer(*audio, AudioMixerType::FirstPerson);
    audio->priority = 0;
}

void Weapon::FindMuzzleFlashParticles()
{
    muzzleFlashes.clear();
    for (const Ref<Transform>& muzzle : configuration.muzzles)
        muzzleFlashes.push_back(muzzle ? muzzle->GetGameObject().FindInChildren<Particles>(true)
                                       : Ref<Particles>());
}

void Weapon::UpdateAnimator()
{
    animator->SetFloat("random", Random::Range(0, 100));
    Weapon& sights = GetSightOwner();
    if (!sights.configuration.sightModes.empty())
    {
        const float wanted = static_cast<float>(sights.activeSightModeIndex);
        animator->SetInteger("sight mode", sights.activeSightModeIndex);
        smoothSightMode = MoveTowards(Lerp(smoothSightMode, wanted, Time::delta * 15), wanted, Time::delta);
        animator->SetFloat("smooth sight mode", smoothSightMode);
    }
    if (!unholstered)
        return;
    animator->SetBool("charging", !chargeAction.TrueDone());
    if (user)
        animator->SetBool("tuck", user->controller->IsSprinting() && !reloading);
}

/// The scope comes before the eye when the weapon has nearly reached it.
void Weapon::UpdateScope()
{
    aimAmount = MoveTowards(aimAmount, aiming ? 1 : 0, AIM_AMOUNT_SPEED * Time::delta);
    ShowScope(aimAmount >= 0.95f);
}

void Weapon::ShowScope(bool isShown)
{
    if (std::exchange(showScopeObject, isShown) == isShown)
        return;
    if (configuration.scopeAimObject)
        configuration.scopeAimObject->SetActive(isShown);
    for (const Ref<MeshRenderer>& renderer : nonScopeRenderers)
        if (renderer)
            renderer->SetEnabled(!isShown);
    if (user && user->controller)
        user->controller->OnScope(isShown);
}

void Weapon::OnWeaponAnimatorActivated()
{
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
