#include "ui/map/StrategyPanel.h"

#include "ui/map/StrategyUi.h"

void StrategyPanel::OnPointerDown(const PointerEvent& event)
{
    if (event.button == 0)
        StrategyUi::ClickedPoint(event.position);
    else
        StrategyUi::OpenContextMenu(event.position);
}
