/*
 * Keeps the list of soldiers standing on a level, in which the index decides where each one
 * stands. Removing somebody shifts the indices behind him but moves no figure; ReorderSoldiers
 * does that. Lifting and putting down mark soldiers without taking them off the list.
 */
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <ranges>
#include <utility>

bool LevelClickable::AddSoldier(SoldierMiniature& soldier)
{
    if (!HasEmptySoldierSlot())
        return false;
    soldiers.emplace_back(soldier);
    return true;
}

void LevelClickable::RemoveSoldier(const SoldierMiniature& soldier)
{
    std::erase_if(soldiers, [&](const Ref<SoldierMiniature>& each) { return &*each == &soldier; });
}

Transform& LevelClickable::GetSoldierMiniatureRoot(const SoldierMiniature& soldier) const
{
    const auto place =
        std::ranges::find_if(soldiers, [&](const Ref<SoldierMiniature>& each) { return &*each == &soldier; });
    // Somebody not on the list, or a level without places of its own, falls back to the level's
    // own transform.
    if (place == soldiers.end() || soldierRootTransforms.empty())
        return GetTransform();
    // The index wraps around: with 2 places, the third soldier shares the first.
    return *soldierRootTransforms[(place - soldiers.begin()) % soldierRootTransforms.size()];
}

void LevelClickable::ReorderSoldiers()
{
    // The list is emptied first, so that each soldier finds a free slot and gets the next index
    // from 0 on.
    for (const Ref<SoldierMiniature>& soldier : std::exchange(soldiers, {}))
    {
        // Without this, SetLevel would add the soldier and then remove him from the same level
        // again.
        soldier->level = {};
        soldier->TransitionToLevel(*this, false);
    }
}

Ref<SoldierMiniature> LevelClickable::PickUpSoldier()
{
    // From the back: of three untapped soldiers the third goes first, then the second.
    for (const Ref<SoldierMiniature>& soldier : std::views::reverse(soldiers))
        if (!soldier->isPickedUp && !soldier->isTapped)
        {
            soldier->PickUp();
            return soldier;
        }
    return {};
}

Ref<SoldierMiniature> LevelClickable::SetDownSoldier()
{
    // Also from the back, so with the second and third lifted, the third goes down first.
    for (const Ref<SoldierMiniature>& soldier : std::views::reverse(soldiers))
        if (soldier->isPickedUp)
        {
            soldier->SetDown();
            return soldier;
        }
    return {};
}

bool LevelClickable::HasAnyPickedUpSoldiers() const
{
    return std::ranges::any_of(soldiers,
                               [](const Ref<SoldierMiniature>& soldier) { return soldier->isPickedUp; });
}

int LevelClickable::UntappedSoldierCount() const
{
    return static_cast<int>(std::ranges::count_if(
        soldiers, [](const Ref<SoldierMiniature>& soldier) { return !soldier->isTapped; }));
}

std::vector<Ref<SoldierMiniature>> LevelClickable::GetUntappedSoldiers(int count) const
{
    std::vector<Ref<SoldierMiniature>> found;
    // From the front, unlike PickUpSoldier, and without lifting anybody. A count of 0 gives an
    // empty list.
    for (const Ref<SoldierMiniature>& soldier : soldiers)
        if (!soldier->isTapped && static_cast<int>(found.size()) < count)
            found.push_back(soldier);
    return found;
}
