/*
 * Passes pointer events on a spawn point's graphic to BattlePlanUi: button 0 starts a drag when
 * pressed and ends it when released, while enter and exit are reported whatever the button.
 */
#include "ui/map/TacticsPoint.h"

#include "core/ColorScheme.h"
#include "engine/ui/Graphic.h"
#include "places/SpawnPoint.h"
#include "ui/map/BattlePlanUi.h"

void TacticsPoint::Awake()
{
    graphic = FindComponent<Graphic>();
}

void TacticsPoint::UpdateColor()
{
    // A call before Awake changes nothing; Start repeats it.
    if (graphic) // it has been shown
        graphic->color = ColorScheme::TeamColor(spawnPoint->owner);
}

void TacticsPoint::OnPointerDown(const PointerEvent& event)
{
    if (event.button == 0)
        BattlePlanUi::StartDragPoint(*this);
}

void TacticsPoint::OnPointerUp(const PointerEvent& event)
{
    if (event.button == 0)
        BattlePlanUi::EndDrag();
}

void TacticsPoint::OnPointerEnter(const PointerEvent&)
{
    BattlePlanUi::PointerEntered(*this);
}

void TacticsPoint::OnPointerExit(const PointerEvent&)
{
    BattlePlanUi::PointerExited(*this);
}
