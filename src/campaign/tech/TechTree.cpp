/*
 * Describes a tree of technologies and tells which of them a team may unlock next. Entries name
 * their parents by index in the list, so inserting or moving one means adjusting those numbers.
 * Ownership is always asked of TechManager and not stored here, and the price plays no part in
 * availability.
 */
#include "campaign/tech/TechTree.h"

#include "campaign/tech/TechManager.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/ui/drawing/Sprite.h"

#include <algorithm>

void TechTreeEntry::Describe(Class<TechTreeEntry>& type)
{
    type.Field("position", &TechTreeEntry::position);
    type.Field("parents", &TechTreeEntry::parents);
    type.Field("alwaysAvailable", &TechTreeEntry::alwaysAvailable);
    type.Field("name", &TechTreeEntry::name);
    type.Field("description", &TechTreeEntry::description);
    type.Field("icon", &TechTreeEntry::icon);
    type.Field("price", &TechTreeEntry::price);
    type.Field("additionalCosts", &TechTreeEntry::additionalCosts);
    type.Field("techId", &TechTreeEntry::techId);
}

ConquestTeamResources::Amounts TechTreeEntry::GetResourceTransactionAmount(ResourceType priceResource) const
{
    // Starts at zero, so resources that the entry doesn't name cost nothing.
    ConquestTeamResources::Amounts amounts{};
    amounts.at(static_cast<int>(priceResource)) = price;
    for (const ResourceAmount& cost : additionalCosts)
        amounts.at(static_cast<int>(cost.type)) = cost.amount;
    return amounts;
}

void TechTree::Describe(Class<TechTree>& type)
{
    type.Field("defaultPriceResource", &TechTree::defaultPriceResource);
    type.Field("entries", &TechTree::entries);
}

/// What builds on something that isn't in the tree never is.
bool TechTree::IsAvailableForUnlock(int team, int entry) const
{
    const TechTreeEntry& wanted = entries.at(entry);
    // An entry with an empty techId counts as owned and is therefore never on offer.
    if (TechManager::IsTechIdUnlocked(team, wanted.techId))
        return false;
    // An entry without parents is available at once, as all_of holds for an empty list. The bounds
    // are checked before the index is used.
    return wanted.alwaysAvailable || std::ranges::all_of(wanted.parents, [&](int parent) {
               return parent >= 0 && parent < std::ssize(entries) &&
                      TechManager::IsTechIdUnlocked(team, entries[parent].techId);
           });
}

int TechTree::FindRandomAvailableEntry(int team) const
{
    std::vector<int> available;
    for (int entry = 0; entry < static_cast<int>(entries.size()); ++entry)
        if (IsAvailableForUnlock(team, entry))
            available.push_back(entry);
    // Callers must check for -1 before they use the result as an index.
    return available.empty() ? -1 : Random::Pick(available);
}

Vector2 TechTree::GetViewportSize() const
{
    if (entries.empty())
        return {100, 100};
    Vector2 farthest;
    // The greatest x and y are taken separately: entries at (200, 50) and (80, 300) give (200,
    // 300), before the padding is added to both.
    for (const TechTreeEntry& entry : entries)
        farthest = {std::max(farthest.x, entry.position.x), std::max(farthest.y, entry.position.y)};
    return farthest + Vector2{WINDOW_PADDING, WINDOW_PADDING};
}
