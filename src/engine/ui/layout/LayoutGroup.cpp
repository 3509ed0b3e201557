/*
 * The common part of all layout groups: it sizes its own rectangle if asked to, then hands the
 * space inside the padding to the derived class. That class measures and arranges the children
 * from GetPlaced and sets each one through PlaceChild, one axis at a time.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/LayoutElement.h"

void Padding::Describe(Class<Padding>& type)
{
    type.Field("left", &Padding::left);
    type.Field("right", &Padding::right);
    type.Field("top", &Padding::top);
    type.Field("bottom", &Padding::bottom);
}

void LayoutGroup::Describe(Class<LayoutGroup>& type)
{
    type.Field("padding", &LayoutGroup::padding);
    type.Field("align", &LayoutGroup::align);
    type.Field("fitWidth", &LayoutGroup::fitWidth);
    type.Field("fitHeight", &LayoutGroup::fitHeight);
}

void LayoutGroup::Awake()
{
    // Stays entered while disabled; whoever walks the tree asks IsEnabled before using it.
    RectOf(*this).parts.layout = this;
}

void LayoutGroup::OnDestroy()
{
    RectOf(*this).parts.layout = nullptr;
}

void LayoutGroup::Arrange(int axis)
{
    RectTransform& rect = RectOf(*this);
    // Comes first because the space for the children is taken from the resulting size.
    if (axis ? fitHeight : fitWidth)
        rect.SetSize(axis, GetPreferredSize(rect, axis));
    ArrangeChildren(axis, rect.GetRect().GetSize()[axis] - GetPadding(axis));
}

SizeWish LayoutGroup::GetWish(int axis) const
{
    // A group that doesn't adapt states no wish, so by itself it doesn't change the size a parent
    // group gives it.
    return {-1, (axis ? fitHeight : fitWidth) ? Measure(axis) : -1, -1};
}

std::vector<RectTransform*> LayoutGroup::GetPlaced() const
{
    std::vector<RectTransform*> placed;
    placed.reserve(GetTransform().GetChildren().size());
    for (Transform* child : GetTransform().GetChildren())
        if (RectTransform* const rect = RectTransform::Cast(child);
            rect && child->GetGameObject().IsActiveSelf())
            if (!rect->parts.element || !rect->parts.element->ignoreLayout)
                placed.push_back(rect);
    return placed;
}

float LayoutGroup::GetPadding(int axis) const
{
    return axis ? padding.top + padding.bottom : padding.left + padding.right;
}

void LayoutGroup::PlaceChild(RectTransform& child, int axis, float from, float size)
{
    Vector2 min = child.GetAnchors().min, max = child.GetAnchors().max;
    // The axis number is also the anchor: 0 for the left edge, 1 for the top. With both anchors on
    // one point, the size delta is the size itself.
    min[axis] = max[axis] = static_cast<float>(axis);
    child.SetAnchors(min, max);
    Vector2 delta = child.GetSizeDelta(), position = child.GetAnchoredPosition();
    delta[axis] = size;
    const float pivot = child.GetPivot()[axis];
    // Positions refer to the pivot, and y points up. From 10 with size 40 and pivot 0.5, x becomes
    // 30 and y becomes -30.
    position[axis] = axis ? -from - size * (1 - pivot) : from + size * pivot;
    child.SetSizeDelta(delta);
    child.SetAnchoredPosition(position);
}
