#include "mods/ModManager.h"

#include "engine/platform/Log.h"
#include "game/GameManager.h"

void ModManager::HandleModException(const std::exception& exception)
{
    Log(LogKind::Exception, exception.what());
}

void ModManager::FinalizeLoadedModContent()
{
    GameManager::instance->OnAllContentLoaded();
}
