#include "game/Register.h"

#include "engine/scene/Register.h"
#include "game/GameManager.h"
#include "game/LevelTester.h"
#include "game/StrandedUfo.h"

void RegisterGame()
{
    Register<GameManager>(Turn::First); // reads the keys before anybody acts on them
    Register<LevelTester>();
    Register<StrandedUfo>();
}
