#include "mods/ModManager.h"

#include "engine/files/Folders.h"
#include "engine/files/Text.h"
#include "engine/platform/Log.h"
#include "game/GameManager.h"
#include "weapons/WeaponEntry.h"

Ref<ModInformation> ModManager::GetWeaponEntrySourceMod(const Ref<WeaponEntry>& entry)
{
    return entry->sourceMod;
}

Ref<GameObject> ModManager::GetVehiclePrefabByName(const std::string& name)
{
    Ref<GameObject> found;
    const auto search = [&](const auto& prefabsByType) {
        for (const std::vector<Ref<GameObject>>& prefabs : prefabsByType)
            for (const Ref<GameObject>& prefab : prefabs)
                if (prefab && ToLower(prefab->name) == ToLower(name))
                    found = prefab;
    };
    search(instance->vehiclePrefabs);
    search(instance->turretPrefabs);
    if (!found)
        Log("Could not find prefab of name " + name);
    return found;
}

void ModManager::FinalizeLoadedModContent()
{
    GameManager::instance->OnAllContentLoaded();
}

std::string ModManager::ModStagingPath()
{
    const std::string& other = instance->modStagingPathOverride;
    return other.empty() ? Folders::GetPersistent() + "/Mods" : other;
}
