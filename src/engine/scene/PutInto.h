#pragma once

#include "engine/scene/Transform.h"

/// Hangs something below another object, at its very place and turned like it.
inline void PutInto(Transform& parent, Transform& thing)
{
    thing.SetParent(&parent, false);
    thing.SetLocalPosition({});
    thing.SetLocalRotation({});
}
