/*
 * Lays out children in a row or column, with one code for both: along is the axis of the row, and
 * the other axis is handled child by child. Along the row, space left over goes to flexible
 * children, or else moves the row as a whole according to align.
 */
#include "engine/ui/layout/RowLayout.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

void RowLayout::Describe(Class<RowLayout>& type)
{
    type.Field("spacing", &RowLayout::spacing);
    type.Field("stretch", &RowLayout::stretch);
}

float RowLayout::Measure(int axis) const
{
    float size = 0;
    const std::vector<RectTransform*> children = GetPlaced();
    // Nothing to place means no wish, not even for the padding.
    if (children.empty())
        return -1;
    for (const RectTransform* child : children)
        if (axis == along)
            size += GetPreferredSize(*child, axis) + spacing;
        else
            size = std::max(size, GetPreferredSize(*child, axis) + spacing); // the last line takes one off
    // Takes off the one spacing too many, which both branches above have added.
    return size - spacing + GetPadding(axis);
}

void RowLayout::ArrangeChildren(int axis, float space)
{
    axis == along ? ArrangeAlong(space) : ArrangeAcross(space);
}

void RowLayout::ArrangeAlong(float space)
{
    const std::vector<RectTransform*> children = GetPlaced();
    std::vector<SizeWish> wishes;
    wishes.reserve(children.size());
    // Starts one spacing too large, because the loop takes one off for each child though there is
    // none after the last.
    float left = space + spacing, shares = 0;
    for (const RectTransform* child : children)
    {
        SizeWish& wish = wishes.emplace_back(FindWish(*child, along));
        // Keeps the resolved size for the second loop, which must place with the same numbers that
        // left was worked out from.
        wish.preferred = GetPreferredSize(*child, along, wish);
        left -= wish.preferred + spacing;
        shares += std::max(0.0f, wish.flexible);
    }
    // In an overfull row children keep their sizes and run over the end.
    left = std::max(left, 0.0f);
    float at = along ? padding.top : padding.left;
    // align.y counts from the bottom but at from the top, hence the reversal.
    if (shares == 0)
        at += left * (along ? 1 - align.y : align.x);
    for (std::size_t i = 0; i < children.size(); ++i)
    {
        // With 100 left and flexible values 1 and 3, the children grow by 25 and 75.
        const float extra = shares > 0 ? left * std::max(0.0f, wishes[i].flexible) / shares : 0;
        PlaceChild(*children[i], along, at, wishes[i].preferred + extra);
        at += wishes[i].preferred + extra + spacing;
    }
}

void RowLayout::ArrangeAcross(float space)
{
    const int across = 1 - along;
    for (RectTransform* child : GetPlaced())
    {
        const float size = stretch ? space : GetPreferredSize(*child, across);
        // Stretched children fill the space, so this is 0. For a larger child it is negative, and
        // a centred one sticks out equally on both sides.
        const float before = (space - size) * (across ? 1 - align.y : align.x);
        PlaceChild(*child, across, (across ? padding.top : padding.left) + before, size);
    }
}
