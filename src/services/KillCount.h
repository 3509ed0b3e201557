#pragma once

#include "engine/scene/Component.h"

/// Counts the enemies whom the player beats, for his tasks.
class KillCount : public Component
{
public:
    void Awake() override;
};
