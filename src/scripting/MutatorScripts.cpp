/*
 * Marks the scripts in a mutator's prefab as its own, then follows their targets to further
 * objects and does the same there. A script enters the queue only once, so targets that lead in a
 * circle still come to an end.
 */
#include "engine/scene/GameObject.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "scripting/ScriptedBehaviour.h"

#include <set>

/// Whatever its scripts can reach through their targets belongs to the same mutator.
void ModManager::SetupMutatorPrefabs(MutatorEntry& mutator)
{
    std::set<ScriptedBehaviour*> visited;
    std::vector<ScriptedBehaviour*> queue;
    const auto visit = [&](const GameObject& object) {
        for (const Ref<ScriptedBehaviour>& script : object.FindAllInChildren<ScriptedBehaviour>(true))
            if (visited.insert(&*script).second)
                queue.push_back(&*script);
    };
    if (mutator.mutatorPrefab)
        visit(*mutator.mutatorPrefab);
    while (!queue.empty())
    {
        ScriptedBehaviour& script = *queue.back();
        queue.pop_back();
        script.sourceMutator = mutator;
        // Targets that aren't a GameObject fail the cast and are passed over.
        for (const NamedTarget& target : script.targets)
            if (const auto* const object = dynamic_cast<GameObject*>(target.value.Find()))
                visit(*object);
    }
}
