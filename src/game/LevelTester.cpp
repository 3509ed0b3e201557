/*
 * Creates the managers on waking if there is no CurrentBattle yet, and otherwise leaves the
 * existing ones alone.
 */
#include "game/LevelTester.h"

#include "battle/CurrentBattle.h"
#include "game/Game.h"

void LevelTester::Awake()
{
    if (!CurrentBattle::instance)
        Game::CreateManagers();
}
