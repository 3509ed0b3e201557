/*
 * Fills one bar for each line that the selected bytes touch, at the places that the sibling text
 * reports for them.
 */
#include "engine/ui/TextSelection.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/CanvasPen.h"

void TextSelection::Describe(Class<TextSelection>& type)
{
    type.Field("text", &TextSelection::text);
}

void TextSelection::Draw(CanvasPen& pen)
{
    if (from >= to)
        return;
    // Siblings share a parent, so the difference of their local positions leads from the text's
    // coordinates to these.
    const Vector3 moved = RectOf(*text).GetLocalPosition() - RectOf(*this).GetLocalPosition();
    const TextBlock& block = text->GetBlock();
    const std::size_t first = block.FindPlace(text->text, from).line,
                      last = block.FindPlace(text->text, to).line;
    for (std::size_t line = first; line <= last; ++line)
    {
        const Rect begin = text->GetPlace(block.lines[line].byte);
        const float left = line == first ? text->GetPlace(from).x : begin.x;
        // Lines before the last are marked to their end; their width is in pixels, hence the
        // division.
        const float right =
            line == last ? text->GetPlace(to).x : begin.x + block.lines[line].width / pen.GetScale();
        pen.Fill({left + moved.x, begin.y + moved.y, right - left, begin.height}, color);
    }
}
