#pragma once

#include "engine/scene/Behaviour.h"

/// Loads the level that was chosen.
class LoadingScreen : public Behaviour
{
public:
    void Start() override;
};
