#pragma once

#include "engine/scene/Component.h"

/// Knows at which moments of the game something may be advertised, and how often.
class AdPoints : public Component
{
public:
    void Awake() override;
};
