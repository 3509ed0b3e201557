#pragma once

#include "engine/scene/Component.h"

/// Lets a level be opened by itself, without the menus before it.
class LevelTester : public Component
{
public:
    void Awake() override;
};
