#pragma once

#include "engine/scene/types/EnumType.h"

#include <array>

template <class T>
class Class;

/// What levels produce, and what teams pay with.
enum class ResourceType
{
    Gold,
    Research
};
void Describe(Enum<ResourceType>& type);
inline constexpr std::array resourceTypes{ResourceType::Gold, ResourceType::Research};

struct ResourceAmount
{
    static void Describe(Class<ResourceAmount>& type);

    ResourceType type = ResourceType::Gold;
    int amount = 0;
};

/// What a level brings its owner in each of his turns.
struct ResourceProduction
{
    static void Describe(Class<ResourceProduction>& type);

    ResourceType type = ResourceType::Gold;
    int amount = 1;
};

/// What one team has, and what it receives each turn; by type, with room for more types.
struct ConquestTeamResources
{
    static constexpr int RESOURCES_MAX_COUNT = 16;
    using Amounts = std::array<int, RESOURCES_MAX_COUNT>;

    void Clear() { *this = {}; }
    int GetAvailable(ResourceType type) const { return availableResources.at(static_cast<int>(type)); }
    int GetGain(ResourceType type) const { return resourceGain.at(static_cast<int>(type)); }

    Amounts resourceGain{}, availableResources{};
};
