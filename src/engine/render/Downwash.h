#pragma once

#include "engine/math/Vector4.h"
#include "engine/scene/Component.h"

/// A rotor blows down, and away along the ground: grass around it lies flat.
class Downwash : public Component
{
public:
    static void Describe(Class<Downwash>& type);

    static Vector4 Find(const Vector3& eye); // the nearest; w: how strong it is, 0 if there is none

    float strength = 1; // 1: that of a helicopter, 0: the rotor stands
};
