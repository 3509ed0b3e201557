#include "battle/ActorManager.h"
#include "core/PlayerMoments.h"
#include "engine/audio/AudioMixer.h"
#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "player/TamberInput.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/PhotoMode.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "weapons/NightVision.h"

void FpsActorController::ReadScreenKeys()
{
    if (Input::GetKeyDown(KeyCode::Escape) && !photoMode->HasJustBegun())
        PressEscape();
    if (actor->dead && killerView->IsOver() && Input::GetKey(KeyCode::LeftShift) &&
        Input::GetKey(KeyCode::A) && !GameManager::IsSpectating())
        attractMode = true;
    if (TamberInput::GetButtonDown(KeyBinds::OpenLoadout) || InputOpenLoadout::IsPressed())
    {
        if (LoadoutUi::IsOpen())
            CloseLoadout();
        else if (!IngameMenuUi::IsOpen() && !GameManager::IsSpectating())
        {
            OpenLoadout();
            playerMoments.onLoadoutOpened.Raise();
        }
    }
    if (Input::GetKeyDown(KeyCode::F10))
        ActorManager::instance->debug = !ActorManager::instance->debug;
    if (Input::GetKeyDown(KeyCode::F8) && !IngameMenuUi::IsOpen())
        photoMode->Toggle();
    if (InputSlowmotion::IsPressed() && !GameManager::IsPlayingCampaign() && !IngameMenuUi::IsOpen() &&
        !inPhotoMode)
        ToggleSlowMotion();
}

void FpsActorController::PressEscape()
{
    if (GameManager::IsPlayingCampaign() && GameManager::gameOver)
        return;
    if (IngameMenuUi::IsOpen())
        return IngameMenuUi::Hide();
    photoMode->End();
    IngameMenuUi::Show();
}

/// What a living soldier has for his eyes and his squad; and the dead may ask to come back.
void FpsActorController::ReadGear()
{
    const bool wantsLife = TamberInput::GetButtonDown(KeyBinds::Fire) || InputFire::IsPressed;
    if (wantsLife && !IsCursorFree() && actor->dead && readyToRespawnCooldownAction.TrueDone() &&
        GameModeBase::instance->allowDefaultRespawn)
        hasAcceptedLoadoutAfterDeath = true;
    if (IngameMenuUi::IsOpen() || actor->dead)
        return;
    if (TamberInput::GetButtonDown(KeyBinds::Goggles))
    {
        if (goggles)
            goggles->Toggle(false);
        else if (GameManager::instance->defaultNightVisionGoggles)
            GameManager::ToggleNightVision();
    }
    if (TamberInput::GetButtonDown(KeyBinds::SquadLeaderKit))
    {
        if (StrategyUi::IsOpen())
            StrategyUi::Hide();
        else if (!LoadoutUi::IsOpen())
            StrategyUi::Show();
    }
}

void FpsActorController::ToggleSlowMotion()
{
    constexpr float slow = 0.2f;
    Time::scale = Time::scale < 1 ? 1 : slow;
    Time::step = Time::scale / 60;
    Log(Time::scale == 1 ? "正常" : "子弹时间");
    if (mixer)
        mixer->SetFloat("pitch", Time::scale);
}
