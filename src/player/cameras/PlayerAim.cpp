/*
 * Feeds the player's aim into his head and mouse whenever Update runs: shade on the weapon, lean,
 * sensitivity, and aiming or not. Take sets the zoom for the weapon in hand, or a default.
 */
#include "player/cameras/PlayerAim.h"

#include "engine/render/Camera.h"
#include "game/GameManager.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/FPLightIntensity.h"
#include "soldiers/Actor.h"
#include "ui/options/Options.h"
#include "weapons/Weapon.h"

void PlayerAim::Take(const Ref<Weapon>& weapon) const
{
    constexpr float DEFAULT_ZOOM_FOV = 45;
    player.fpParent->SetAimFov(weapon ? weapon->GetActiveSubWeapon().GetAimFov() : DEFAULT_ZOOM_FOV, true);
}

void PlayerAim::Update() const
{
    constexpr float LEAN_SPEED = 8;
    PlayerFpParent& head = *player.fpParent;
    ShadeWeapon();
    // At 8 a second a lean from 0 to 1 takes an eighth of a second.
    head.lean = MoveTowards(head.lean, player.Lean(), LEAN_SPEED * Time::delta);
    player.mouseSensitivity = player.mover->mouseLook.sensitivity = GetSensitivity();
    if (player.actor->IsAiming())
        head.Aim();
    else
        head.StopAim();
}

/// The closer he looks, the finer he turns.
float PlayerAim::GetSensitivity() const
{
    constexpr float BASE_SENSITIVITY = 4, USUAL_FOV = 60;
    const float usual = BASE_SENSITIVITY * Options::GetScaledMouseSensitivity(OptionSlider::MouseSensitivity);
    if (!player.actor->activeWeapon)
        return usual;
    const Weapon& weapon = player.actor->activeWeapon->GetActiveSubWeapon();
    if (!weapon.ShouldUseFineAim())
        return usual;
    // A sight with a camera of its own counts with twice that camera's angle: 15 degrees give 30,
    // and 30 / 60 halves the sensitivity. Above 60 the clamp keeps it from rising.
    const float fov =
        weapon.renderTextureCamera ? weapon.renderTextureCamera->fieldOfView * 2 : weapon.GetAimFov();
    const float fine = usual * Clamp01(fov / USUAL_FOV);
    if (!weapon.aiming)
        return fine;
    constexpr float usualChoice = 0.25f; // the slider's middle
    // At a scaled 0.25 the sniper slider changes nothing; 0.5 doubles. Without scopeAimObject it
    // has no say.
    const float scope =
        weapon.configuration.scopeAimObject
            ? Options::GetScaledMouseSensitivity(OptionSlider::SniperSensitivity) / usualChoice
            : 1;
    return fine * scope * weapon.configuration.aimSensitivityMultiplier;
}

void PlayerAim::ShadeWeapon() const
{
    if (!player.fpLightIntensity)
        return;
    const Transform& eye = player.fpCamera->GetTransform();
    player.fpLightIntensity->isInShadow =
        !GameManager::IsInSunlight(eye.GetPosition() + eye.GetForward() * 0.5f);
}
