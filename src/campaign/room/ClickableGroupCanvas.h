#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;

/// Shows the canvas beside it only where the player can use it.
class ClickableGroupCanvas : public Behaviour
{
public:
    static void Describe(Class<ClickableGroupCanvas>& type);

    void Awake() override;
    void Update() override;

    std::vector<int> activeClickableGroups;
    bool invertActiveGroups = false, autoHideOnStartBattleUIOpen = true;

private:
    Ref<Canvas> canvas;
};
