/*
 * A half-line, whose GetPoint measures true distances only with a unit direction.
 */
#pragma once

#include "engine/math/Vector3.h"

struct Ray
{
    Vector3 origin, direction; // of length 1

    Vector3 GetPoint(float distance) const { return origin + direction * distance; }
};
