#pragma once

#include "engine/math/Vector3.h"

/// Four numbers that travel together: a point on the way to the screen, a plane, what a shader is given.
struct Vector4
{
    float x = 0, y = 0, z = 0, w = 0;

    bool operator==(const Vector4&) const = default;
    Vector3 GetVector() const { return {x, y, z}; }
};
