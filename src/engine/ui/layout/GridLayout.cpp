/*
 * Puts children into equal cells, filling each row before the next. CountColumns decides the
 * columns for measuring and arranging alike, so both agree on the rows.
 */
#include "engine/ui/layout/GridLayout.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

void GridLayout::Describe(Class<GridLayout>& type)
{
    type.Field("cell", &GridLayout::cell);
    type.Field("spacing", &GridLayout::spacing);
    type.Field("columns", &GridLayout::columns);
}

// May depend on the rectangle's current width, so the horizontal pass has to settle that before
// rows are counted.
int GridLayout::CountColumns() const
{
    if (columns > 0)
        return columns;
    const float space = RectOf(*this).GetRect().width - GetPadding(0);
    // The last column needs no spacing after it, hence the one added: 320 wide with cells of 100
    // and spacing 10 gives 330 / 110 = 3. The small addition keeps rounding from losing a column.
    return std::max(1, static_cast<int>((space + spacing.x) / (cell.x + spacing.x) + 0.001f));
}

float GridLayout::Measure(int axis) const
{
    const int count = static_cast<int>(GetPlaced().size()), across = CountColumns();
    // Rows are rounded up: 7 children in 3 columns take 3 rows.
    const int cells = axis ? (count + across - 1) / across : std::min(count, across);
    return static_cast<float>(cells) * (cell[axis] + spacing[axis]) - spacing[axis] + GetPadding(axis);
}

void GridLayout::ArrangeChildren(int axis, float)
{
    const int across = CountColumns();
    const float from = axis ? padding.top : padding.left;
    int index = 0;
    for (RectTransform* child : GetPlaced())
    {
        const int place = axis ? index / across : index % across;
        PlaceChild(*child, axis, from + static_cast<float>(place) * (cell[axis] + spacing[axis]), cell[axis]);
        ++index;
    }
}
