#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Ray.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

#include <optional>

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

    /// Where a ray enters the water from above.
    static std::optional<Vector3> Raycast(const Ray& ray, float reach)
    {
        if (!instance || ray.origin.y < instance->height ||
            ray.origin.y + ray.direction.y * reach > instance->height || ray.direction.y >= 0)
            return {};
        return ray.origin + ray.direction * ((instance->height - ray.origin.y) / ray.direction.y);
    }

    static inline Ref<WaterLevel> instance;

    float height = 0;
};
