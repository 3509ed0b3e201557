#pragma once

#include "engine/physics/Bullet.h"

/// Ground made of triangles is solid: whoever has got behind one is pushed out to its front. Left to itself,
/// Bullet pushes him further in. It calls this for every new touch.
bool PushOutwards(btManifoldPoint& touch, const btCollisionObjectWrapper* a, int, int,
                  const btCollisionObjectWrapper* b, int, int);
