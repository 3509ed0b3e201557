#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Quaternion.h"

/// A ball, a capsule or a box. All three are boxes with rounded edges: a ball has nothing but the rounding.
struct Probe
{
    Vector3 center;
    Quaternion rotation;
    Vector3 core;     // half the size of what lies inside the rounding
    float radius = 0; // of the rounding

    static Probe Sphere(const Vector3& center, float radius) { return {center, {}, {}, radius}; }
    static Probe Capsule(const Vector3& from, const Vector3& to, float radius); // the middles of its ends
    static Probe Box(const Vector3& center, const Vector3& halfSize, const Quaternion& rotation = {})
    {
        return {center, rotation, halfSize, 0};
    }

    Bounds GetBounds() const;
};
