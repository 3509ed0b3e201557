/*
 * Passes the share of ammo left to the pod's material, and does so again when the weapon's count
 * has changed.
 */
#include "weapons/RocketPodShaderController.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "weapons/Weapon.h"

void RocketPodShaderController::Describe(Class<RocketPodShaderController>& type)
{
    type.Field("weapon", &RocketPodShaderController::weapon);
}

void RocketPodShaderController::Awake()
{
    material = GetComponent<MeshRenderer>().GetOwnMaterial();
}

void RocketPodShaderController::Update()
{
    if (!weapon || weapon->ammo == lastAmmo)
        return;
    lastAmmo = weapon->ammo;
    UpdateMaterial();
}

void RocketPodShaderController::UpdateMaterial()
{
    // The casts keep the fraction: 3 rockets of 4 give 0.75, where integer division would give 0.
    material->SetFloat("_CutoffUV",
                       static_cast<float>(weapon->ammo) / static_cast<float>(weapon->configuration.ammo));
}
