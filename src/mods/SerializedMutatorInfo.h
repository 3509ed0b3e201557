#pragma once

#include "engine/scene/Ref.h"

#include <cstdint>
#include <string>
#include <vector>

class MutatorEntry;
template <class T>
class Class;

struct SerializedConfigurationField
{
    static void Describe(Class<SerializedConfigurationField>& type);

    std::string id, serializedValue;
};

/// A mutator with its settings, as saved configurations keep it.
struct SerializedMutatorInfo
{
    SerializedMutatorInfo() = default;
    explicit SerializedMutatorInfo(MutatorEntry& mutator);
    static void Describe(Class<SerializedMutatorInfo>& type);

    Ref<MutatorEntry> GetMatchingMutator() const; // none if it isn't loaded
    void Deserialize() const;                     // switches it on, if it is there

    std::string sourceDirectory;
    std::uint64_t sourceWorkshopId = 0;
    std::string name;
    std::vector<SerializedConfigurationField> fields;
};
