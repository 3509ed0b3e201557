/*
 * Keeps a weapon's heat between 0 and 1. Gain adds the share of one shot and, at 1, marks the
 * weapon as overheated and stops its fire. Update lets the heat drain after a pause and also
 * drives the animator and the glow.
 */
#include "weapons/parts/WeaponHeat.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "weapons/Weapon.h"

#include <utility>

// Slightly longer than the cooldown between shots: at 0.1 seconds the heat stays for 0.11, so it
// does not drain during steady fire.
WeaponHeat::WeaponHeat(Weapon& weapon) : weapon(weapon), stayAction(weapon.configuration.cooldown * 1.1f) {}

void WeaponHeat::Gain()
{
    const WeaponConfiguration& figures = weapon.configuration;
    weapon.heat = Clamp01(weapon.heat + figures.heatGainPerShot);
    stayAction.Start();
    weapon.isOverheating = weapon.heat == 1;
    if (!weapon.isOverheating)
        return;
    weapon.StopFire();
    if (figures.overheatParticles)
        figures.overheatParticles->Play();
    if (figures.overheatSound)
        figures.overheatSound->Play();
}

void WeaponHeat::Update()
{
    WeaponConfiguration& figures = weapon.configuration;
    // Taken at each call, even while the heat stays, or the whole pause would be drained at once
    // afterwards.
    const auto passed = static_cast<float>(Time::now - std::exchange(updated, Time::now));
    if (stayAction.TrueDone())
        weapon.heat = Clamp01(weapon.heat - figures.heatDrainRate * passed);
    if (weapon.heat == 0)
        weapon.isOverheating = false;
    if (weapon.HasActiveAnimator() && weapon.user)
        weapon.animator->SetBool("overheat", weapon.isOverheating);
    if (!figures.heatMaterial.HasTarget())
        return;
    if (const Ref<Material> material = figures.heatMaterial.Get())
        material->SetColor("_EmissionColor", Lerp(Color{0, 0, 0, 1}, figures.heatColor,
                                                  figures.heatColorGain.Evaluate(weapon.heat)));
}
