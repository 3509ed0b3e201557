/*
 * Offers sizes set as fields to FindWish, and while enabled enters itself in its rectangle's
 * parts, where LayoutGroup::GetPlaced looks for ignoreLayout.
 */
#include "engine/ui/layout/LayoutElement.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"

void LayoutElement::Describe(Class<LayoutElement>& type)
{
    type.Field("least", &LayoutElement::least);
    type.Field("preferred", &LayoutElement::preferred);
    type.Field("flexible", &LayoutElement::flexible);
    type.Field("priority", &LayoutElement::priority);
    type.Field("ignoreLayout", &LayoutElement::ignoreLayout);
}

void LayoutElement::OnEnable()
{
    RectOf(*this).parts.element = this;
}

void LayoutElement::OnDisable()
{
    // From here on ignoreLayout no longer counts, and the group places the rectangle again.
    RectOf(*this).parts.element = nullptr;
}
