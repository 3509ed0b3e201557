/*
 * Lets raycasts hit the graphic only while mouse button 1 is held, so that a pointer merely
 * passing over it does not remove the order.
 */
#include "ui/map/TacticsOrderIndicator.h"

#include "ai/squads/Order.h"
#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"
#include "ui/map/BattlePlanUi.h"

void TacticsOrderIndicator::Describe(Class<TacticsOrderIndicator>& type)
{
    type.Field("graphic", &TacticsOrderIndicator::graphic);
}

void TacticsOrderIndicator::Update()
{
    graphic->raycastTarget = Input::GetMouseButton(1);
}

void TacticsOrderIndicator::OnPointerEnter(const PointerEvent&)
{
    if (order)
        BattlePlanUi::RemoveOrder(*order);
}
