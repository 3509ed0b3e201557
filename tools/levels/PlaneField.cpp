/*
 * Holds a number for each cell of a square grid centred on 0, stored row by row, and turns marks
 * into distances. Cells are first set or lowered near places through EachNear and Lower; Spread
 * then carries the low values outwards over the whole grid.
 */
#include "PlaneField.h"

#include "Plane.h"

#include <algorithm>

Vector2 PlaneField::GetMiddle(int index) const
{
    const auto along = [&](int i) { return (static_cast<float>(i) + 0.5f) * GetCell() - size / 2; };
    return {along(index % side), along(index / side)};
}

// Places outside the grid get the nearest cell on its border.
int PlaneField::GetIndex(const Vector2& place) const
{
    const auto find = [&](float along) {
        return std::clamp(static_cast<int>((along + size / 2) / GetCell()), 0, side - 1);
    };
    return find(place.y) * side + find(place.x);
}

void PlaneField::EachNear(const Vector2& place, float radius,
                          const std::function<void(float& value, float away)>& visit)
{
    const int low = GetIndex(place - Vector2{radius, radius}),
              high = GetIndex(place + Vector2{radius, radius});
    for (int row = low / side; row <= high / side; ++row)
        for (int column = low % side; column <= high % side; ++column)
        {
            const int index = row * side + column;
            // Measured to the middle of a cell, so a small radius may visit none.
            if (const float away = Distance(GetMiddle(index), place); away <= radius)
                visit(values[index], away);
        }
}

// Keeps the smaller value, so the order of calls doesn't matter. At 5 metres with a slack of 2 it
// is 3.
void PlaneField::Lower(const Vector2& place, float radius, float slack)
{
    EachNear(place, radius,
             [&](float& value, float away) { value = std::min(value, std::max(away - slack, 0.0f)); });
}

// Both passes are needed: each carries values only in its own direction.
void PlaneField::Spread()
{
    Pass(0, side, 1);
    Pass(side - 1, -1, -1);
}

void PlaneField::Pass(int start, int end, int step)
{
    struct Neighbour
    {
        int column, row;
        float away;
    };
    // Neighbours this pass has already visited; `step` mirrors them on the way back. Paths bend by
    // 45 degrees, so 3 cells across and 1 up count 3.414 instead of 3.162.
    constexpr Neighbour neighbours[] = {{-1, 0, 1}, {0, -1, 1}, {-1, -1, 1.414f}, {1, -1, 1.414f}};
    for (int row = start; row != end; row += step)
        for (int column = start; column != end; column += step)
            for (const Neighbour& neighbour : neighbours)
            {
                const int x = column + neighbour.column * step, y = row + neighbour.row * step;
                if (x < 0 || y < 0 || x >= side || y >= side)
                    continue;
                float& value = values[row * side + column];
                value = std::min(value, values[y * side + x] + neighbour.away * GetCell());
            }
}
