/*
 * Paints an object's lines while it is chosen and gives them their own colours back afterwards.
 * OnSelected records each line before painting it, and OnDeselected uses up that record.
 */
#include "editor/selection/SelectionMarks.h"

#include "engine/render/LineRenderer.h"
#include "engine/scene/Class.h"

#include <utility>

void ColorLinesWhileSelected::Describe(Class<ColorLinesWhileSelected>& type)
{
    type.Field("selectionColor", &ColorLinesWhileSelected::selectionColor);
}

void ColorLinesWhileSelected::OnSelected()
{
    // Otherwise a second OnSelected would record the selection colour as the lines' own.
    OnDeselected();
    const SelectableObject& owner = *GetGameObject().FindInParents<SelectableObject>();
    for (const Ref<LineRenderer>& line : owner.GetGameObject().FindAllInChildren<LineRenderer>())
    {
        lines.push_back({line, line->startColor, line->endColor});
        line->startColor = line->endColor = selectionColor;
    }
}

void ColorLinesWhileSelected::OnDeselected()
{
    // The list is emptied, so a second call changes nothing.
    for (const Line& line : std::exchange(lines, {}))
        if (line.renderer)
        {
            line.renderer->startColor = line.start;
            line.renderer->endColor = line.end;
        }
}
