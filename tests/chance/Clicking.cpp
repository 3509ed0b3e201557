#include "chance/Clicking.h"

#include "chance/Fumbling.h"

#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"

#include "game/GameManager.h"

#include <fmt/format.h>

#include <regex>

namespace
{
void PressAnything(Gambler& gambler)
{
    const Clicking::Widgets widgets = Clicking::FindWidgets();
    if (widgets.empty())
        return;
    const auto& widget = *std::next(widgets.begin(), gambler.Below(static_cast<int>(widgets.size())));
    static const std::regex settings(".*(Options/Sheet/Input|SliderModifier)/.*");
    if (!GameManager::IsInMainMenu() && std::regex_match(widget.first, settings))
        return; // he will have to steer his soldier as usual
    for (int times = gambler.Is(0.2f) ? 2 : 1; times > 0; --times)
    {
        Clicking::Press(gambler, widget);
        gambler.Run(gambler.Between(0.05f, 0.3f));
    }
}

void PressKey(Gambler& gambler)
{
    constexpr KeyCode keys[]{KeyCode::Escape,    KeyCode::Escape,    KeyCode::Return,     KeyCode::Return,
                             KeyCode::UpArrow,   KeyCode::DownArrow, KeyCode::LeftArrow,  KeyCode::RightArrow,
                             KeyCode::Return,    KeyCode::Tab,       KeyCode::Space,      KeyCode::LeftShift,
                             KeyCode::Backspace, KeyCode::Delete,    KeyCode::F8,         KeyCode::B,
                             KeyCode::M,         KeyCode::W,         KeyCode::LeftControl};
    gambler.Hold(gambler.AnyOf(keys), gambler.Between(0, 0.3f));
}

Vector2 AnyPlace(Gambler& gambler)
{
    return {gambler.Between(0, Screen::size.x), gambler.Between(0, Screen::size.y)};
}

void Drag(Gambler& gambler)
{
    constexpr int steps = 5;
    const int finger = 1 + gambler.Below(3);
    const Vector2 from = AnyPlace(gambler), way = AnyPlace(gambler) - from;
    gambler.Note(fmt::format("drags finger {} from {:.0f}, {:.0f}", finger, from.x, from.y));
    for (int step = 0; step < steps; ++step)
    {
        const Vector2 place = from + way * (static_cast<float>(step) / steps);
        gambler.Hold({.kind = InputEvent::Touch, .number = finger, .isDown = true, .position = place}, 0.1f);
        gambler.Run(0.02f);
    }
}

void Scroll(Gambler& gambler)
{
    gambler.Note("turns the wheel");
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, gambler.Between(-5, 5)}});
}

void Type(Gambler& gambler)
{
    constexpr const char* texts[]{"a",    "Mara", "-5",  "99999999999999", "  ",
                                  "<b>x", "../x", "0.5", "%s {}",          "一个非常非常长的名字"};
    const std::string text = gambler.AnyOf(texts);
    gambler.Note("types " + text);
    Input::Inject({.kind = InputEvent::Text, .text = text});
}

void ChangeSize(Gambler& gambler)
{
    Screen::size = gambler.AnyOf(Clicking::sizes);
    gambler.Note(fmt::format("makes the window {} x {}", Screen::size.x, Screen::size.y));
}
} // namespace

namespace Clicking
{
const std::vector<Gambler::Whim> whims{{50, PressAnything},
                                       {20, PressKey},
                                       {5, Drag},
                                       {5, Scroll},
                                       {5, Type},
                                       {2, ChangeSize},
                                       {3, [](Gambler& he) { he.Follow(Fumbling::withSticks, 0.1f); }}};

const std::vector<Vector2> sizes{{1280, 720}, {1920, 1080}, {1024, 768}, {800, 600},
                                 {640, 360},  {2400, 1080}, {720, 1280}, {3840, 2160}};

Widgets FindWidgets()
{
    Widgets found;
    if (Cursor::isLocked)
        return found;
    Canvas::ArrangeAll();
    for (Component* const widget : World::FindAll(&IsA<PressHandler>))
        if (const auto* const selectable = dynamic_cast<const Selectable*>(widget);
            RectTransform::Cast(&widget->GetTransform()) && Pointers::CanReach(*widget) &&
            (!selectable || selectable->IsInteractable()))
        {
            std::string name = widget->GetGameObject().GetPath();
            while (found.contains(name))
                name += " (another)";
            found[name] = RectOf(*widget).GetBounds().GetMiddle();
        }
    return found;
}

std::string PrintChange(const Widgets& before, const Widgets& after)
{
    std::string text;
    for (const auto& [name, place] : before)
        if (!after.contains(name))
            text += "\n- " + name;
    for (const auto& [name, place] : after)
        if (const auto known = before.find(name); known == before.end() || known->second != place)
            text += "\n+ " + name;
    return text;
}

void Press(Gambler& gambler, const Widgets::value_type& widget)
{
    const auto& [name, place] = widget;
    gambler.Note("presses " + name);
    const float seconds = gambler.Between(0, 0.2f);
    if (gambler.Is(0.3f))
        return gambler.Hold(
            {.kind = InputEvent::Touch, .number = 1 + gambler.Below(3), .isDown = true, .position = place},
            seconds);
    Input::Inject({.kind = InputEvent::Mouse, .position = place, .moved = place - Input::mousePosition});
    gambler.Hold(gambler.Is(0.95f) ? KeyCode::Mouse0 : KeyCode::Mouse1, seconds);
}
} // namespace Clicking
