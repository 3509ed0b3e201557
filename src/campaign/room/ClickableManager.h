/*
 * Keeps the registered clickables together with the list of live groups, so that one which
 * registers late gets the state that the others already have.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class CommandRoomClickable;

/// Knows which groups of clickables are live from where the player stands.
class ClickableManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void RegisterClickable(CommandRoomClickable& clickable);
    void OnClickableGroupsChanged(const std::vector<int>& groups);
    bool IsClickableGroupActive(int group) const;
    bool IsAnyClickableGroupActive(const std::vector<int>& groups) const;

    static inline Ref<ClickableManager> instance;

private:
    void UpdateClickableState(CommandRoomClickable& clickable) const;

    std::vector<Ref<CommandRoomClickable>> clickables;
    // Until a viewpoint reports its groups, group 0 is live.
    std::vector<int> currentClickableGroups{0};
};
