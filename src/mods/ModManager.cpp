#include "mods/ModManager.h"

#include "game/GameManager.h"

void ModManager::FinalizeLoadedModContent()
{
    GameManager::instance->OnAllContentLoaded();
}
