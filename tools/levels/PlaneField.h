#pragma once

#include "engine/math/Vector2.h"

#include <functional>
#include <vector>

/// A number for each square of a level: 1024 each way, or 2048 on the largest.
struct PlaneField
{
    static constexpr float far = 99;

    PlaneField(float size, float value)
        : side(size > 1024 ? 2048 : 1024), size(size), values(static_cast<std::size_t>(side) * side, value)
    {
    }

    float GetCell() const { return size / static_cast<float>(side); } // metres
    Vector2 GetMiddle(int index) const;
    int GetIndex(const Vector2& place) const; // places outside count to the edge
    float& operator[](const Vector2& place) { return values[GetIndex(place)]; }
    float operator[](const Vector2& place) const { return values[GetIndex(place)]; }

    void EachNear(const Vector2& place, float radius,
                  const std::function<void(float& value, float away)>& visit);
    void Lower(const Vector2& place, float radius, float slack = 0); // to the distance, less the slack
    void Spread(); // from zeros and large numbers to the distance from the nearest zero

    int side;
    float size; // metres
    std::vector<float> values;

private:
    void Pass(int start, int end, int step);
};
