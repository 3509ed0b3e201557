/*
 * Whole-numbered positions with the arithmetic a grid needs. Conversions to and from Vector3 are
 * explicit, so that rounding to a cell never happens unnoticed.
 */
#pragma once

#include "engine/math/Maths.h"
#include "engine/math/Vector3.h"

/// A cell of a grid.
struct Coordinate
{
    Coordinate() = default;
    Coordinate(int x, int y, int z) : x(x), y(y), z(z) {}
    explicit Coordinate(const Vector3& from)
        : x(RoundToInt(from.x)), y(RoundToInt(from.y)), z(RoundToInt(from.z))
    {
    }
    explicit operator Vector3() const
    {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
    }
    bool operator==(const Coordinate&) const = default;

    int x = 0, y = 0, z = 0;
};

inline Coordinate operator+(const Coordinate& a, const Coordinate& b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}
inline Coordinate operator-(const Coordinate& a, const Coordinate& b)
{
    return {a.x - b.x, a.y - b.y, a.z - b.z};
}
// Scales as a vector and then rounds each axis: (1, 2, 3) times 1.4 is (1.4, 2.8, 4.2) and gives
// (1, 3, 4).
inline Coordinate operator*(const Coordinate& a, float b)
{
    return Coordinate(Vector3(a) * b);
}
inline float Distance(const Coordinate& a, const Coordinate& b)
{
    return Distance(Vector3(a), Vector3(b));
}
// Steps along the axes: from (0, 0, 0) to (1, -2, 3) it is 1 + 2 + 3 = 6.
inline int ManhattanDistance(const Coordinate& a, const Coordinate& b)
{
    const Vector3 way = Abs(Vector3(a - b));
    return static_cast<int>(way.x + way.y + way.z);
}
