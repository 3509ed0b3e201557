/*
 * Turns a mutator and its settings into plain values that can be saved, and later puts them back.
 * The constructor copies the name, the mod it came from and the field values; Deserialize looks up
 * the loaded entry through GetMatchingMutator and writes into that shared entry, not into a copy.
 */
#include "mods/SerializedMutatorInfo.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"

#include <algorithm>

void SerializedConfigurationField::Describe(Class<SerializedConfigurationField>& type)
{
    type.Field("id", &SerializedConfigurationField::id);
    type.Field("serializedValue", &SerializedConfigurationField::serializedValue);
}

void SerializedMutatorInfo::Describe(Class<SerializedMutatorInfo>& type)
{
    type.Field("sourceDirectory", &SerializedMutatorInfo::sourceDirectory);
    type.Field("sourceWorkshopId", &SerializedMutatorInfo::sourceWorkshopId);
    type.Field("name", &SerializedMutatorInfo::name);
    type.Field("fields", &SerializedMutatorInfo::fields);
}

SerializedMutatorInfo::SerializedMutatorInfo(MutatorEntry& mutator) : name(mutator.name)
{
    // Without a mod both source members keep their blank defaults, which GetMatchingMutator takes
    // to mean the game's own.
    if (const Ref<ModInformation>& mod = mutator.sourceMod)
    {
        sourceDirectory = mod->directoryName;
        sourceWorkshopId = mod->workshopItemId;
    }
    // Labels are left out, so this list can be shorter than the mutator's own. Values must be
    // matched by id, not by position.
    for (const MutatorConfigurationSortableField* const field : mutator.configuration.GetAllFields())
        if (!dynamic_cast<const MutatorConfigurationLabel*>(field))
            fields.push_back({field->id, field->SerializeValue()});
}

/// Mods may have mutators of the same name. Those of the game have no mod.
Ref<MutatorEntry> SerializedMutatorInfo::GetMatchingMutator() const
{
    const auto& all = ModManager::instance->loadedMutators;
    const auto found = std::ranges::find_if(all, [this](const Ref<MutatorEntry>& mutator) {
        const Ref<ModInformation>& mod = mutator->sourceMod;
        return mutator->name == name && (mod ? mod->IsCalled(sourceDirectory, sourceWorkshopId)
                                             : sourceDirectory.empty() && sourceWorkshopId == 0);
    });
    return found == all.end() ? Ref<MutatorEntry>() : *found;
}

void SerializedMutatorInfo::Deserialize() const
{
    const Ref<MutatorEntry> mutator = GetMatchingMutator();
    if (!mutator)
        return Log("Could not deserialize Mutator Info with name " + name);
    mutator->isEnabled = true;
    const auto all = mutator->configuration.GetAllFields();
    // Ids that the mutator no longer has are skipped, and fields without a saved value keep their
    // present one. If ids repeat in the mutator, the first field gets the value.
    for (const SerializedConfigurationField& saved : fields)
        if (const auto field = std::ranges::find(all, saved.id, [](const auto* each) { return each->id; });
            field != all.end())
            (*field)->DeserializeValue(saved.serializedValue);
}
