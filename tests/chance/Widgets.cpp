#include "chance/Widgets.h"

#include "chance/Gambler.h"

#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

Widgets::List Widgets::FindAll()
{
    List found;
    Canvas::ArrangeAll();
    for (const Ref<Selectable>& widget : World::FindAll<Selectable>())
        if (!Cursor::isLocked && widget->IsInteractable() && Pointers::CanReach(*widget))
            found.emplace(widget->GetGameObject().GetPath(), RectOf(*widget).GetBounds().GetMiddle());
    return found;
}

void Widgets::PressOneOf(Gambler& gambler, const List& widgets)
{
    if (widgets.empty())
        return;
    const auto& [path, middle] = *std::next(widgets.begin(), gambler.Below(static_cast<int>(widgets.size())));
    gambler.Note("presses " + path);
    ClickAt(gambler, middle);
}

void Widgets::PressAny(Gambler& gambler)
{
    PressOneOf(gambler, FindAll());
}

void Widgets::Press(Gambler& gambler, const std::string& end)
{
    List widgets = FindAll();
    std::erase_if(widgets, [&](const auto& one) { return !one.first.ends_with(end); });
    PressOneOf(gambler, widgets);
}

void Widgets::ClickAt(Gambler& gambler, const Vector2& pixel)
{
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel, .moved = pixel - Input::mousePosition});
    gambler.Run(0);
    gambler.Hold(gambler.Is(0.95f) ? KeyCode::Mouse0 : KeyCode::Mouse1, gambler.Between(0, 0.2f));
    if (gambler.Is(0.9f))
        gambler.Run(0.2f);
}
