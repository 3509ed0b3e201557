/*
 * Gives the resource types, and the fields of an amount and of a production, the names under which
 * the engine knows them.
 */
#include "campaign/Resources.h"

#include "engine/scene/Class.h"

void Describe(Enum<ResourceType>& type)
{
    type.Value("Gold", ResourceType::Gold).Value("Research", ResourceType::Research);
}

void ResourceAmount::Describe(Class<ResourceAmount>& type)
{
    type.Field("type", &ResourceAmount::type);
    type.Field("amount", &ResourceAmount::amount);
}

void ResourceProduction::Describe(Class<ResourceProduction>& type)
{
    type.Field("type", &ResourceProduction::type);
    type.Field("amount", &ResourceProduction::amount);
}
