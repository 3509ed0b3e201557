#pragma once

#include "campaign/Resources.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Sprite;

/// Something to be learnt. Whoever has bought it owns its `techId`, for which others ask.
struct TechTreeEntry
{
    static void Describe(Class<TechTreeEntry>& type);

    ConquestTeamResources::Amounts GetResourceTransactionAmount(ResourceType priceResource) const;

    Vector2 position;         // on the tree's screen, downwards
    std::vector<int> parents; // their places in the tree: all must be owned first
    bool alwaysAvailable = false;
    std::string name, description;
    Ref<Sprite> icon;
    int price = 10;
    std::vector<ResourceAmount> additionalCosts; // one of the price's own kind replaces the price
    std::string techId;                          // empty: everybody owns it
};

/// Technologies that build on each other.
class TechTree : public Component
{
public:
    static constexpr float WINDOW_PADDING = 300; // units

    static void Describe(Class<TechTree>& type);

    bool IsAvailableForUnlock(int team, int entry) const;
    int FindRandomAvailableEntry(int team) const; // -1: there is none
    Vector2 GetViewportSize() const;

    ResourceType defaultPriceResource = ResourceType::Research;
    std::vector<TechTreeEntry> entries;
};
