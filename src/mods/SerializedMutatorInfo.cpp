#include "mods/SerializedMutatorInfo.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"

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

void SerializedMutatorInfo::Deserialize() const
{
    Log("Could not deserialize Mutator Info with name " + name);
}
