/*
 * Offers the plane geometry and the noise that levels are shaped with. Curves are plain lists of
 * points: MakeCurve samples a smooth one, and the distance and inside tests treat any list as
 * straight pieces. Nothing here keeps state, so equal input gives equal results.
 */
#include "Curves.h"

#include "Plane.h"

#include <algorithm>
#include <cstdint>

// A Catmull-Rom spline, which passes through the given points. There has to be at least one, since
// the last is read without a test.
Curve MakeCurve(const Curve& points)
{
    Curve curve;
    const int last = static_cast<int>(points.size()) - 1;
    for (int i = 0; i < last; ++i)
    {
        // Beyond either end the end point itself stands in for the missing neighbour.
        const Vector2 a = points[std::max(i - 1, 0)], b = points[i], c = points[i + 1],
                      d = points[std::min(i + 2, last)];
        // A piece of 50 m gets 25 samples, a very short one still gets one. Its far end is left to
        // the next piece, and the last point is added after the loop.
        const int steps = std::max(1, static_cast<int>(Distance(b, c) / 2));
        for (int step = 0; step < steps; ++step)
        {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            curve.push_back(0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) +
                                    (3 * b - a - 3 * c + d) * (t * t * t)));
        }
    }
    curve.push_back(points.back());
    return curve;
}

// A closed line also counts the piece from its last point back to the first. Without any piece the
// result is infinity.
float GetDistance(const Vector2& place, const Curve& line, bool isClosed)
{
    float nearest = infinity;
    for (std::size_t i = 0; i + (isClosed ? 0 : 1) < line.size(); ++i)
    {
        const Vector2 &from = line[i], &to = line[(i + 1) % line.size()];
        nearest = std::min(nearest, Distance(place, Lerp(from, to, GetShare(place, from, to))));
    }
    return nearest;
}

bool IsInside(const Vector2& place, const Curve& shape)
{
    bool isInside = false;
    for (std::size_t i = 0; i < shape.size(); ++i)
    {
        const Vector2 &a = shape[i], &b = shape[(i + 1) % shape.size()];
        // Each crossing of a ray to the right flips the answer. Comparing with > on both ends
        // counts a shared corner once and skips level edges, which would divide by zero.
        if ((a.y > place.y) != (b.y > place.y) && place.x < (b.x - a.x) * (place.y - a.y) / (b.y - a.y) + a.x)
            isInside = !isInside;
    }
    return isInside;
}

float GetOutside(const Vector2& place, const Vector2& at, const Vector2& size, float turn)
{
    // Turned back into the rectangle's own axes. For a size of 10 by 4, a local place of 8, 6 is 3
    // and 4 m outside, so 5 m away.
    const Vector2 local = Beside({}, -turn, place - at);
    return Length(
        {std::max(std::abs(local.x) - size.x / 2, 0.0f), std::max(std::abs(local.y) - size.y / 2, 0.0f)});
}

namespace
{
float GetHash(int x, int y)
{
    // Unsigned numbers, because their overflow wraps by rule, also for negative places.
    std::uint32_t hash =
        static_cast<std::uint32_t>(x) * 374761393u + static_cast<std::uint32_t>(y) * 668265263u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    return static_cast<float>((hash ^ hash >> 16) & 0xffffff) / 16777216.0f;
}
} // namespace

float GetGrain(float x, float y)
{
    // Rounds down and not towards zero, or the cells on both sides of 0 would merge.
    const int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
    const float u = SmoothStep(0, 1, x - std::floor(x)), v = SmoothStep(0, 1, y - std::floor(y));
    return std::lerp(std::lerp(GetHash(column, row), GetHash(column + 1, row), u),
                     std::lerp(GetHash(column, row + 1), GetHash(column + 1, row + 1), u), v);
}
