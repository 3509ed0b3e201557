/*
 * Finds the widgets that the mouse can reach at this moment and presses one, named by the end of
 * its path or picked by chance. Both ways search anew and end in ClickAt, so no place is
 * remembered from one press to the next.
 */
#include "chance/Widgets.h"

#include "chance/Gambler.h"

#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

#include <algorithm>

std::map<std::string, Vector2> Widgets::FindAll()
{
    std::map<std::string, Vector2> found;
    // The rectangles are read below, so the layout has to be up to date first, or the middles
    // would be old ones.
    Canvas::ArrangeAll();
    for (const Ref<Selectable>& widget : World::FindAll<Selectable>())
        if (!Cursor::isLocked && widget->IsInteractable() && Pointers::CanReach(*widget))
            found[widget->GetGameObject().GetPath()] = RectOf(*widget).GetBounds().GetMiddle();
    return found;
}

void Widgets::Press(Gambler& gambler, const std::string& end)
{
    const auto all = FindAll();
    // The map is sorted by path, so the first path wins if several end alike.
    const auto widget = std::ranges::find_if(all, [&](const auto& one) { return one.first.ends_with(end); });
    if (widget == all.end())
        return;
    gambler.Note("presses " + widget->first);
    ClickAt(gambler, widget->second);
}

void Widgets::PressAny(Gambler& gambler)
{
    if (const auto all = FindAll(); !all.empty())
        Press(gambler, std::next(all.begin(), gambler.Below(static_cast<int>(all.size())))->first);
}

void Widgets::ClickAt(Gambler& gambler, const Vector2& pixel)
{
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel, .moved = pixel - Input::mousePosition});
    gambler.Run(0);
    gambler.Hold(gambler.Is(0.95f) ? KeyCode::Mouse0 : KeyCode::Mouse1, gambler.Between(0, 0.2f));
    if (gambler.Is(0.9f))
        gambler.Run(0.2f);
}
