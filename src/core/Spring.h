#pragma once

#include "engine/math/Vector3.h"

/// A damped spring on three axes that pulls towards zero, within bounds.
class Spring
{
public:
    Spring(float spring, float drag, const Vector3& min, const Vector3& max, int iterations)
        : spring(spring), drag(drag), min(min), max(max), iterations(iterations)
    {
    }

    void AddVelocity(const Vector3& impulse) { velocity += impulse; }
    void Update(); // by one frame

    float spring, drag;
    Vector3 position, velocity;
    Vector3 min, max;
    int iterations; // in a frame
};
