#pragma once

#include "engine/physics/Physics.h"

/// A hit as scripts know it, RaycastHit.
struct HitRecord : RaycastHit
{
    Vector3 barycentricCoordinate = {};
};
