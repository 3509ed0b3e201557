/*
 * Puts the player's goggles on and off. ToggleEnable and ToggleDisable let the base class switch
 * first, then call Wear, which sets isEnabled, the glow, the sound and the vignette. LateUpdate
 * fades the black overlay by the progress of toggleAction.
 */
#include "weapons/NightVision.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "soldiers/Actor.h"

void NightVision::Describe(Class<NightVision>& type)
{
    type.Field("blackOverlay", &NightVision::blackOverlay);
    type.Field("vignette", &NightVision::vignette);
    type.Field("enableClip", &NightVision::enableClip);
    type.Field("disableClip", &NightVision::disableClip);
}

void NightVision::Awake()
{
    ToggleableItem::Awake();
    canvas = GetGameObject().FindInChildren<Canvas>(true);
}

void NightVision::Equip(Actor& soldier)
{
    ToggleableItem::Equip(soldier);
    canvas->SetEnabled(!soldier.aiControlled);
}

void NightVision::Toggle(bool ignoreCooldown)
{
    // While spectating or paused, the cooldown does not hold back a switch.
    ToggleableItem::Toggle(ignoreCooldown || CurrentBattle::IsSpectating() || CurrentBattle::IsPaused());
}

void NightVision::ToggleEnable()
{
    ToggleableItem::ToggleEnable();
    Wear(true);
}

void NightVision::ToggleDisable()
{
    ToggleableItem::ToggleDisable();
    Wear(false);
}

/// What a bot wears changes nothing for the player.
void NightVision::Wear(bool value)
{
    // A missing user passes this test, so goggles that nobody carries still change the glow; the
    // sound and the vignette need a wearer.
    if (user && user->aiControlled)
        return;
    isEnabled = value;
    if (value)
        ActorManager::EnableNightVisionGlow();
    else
        ActorManager::DisableNightVisionGlow();
    if (!user)
        return;
    GetComponent<AudioSource>().PlayOneShot(value ? enableClip : disableClip);
    vignette->SetEnabled(value);
}

void NightVision::ForceDisable()
{
    // Calls the base version directly, which bypasses Wear and with it the sound and the exception
    // for bots.
    ToggleableItem::ToggleDisable();
    isEnabled = false;
    vignette->SetEnabled(false);
    ActorManager::DisableNightVisionGlow();
}

/// For the first half of a switch everything is black.
void NightVision::LateUpdate()
{
    if (const Ref<Camera> eye = isToggledOn && !user ? CurrentBattle::GetMainCamera() : Ref<Camera>())
        activatedObject->GetTransform().SetPosition(eye->GetTransform().GetPosition()); // nobody carries it
    if (!user || user->aiControlled)
        return;
    // Hidden during a pause, even halfway through a switch.
    blackOverlay->SetEnabled(!toggleAction.TrueDone() && !CurrentBattle::IsPaused());
    // At a ratio of 0.25 the sum gives 1.5, clamped to 1; at 0.75 it gives 0.5, and at 1 the view
    // is clear.
    blackOverlay->color = {0, 0, 0, Clamp01((1 - toggleAction.Ratio()) * 2)};
}
