/*
 * Describes the outline effect's colour, thickness and fill, the last two with their ranges.
 */
#include "engine/render/Outline.h"

#include "engine/scene/Class.h"

void OutlineEffect::Describe(Class<OutlineEffect>& type)
{
    type.Field("lineColor", &OutlineEffect::lineColor);
    type.Field("lineThickness", &OutlineEffect::lineThickness).Range(0, 10);
    type.Field("fillAmount", &OutlineEffect::fillAmount).Range(0, 1);
}
