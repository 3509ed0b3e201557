#pragma once

#include "engine/math/Rect.h"

#include <vector>

/// Has places that keys lead to, though none of them is a widget: islands on a table, ground on a map.
class KeyPlaces
{
public:
    virtual std::vector<Rect> GetKeyPlaces() const = 0; // those that can be touched now, in pixels

protected:
    ~KeyPlaces() = default;
};
