/*
 * Switches the colliders of registered clickables by looking up each one's group in the list of
 * live groups. It does so once at registration and again for all of them whenever the list is
 * replaced.
 */
#include "campaign/room/ClickableManager.h"

#include "campaign/room/CommandRoomClickable.h"

#include <algorithm>

void ClickableManager::RegisterClickable(CommandRoomClickable& clickable)
{
    clickables.emplace_back(clickable);
    UpdateClickableState(clickable);
}

void ClickableManager::UpdateClickableState(CommandRoomClickable& clickable) const
{
    if (IsClickableGroupActive(clickable.clickableGroup))
        clickable.ActivateColliders();
    else
        clickable.DeactivateColliders();
}

void ClickableManager::OnClickableGroupsChanged(const std::vector<int>& groups)
{
    // The list has to be replaced before the loop, because UpdateClickableState looks groups up in
    // it.
    currentClickableGroups = groups;
    for (const Ref<CommandRoomClickable>& clickable : clickables)
        UpdateClickableState(*clickable);
}

bool ClickableManager::IsClickableGroupActive(int group) const
{
    return std::ranges::find(currentClickableGroups, group) != currentClickableGroups.end();
}

bool ClickableManager::IsAnyClickableGroupActive(const std::vector<int>& groups) const
{
    return std::ranges::any_of(groups, [&](int group) { return IsClickableGroupActive(group); });
}
