#pragma once

#include "engine/scene/GameObject.h"
#include "engine/scene/Transform.h"

/// What an object is a part of. Scripts take things apart: then this throws.
inline Transform& ParentOf(const Component& part)
{
    return *Ref<Transform>(part.GetTransform().GetParent());
}
