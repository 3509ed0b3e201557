#pragma once

#include "engine/scene/Behaviour.h"

/// Looks down on the whole level for the small map. Its camera is in its object or below it.
class MinimapCamera : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void Render() {}

    static inline Ref<MinimapCamera> instance;
};
