#include "mods/ModManager.h"

#include "core/GameManager.h"
#include "engine/platform/Log.h"

void ModManager::HandleModException(const std::exception& exception)
{
    Log(LogKind::Exception, exception.what());
}

void ModManager::FinalizeLoadedModContent()
{
    GameManager::instance->OnAllContentLoaded();
}
