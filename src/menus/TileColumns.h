#pragma once

#include "engine/scene/Ref.h"

class Component;
class RectTransform;

/// Puts tiles below each other, then beside each other, into a field that grows with them.
class TileColumns
{
public:
    static constexpr float SPACING_X = 360, MIN_SPACING_Y = 220; // units

    void Clear(const Component& page); // whose canvas says how many rows there is room for
    void Place(Component& tile, RectTransform& field);

private:
    int column = 0, row = 0, rows = 3;
};
