#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

/// The surface of the level's water: as high as its object.
class WaterLevel : public Component
{
public:
    void Awake() override
    {
        instance = *this;
        height = GetTransform().GetPosition().y;
    }

    static bool IsInWater(const Vector3& position)
    {
        float depth;
        return IsInWater(position, depth);
    }
    static bool IsInWater(const Vector3& position, float& depth) // metres below the surface
    {
        depth = instance ? instance->height - position.y : -infinity;
        return depth >= 0;
    }

    static inline Ref<WaterLevel> instance;

    float height = 0;
};
