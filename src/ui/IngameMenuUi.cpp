/*
 * Toggles one canvas and pauses or unpauses the game in the same call, so an open menu goes with a
 * paused game.
 */
#include "ui/IngameMenuUi.h"

#include "core/GameManager.h"
#include "engine/Engine.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"

void IngameMenuUi::Describe(Class<IngameMenuUi>& type)
{
    type.Method("Resume", &IngameMenuUi::Resume);
    type.Method("Restart", &IngameMenuUi::Restart);
    type.Method("Quit", &IngameMenuUi::Quit);
}

void IngameMenuUi::Awake()
{
    instance = *this;
    canvas = GetComponent<Canvas>();
    // Starts closed. Hide reaches the canvas through instance, so both assignments must come
    // first.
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
    GameManager::UnpauseGame();
}

bool IngameMenuUi::IsOpen()
{
    // Without an instance the menu counts as closed.
    return instance && instance->canvas->IsEnabled();
}

void IngameMenuUi::Resume()
{
    Hide();
}

void IngameMenuUi::Restart()
{
    GameManager::RestartLevel();
}

void IngameMenuUi::Quit()
{
    Engine::Quit();
}
