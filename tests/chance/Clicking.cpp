/*
 * Finds what can be pressed on the screen and does to it what impatient hands would do. The other
 * chance tests either follow the whims here, which mix presses, keys, drags, typing and new window
 * sizes, or head for a goal with FindWay. Both come down to FindWidgets, which lists the widgets
 * within reach by path, and to Press, which uses mouse or finger on the middle of one. Positions
 * are true just for the moment they are taken, so most callers look again before the next press.
 */
#include "chance/Clicking.h"

#include "chance/Fumbling.h"
#include "chance/Scrawl.h"

#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
void PressWhatHeMay(Gambler& gambler)
{
    if (GameManager::IsInMainMenu())
        Clicking::PressAny(gambler, {});
    else // he will have to steer his soldier as usual
        Clicking::PressAny(gambler, {"Options/Sheet/Input/", "SliderModifier/"});
}

void PressKey(Gambler& gambler)
{
    // Keys that stand here more than once are likelier: Return has 3 chances in 19, Escape 2.
    constexpr KeyCode keys[]{KeyCode::Escape,    KeyCode::Escape,    KeyCode::Return,     KeyCode::Return,
                             KeyCode::UpArrow,   KeyCode::DownArrow, KeyCode::LeftArrow,  KeyCode::RightArrow,
                             KeyCode::Return,    KeyCode::Tab,       KeyCode::Space,      KeyCode::LeftShift,
                             KeyCode::Backspace, KeyCode::Delete,    KeyCode::F8,         KeyCode::B,
                             KeyCode::M,         KeyCode::W,         KeyCode::LeftControl};
    gambler.Hold(gambler.AnyOf(keys), gambler.Between(0, 0.3f));
}

void Drag(Gambler& gambler)
{
    constexpr int steps = 5;
    const int finger = 1 + gambler.Below(3);
    const Vector2 from = gambler.AnyPlace(), way = gambler.AnyPlace() - from;
    gambler.Note(fmt::format("drags finger {} from {:.0f}, {:.0f}", finger, from.x, from.y));
    for (int step = 0; step < steps; ++step)
    {
        const Vector2 place = from + way * (static_cast<float>(step) / steps);
        // Each touch lasts 0.1 but the next one follows after 0.02, so the finger stays down all
        // the way. From x = 100 to 600 it is at 100, 200, 300, 400 and 500: the last step stops
        // short of the end.
        gambler.Touch(finger, place, 0.1f);
        gambler.Run(0.02f);
    }
}

void ChangeSize(Gambler& gambler)
{
    constexpr Vector2 sizes[]{{1280, 720}, {1920, 1080}, {1024, 768}, {800, 600},
                              {640, 360},  {2400, 1080}, {720, 1280}, {3840, 2160}};
    Screen::size = gambler.AnyOf(sizes);
    // The upright 720 x 1280 is too narrow to get a notch. At 1920 it is 4% of the width, 76.8.
    const bool isPhone = Screen::size.x > 1280 && gambler.Is(0.3f); // of those that have one
    Screen::notch = isPhone ? Screen::size.x * 0.04f : 0;
    gambler.Note(fmt::format("makes the window {} x {}, with a notch of {}", Screen::size.x, Screen::size.y,
                             Screen::notch));
}
} // namespace

