/*
 * Lays out tiles column by column. Clear must come before the first Place of each filling, as it
 * resets the position.
 */
#include "menus/TileColumns.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"

#include <algorithm>

void TileColumns::Clear(const Component& page)
{
    constexpr float used = 0.7f; // of the screen's height
    const float height = Screen::size.y / page.GetGameObject().FindInParents<Canvas>()->GetScale();
    column = row = 0;
    // A height of 1080 units leaves 756, enough for 3 rows of 220. Even a tiny screen gets one.
    rows = std::max(1, static_cast<int>(height * used / MIN_SPACING_Y));
}

void TileColumns::Place(Component& tile, RectTransform& field)
{
    // With 3 rows the first tile sits at 0.83 of the height.
    const float y = 1 - (static_cast<float>(row) + 0.5f) / static_cast<float>(rows);
    RectOf(tile).SetAnchors({0, y}, {0, y});
    RectOf(tile).SetAnchoredPosition({(static_cast<float>(column) + 0.5f) * SPACING_X, 0});
    field.SetSize(0, static_cast<float>(column + 1) * SPACING_X);
    if (++row < rows)
        return;
    row = 0;
    ++column;
}
