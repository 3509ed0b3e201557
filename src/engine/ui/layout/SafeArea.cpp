/*
 * Narrows the rectangle in each LateUpdate by one notch per side, divided by the world scale
 * because the size delta is counted before scaling.
 */
#include "engine/ui/layout/SafeArea.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"

void SafeArea::LateUpdate()
{
    RectTransform& rect = RectOf(*this);
    const float scale = rect.GetWorldScale().x;
    rect.SetSizeDelta({-2 * Screen::notch / scale, rect.GetSizeDelta().y});
}
