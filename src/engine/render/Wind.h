#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

/// Blows along its object's forward axis. Leaves, grass and whatever asks lean with it.
class Wind : public Component
{
public:
    static void Describe(Class<Wind>& type);

    static Vector3 Get(); // along the ground, as long as it is strong; scenes without any have a light breeze

    float strength = 1; // 1: a breeze, 3: a storm
};
