#pragma once

#include <cstdint>
#include <string>
#include <vector>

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
    static void Describe(Class<SerializedMutatorInfo>& type);

    void Deserialize() const; // switches it on, if it is there

    std::string sourceDirectory;
    std::uint64_t sourceWorkshopId = 0;
    std::string name;
    std::vector<SerializedConfigurationField> fields;
};
