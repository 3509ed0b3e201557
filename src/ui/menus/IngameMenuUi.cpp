/*
 * Runs the pause menu through one static instance: Show enables the canvas and pauses the game,
 * Hide does the reverse. Awake ends with Hide, so a level starts with the menu closed and the game
 * running. Resume, Restart, Menu and ShowOptions raise onMenuButton before they act.
 */
#include "ui/menus/IngameMenuUi.h"

#include "battle/GameModeParameters.h"
#include "core/PlayerMoments.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "game/GameManager.h"
#include "maps/EditedMap.h"
#include "maps/construction/SceneConstructor.h"
#include "modes/GameModeBase.h"
#include "ui/options/Options.h"

void IngameMenuUi::Describe(Class<IngameMenuUi>& type)
{
    type.Field("backToEditorButton", &IngameMenuUi::backToEditorButton);
    type.Field("surrenderButton", &IngameMenuUi::surrenderButton);
    type.Field("unavailableInCampaign", &IngameMenuUi::unavailableInCampaign);
    type.Method("Resume", &IngameMenuUi::Resume);
    type.Method("Restart", &IngameMenuUi::Restart);
    type.Method("Menu", &IngameMenuUi::Menu);
    type.Method("ShowOptions", &IngameMenuUi::ShowOptions);
    type.Method("BackToEditor", &IngameMenuUi::BackToEditor);
    type.Method("Surrender", &IngameMenuUi::Surrender);
    type.Method("Quit", &IngameMenuUi::Quit);
}

void IngameMenuUi::Awake()
{
    // Hide, at the end of Awake, reaches the canvas through instance, so both must be set before
    // it.
    instance = *this;
    const bool isCampaign = GameManager::IsPlayingCampaign();
    surrenderButton->SetActive(isCampaign);
    if (isCampaign)
        for (const Ref<GameObject>& object : unavailableInCampaign)
            object->SetActive(false);
    canvas = FindComponent<Canvas>();
    backToEditorButton->SetActive(EditedMap::isTestingMap);
    Hide();
}

void IngameMenuUi::Show()
{
    instance->canvas->SetEnabled(true);
    GameManager::PauseGame();
}

void IngameMenuUi::Hide()
{
    instance->canvas->SetEnabled(false);
    // Options opened from this menu would otherwise stay on screen after it, with their changes
    // unsaved.
    if (Options::IsOpen())
        Options::SaveAndClose();
    GameManager::UnpauseGame();
}

bool IngameMenuUi::IsOpen()
{
    // Can be asked before any menu has awoken, unlike Show and Hide, which need the instance.
    return instance && instance->canvas->IsEnabled();
}

void IngameMenuUi::Resume()
{
    playerMoments.onMenuButton.Raise();
    Hide();
}

void IngameMenuUi::Restart()
{
    playerMoments.onMenuButton.Raise();
    GameManager::RestartLevel();
}

void IngameMenuUi::Menu()
{
    playerMoments.onMenuButton.Raise();
    GameManager::ReturnToMenu();
}

void IngameMenuUi::ShowOptions()
{
    playerMoments.onMenuButton.Raise();
    Options::Show();
}

void IngameMenuUi::BackToEditor()
{
    // This way out does not pass through Hide, so it has to end the pause itself.
    GameManager::UnpauseGame();
    try
    {
        SceneConstructor::GotoLoadingScreen(EditedMap::descriptorFilePath, MapEditorMode::Edit,
                                            GameManager::GameParameters().nightMode);
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Exception, error.what());
        // If the editor can't be reached, the player lands in the main menu instead of staying
        // here.
        Menu();
    }
}

void IngameMenuUi::Surrender()
{
    // The mode hears of the surrender before the lobby is requested.
    GameModeBase::instance->OnSurrender();
    GameManager::ReturnToCampaignLobby();
}

void IngameMenuUi::Quit()
{
    playerMoments.onQuitting.Raise();
}
