/*
 * Works on the mutators that are switched on, whether they come from the game or from mods.
 * Spawning and saving both start from GetAllEnabledMutators, which filters loadedMutators by
 * isEnabled and keeps their order.
 */
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"

#include <algorithm>

std::vector<Ref<MutatorEntry>> ModManager::GetAllEnabledMutators()
{
    std::vector<Ref<MutatorEntry>> enabled;
    std::ranges::copy_if(instance->loadedMutators, std::back_inserter(enabled),
                         [](const Ref<MutatorEntry>& mutator) { return mutator->isEnabled; });
    return enabled;
}

void ModManager::SpawnAllEnabledMutatorPrefabs()
try
{
    // An exception leaves the loop: copies made before it stay, and the mutators after it are not
    // spawned. It is logged and goes no further.
    for (const Ref<MutatorEntry>& mutator : GetAllEnabledMutators())
        Instantiate(*mutator->mutatorPrefab);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}

void ModManager::DisableAllMutators()
{
    for (const Ref<MutatorEntry>& mutator : instance->loadedMutators)
        mutator->isEnabled = false;
}

std::vector<SerializedMutatorInfo> ModManager::SerializeEnabledMutators()
{
    std::vector<SerializedMutatorInfo> infos;
    for (const Ref<MutatorEntry>& mutator : GetAllEnabledMutators())
        infos.emplace_back(*mutator);
    return infos;
}
