#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerHandlers.h"

#include <cmath>

/// Where a finger has pulled a stick.
struct StickPull
{
    StickPull(const Image& stick, const PointerEvent& event)
        : middle(stick.GetTransform().GetPosition()),
          way(Vector3{event.position.x, event.position.y, middle.z} - middle),
          angle(std::atan2(way.y, way.x) * degreesPerRadian)
    {
        if (angle < 0)
            angle += 360;
    }

    Vector3 middle, way; // pixels
    float angle;         // degrees from the right, 0 to 360
};
