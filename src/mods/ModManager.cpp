#include "mods/ModManager.h"

#include "game/GameManager.h"
#include "weapons/WeaponEntry.h"

Ref<ModInformation> ModManager::GetWeaponEntrySourceMod(const Ref<WeaponEntry>& entry)
{
    return entry->sourceMod;
}

void ModManager::FinalizeLoadedModContent()
{
    GameManager::instance->OnAllContentLoaded();
}
