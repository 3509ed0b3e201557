/*
 * Collects what the components of a rectangle wish for and arranges a whole tree of rectangles.
 * Arrange goes through the tree once for widths and then once for heights, since a height may
 * depend on the finished width, as in a grid. In each pass a group acts before its children's
 * groups do.
 */
#include "engine/ui/layout/Layout.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <climits>

namespace
{
/// The higher priority wins, and among equals the larger wish.
void Take(float& best, float wish, int& bestPriority, int priority)
{
    // A negative wish counts as none. A wish of 20 with priority 1 beats 50 with priority 0; with
    // equal priorities 50 wins.
    if (wish < 0 || priority < bestPriority || (priority == bestPriority && wish <= best))
        return;
    best = wish;
    bestPriority = priority;
}

void ArrangeAxis(RectTransform& rect, int axis)
{
    // Leaves out the whole branch below as well.
    if (!rect.GetGameObject().IsActive() || (rect.parts.canvas && !rect.parts.canvas->IsEnabled()))
        return;
    if (rect.parts.layout && rect.parts.layout->IsEnabled())
        rect.parts.layout->Arrange(axis);
    for (Transform* child : rect.GetChildren())
        if (RectTransform* const inner = RectTransform::Cast(child))
            ArrangeAxis(*inner, axis);
}
} // namespace

SizeWish FindWish(const RectTransform& rect, int axis)
{
    SizeWish best;
    // Each of the three sizes is contested separately, so the least may come from one component
    // and the preferred from another.
    int priorities[3] = {INT_MIN, INT_MIN, INT_MIN};
    for (const Component* component : rect.GetGameObject().GetComponents())
        if (component->IsActiveAndEnabled() && IsA<LayoutPart>(*component))
        {
            const auto& part = static_cast<const LayoutPart&>(*component);
            const SizeWish wish = part.GetWish(axis);
            const int priority = part.GetLayoutPriority();
            Take(best.least, wish.least, priorities[0], priority);
            Take(best.preferred, wish.preferred, priorities[1], priority);
            Take(best.flexible, wish.flexible, priorities[2], priority);
        }
    return best;
}

float GetPreferredSize(const RectTransform& rect, int axis, const SizeWish& wish)
{
    // The least size is a lower limit for the preferred one. If neither is wished for, both are
    // negative and the rectangle keeps its present size.
    const float wished = wish.preferred > wish.least ? wish.preferred : wish.least;
    return wished >= 0 ? wished : rect.GetRect().GetSize()[axis];
}

void Arrange(RectTransform& root)
{
    ArrangeAxis(root, 0);
    ArrangeAxis(root, 1);
}
