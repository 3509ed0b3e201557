#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/Screen.h"

#include <cmath>

/// Where a finger has pulled a stick.
struct StickPull
{
    StickPull(const Image& stick, float radius, const PointerEvent& event)
        : middle(stick.GetTransform().GetPosition()),
          way(Vector3{event.position.x, event.position.y, middle.z} - middle),
          reach(radius * Screen::size.x / 1136), angle(std::atan2(way.y, way.x) * degreesPerRadian)
    {
        if (angle < 0)
            angle += 360;
    }

    Vector3 middle, way; // pixels
    float reach;         // pixels; the radius is meant for a screen 1136 wide
    float angle;         // degrees from the right, 0 to 360
};
