/*
 * Turns presses on the strategy map into calls of StrategyUi, and offers the map as a grid of
 * rectangles.
 */
#include "ui/map/StrategyPanel.h"

#include "engine/ui/RectTransform.h"
#include "ui/map/StrategyUi.h"

void StrategyPanel::OnPointerDown(const PointerEvent& event)
{
    if (event.button == 0)
        StrategyUi::ClickedPoint(event.position);
    else
        StrategyUi::OpenContextMenu(event.position);
}

std::vector<Rect> StrategyPanel::GetKeyPlaces() const
{
    constexpr int squares = 25; // along each side
    std::vector<Rect> places;
    const Rect map = RectOf(*this).GetBounds();
    // A map 500 wide gives squares of 20, 625 in all. Rows use the width too, so the grid fills a
    // map that is as high as it is wide.
    const float size = map.width / squares;
    for (int y = 0; y < squares; ++y)
        for (int x = 0; x < squares; ++x)
            places.push_back(
                {map.x + static_cast<float>(x) * size, map.y + static_cast<float>(y) * size, size, size});
    return places;
}
