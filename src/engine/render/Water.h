#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

/// Water at the height of its object: the sea, without end, or the surface of a pond.
class Water : public Component
{
public:
    static void Describe(Class<Water>& type);
    static float GetSeaLevel(); // where shores are wet and the haze is thickest; 0 without a sea

    bool isPond = false; // a square of a metre that its object places, turns and stretches
    Vector3 shallow{0.1f, 0.42f, 0.4f}, deep{0.02f, 0.12f, 0.17f}; // linear light
};