namespace Clicking
{
const std::vector<Gambler::Whim> whims{{50, PressWhatHeMay},
                                       {20, PressKey},
                                       {5, Drag},
                                       {5, Fumbling::TurnWheel},
                                       {5, Type},
                                       {2, ChangeSize},
                                       {4, LookForScrawl},
                                       {2, Fumbling::PushStick},
                                       {1, Fumbling::PressStickButton}};

void ChooseScreen(Gambler& gambler)
{
    constexpr const char* languages[]{"cn", "en", "ft"};
    const char* const language = gambler.AnyOf(languages);
    // Stored and set up both, so that the preference and the texts on the screen agree.
    Preferences::SetText("Lang", language);
    Texts::SetupLanguage(language);
    ChangeSize(gambler);
    gambler.Remember(language);
}

Widgets FindWidgets(Parts except)
{
    Widgets found;
    // A locked cursor belongs to the soldier's aim, so nothing counts as within reach.
    if (Cursor::isLocked)
        return found;
    // Layout has to be done first, or the middles below would be those of an earlier picture or
    // window size.
    Canvas::ArrangeAll();
    for (Component* const widget : World::FindAll(&IsA<PressHandler>))
        if (const auto* const selectable = dynamic_cast<const Selectable*>(widget);
            RectTransform::Cast(&widget->GetTransform()) && Pointers::CanReach(*widget) &&
            (!selectable || selectable->IsInteractable()))
        {
            std::string name = widget->GetGameObject().GetPath();
            // Paths are the keys, so a second widget with the same one would be lost. Of three
            // equal buttons the last gets the ending twice. Press by the end of a path finds the
            // plain one, as the others no longer end that way.
            while (found.contains(name))
                name += " (another)";
            if (std::ranges::none_of(except, [&](auto part) { return name.find(part) != name.npos; }))
                found[name] = RectOf(*widget).GetBounds().GetMiddle();
        }
    return found;
}

void Press(Gambler& gambler, const Widgets::value_type& widget)
{
    const auto& [name, place] = widget;
    gambler.Note("presses " + name);
    // Mostly the mouse; otherwise one of three fingers, for up to 0.2 seconds.
    if (gambler.Is(0.7f))
        return gambler.Click(place);
    gambler.Touch(1 + gambler.Below(3), place, gambler.Between(0, 0.2f));
}

bool Press(Gambler& gambler, const std::string& end)
{
    const Widgets widgets = FindWidgets();
    // The map is sorted by path, so of several that end like this the first in the alphabet is
    // taken.
    const auto widget =
        std::ranges::find_if(widgets, [&](const auto& one) { return one.first.ends_with(end); });
    if (widget == widgets.end())
        return false;
    Press(gambler, *widget);
    return true;
}

void PressAny(Gambler& gambler, Parts except)
{
    const Widgets widgets = FindWidgets(except);
    if (widgets.empty())
        return;
    const auto& widget = gambler.AnyOf(widgets);
    // One time in five he presses twice. The second press goes to the same place even if the first
    // has closed the window or moved the button, as it happens with a double click.
    for (int times = gambler.Is(0.2f) ? 2 : 1; times > 0; --times)
    {
        Press(gambler, widget);
        gambler.Run(gambler.Between(0.05f, 0.3f));
    }
}

bool FindWay(Gambler& gambler, Parts buttons, bool (*hasArrived)())
{
    // At least 100 seconds in all before he gives up. Half a second passes ahead of each look, so
    // the last press can take effect, and nothing is pressed once he has arrived.
    for (int tries = 0; tries < 200; ++tries)
    {
        gambler.Run(0.5f);
        if (hasArrived())
            return true;
        // Here none_of does the pressing, too: it stops at the first button that could be pressed,
        // so there is one press in each try and the order of the list is the order of preference.
        if (std::ranges::none_of(buttons, [&](auto button) { return Press(gambler, button); }))
            gambler.Hold(KeyCode::Escape, 0.1f);
    }
    return false;
}

void Type(Gambler& gambler)
{
    // Numbers too large or negative, blanks, markup, a path, format signs and a long name:
    // whatever a field might read as something other than text.
    constexpr const char* texts[]{
        "a",   "Mara", "3",    "-2.5", "400",   "0.01",      "99999999999999",
        "1e9", "  ",   "<b>x", "../x", "%s {}", "\"ß\" <&>", "一个非常非常长的名字"};
    const std::string text = gambler.AnyOf(texts);
    gambler.Note("types " + text);
    Input::Inject({.kind = InputEvent::Text, .text = text});
    // In the other cases the field keeps the focus, and the next whim meets it half written.
    if (gambler.Is(0.7f))
        gambler.Hold(gambler.Is(0.5f) ? KeyCode::Return : KeyCode::Tab, 0.05f);
}
} // namespace Clicking
