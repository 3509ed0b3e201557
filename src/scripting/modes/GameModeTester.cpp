/*
 * Turns the object that carries CsGameMode into the prefab of a battle: Awake adds a
 * ScriptedGameMode to it, creates the managers and hands them the mode with its parameters. Where
 * a GameManager exists already, nothing is touched.
 */
#include "scripting/modes/GameModeTester.h"

#include "battle/GameModeParameters.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "scripting/modes/ScriptedGameMode.h"

void CsGameMode::Describe(Class<CsGameMode>& type)
{
    type.Order(-1001); // the tester looks for it
}

void GameModeTester::Describe(Class<GameModeTester>& type)
{
    type.Order(-1000); // before the script of the mode, which belongs to the copy that will be played
}

void GameModeTester::Awake()
{
    if (GameManager::instance)
        return;
    GameObject& shelf = GameObject::Create("GameModeTester");
    // The shelf is switched off before the mode goes under it, so that the ScriptedGameMode added
    // below doesn't wake on this original.
    shelf.SetActive(false);
    GameObject& mode = World::Find<CsGameMode>()->GetGameObject();
    mode.GetTransform().SetParent(&shelf.GetTransform());
    mode.AddComponent<ScriptedGameMode>();

    Game::CreateManagers();
    GameManager& game = *GameManager::instance;
    *game.gameModeParameters = {.gameModePrefab = mode, .balance = 0.5f, .actorCount = 10};
    game.editorTestGameModePrefab = mode;
    game.hasNonDefaultGameModeParameters = true;
}
