#pragma once

#include "engine/math/Vector2.h"

#include <vector>

class RectTransform;

/// A mask that doesn't lie upright. Whatever it covers is cut along its sides, which upright masks leave to
/// the graphics card.
class TurnedMask
{
public:
    static bool IsTurned(const RectTransform& rect);

    TurnedMask(const RectTransform& rect, const TurnedMask* outer);

    bool Contains(const Vector2& pixel) const;

    struct Corner
    {
        Vector2 pixel, art;
    };
    void Cut(std::vector<Corner>& polygon) const; // leaves what lies inside

private:
    float GetDistance(int side, const Vector2& pixel) const; // inwards

    Vector2 corners[4]; // clockwise
    const TurnedMask* outer;
};
