#pragma once

#include "engine/scene/Behaviour.h"

/// Shows the level before anybody has entered it.
class SceneryCamera : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    static inline Ref<SceneryCamera> instance;
};
