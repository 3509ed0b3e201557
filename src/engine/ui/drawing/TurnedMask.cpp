/*
 * Tests points and cuts polygons against a rotated rectangle. Both rest on GetDistance, whose sign
 * tells on which side of an edge a point lies, and both go on to the outer mask, so nested masks
 * leave only what all of them share.
 */
#include "engine/ui/drawing/TurnedMask.h"

#include "engine/ui/RectTransform.h"

#include <cmath>
#include <utility>

bool TurnedMask::IsTurned(const RectTransform& rect)
{
    const auto& world = rect.GetWorld();
    // Both parts must differ from zero: after a quarter turn x.x vanishes, and the sides are
    // upright again.
    return std::abs(world.x.y) > 1e-4f && std::abs(world.x.x) > 1e-4f;
}

// The corners are copied now and don't follow later movement; outer is only pointed to and must
// outlive this mask.
TurnedMask::TurnedMask(const RectTransform& rect, const TurnedMask* outer) : outer(outer)
{
    Vector3 world[4];
    rect.GetWorldCorners(world);
    for (int i = 0; i < 4; ++i)
        corners[i] = {world[i].x, world[i].y};
}

float TurnedMask::GetDistance(int side, const Vector2& pixel) const
{
    const Vector2 along = corners[(side + 1) % 4] - corners[side], there = pixel - corners[side];
    // A cross product, so it grows with the side's length. For a side from (0, 0) up to (0, 10),
    // the point (3, 5) gives 30: inside, to the right.
    return along.y * there.x - along.x * there.y;
}

bool TurnedMask::Contains(const Vector2& pixel) const
{
    for (int side = 0; side < 4; ++side)
        if (GetDistance(side, pixel) < 0)
            return false;
    return !outer || outer->Contains(pixel);
}

void TurnedMask::Cut(std::vector<Corner>& polygon) const
{
    // Each side cuts what the one before it left.
    for (int side = 0; side < 4; ++side)
    {
        const std::vector<Corner> whole = std::exchange(polygon, {});
        for (std::size_t i = 0; i < whole.size(); ++i)
        {
            const Corner &from = whole[i], &to = whole[(i + 1) % whole.size()];
            const float a = GetDistance(side, from.pixel), b = GetDistance(side, to.pixel);
            if (a >= 0)
                polygon.push_back(from);
            if ((a < 0) == (b < 0))
                continue;
            // The signs differ here, so the divisor is never zero. With a = 3 and b = -1 the cut
            // lies at 0.75 of the way, for pixel and art alike.
            const float share = a / (a - b);
            polygon.push_back(
                {from.pixel + (to.pixel - from.pixel) * share, from.art + (to.art - from.art) * share});
        }
    }
    if (outer)
        outer->Cut(polygon);
}
