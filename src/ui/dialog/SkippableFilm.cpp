/*
 * Ends a film early by having the GameManager return to the menu.
 */
#include "ui/dialog/SkippableFilm.h"

#include "game/GameManager.h"

void SkippableFilm::Escape()
{
    GameManager::ReturnToMenu();
}
