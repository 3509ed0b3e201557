#include "chance/Fumbling.h"
#include "chance/Legible.h"
#include "support/Program.h"

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"
#include "localisation/Texts.h"

#include "maps/construction/SceneConstructor.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

namespace
{
constexpr Vector2 sizes[]{{1280, 720}, {1920, 1080}, {1024, 768}, {800, 600},
                          {640, 360},  {2560, 1080}, {720, 1280}, {3840, 2160}};

/// Whatever he could press now, and where it lies.
std::map<std::string, Vector2> FindWidgets()
{
    std::map<std::string, Vector2> found;
    Canvas::ArrangeAll();
    for (Component* const widget : World::FindAll(&IsA<PressHandler>))
        if (const auto* const selectable = dynamic_cast<const Selectable*>(widget);
            !Cursor::isLocked && RectTransform::Cast(&widget->GetTransform()) &&
            (!selectable || selectable->IsInteractable()) && Pointers::CanReach(*widget))
            found[widget->GetGameObject().GetPath()] = RectOf(*widget).GetBounds().GetMiddle();
    return found;
}

void Press(Gambler& gambler, const std::string& name, const Vector2& place)
{
    gambler.Note("presses " + name);
    const bool usesFinger = gambler.Is(0.3f);
    if (usesFinger)
        return gambler.Hold({.kind = InputEvent::Touch, .number = 1, .isDown = true, .position = place},
                            gambler.Between(0, 0.2f));
    Input::Inject({.kind = InputEvent::Mouse, .position = place, .moved = place - Input::mousePosition});
    gambler.Run(0);
    gambler.Hold(gambler.Is(0.95f) ? KeyCode::Mouse0 : KeyCode::Mouse1, gambler.Between(0, 0.2f));
}

std::string PrintChange(const std::map<std::string, Vector2>& before,
                        const std::map<std::string, Vector2>& after)
{
    std::string text;
    for (auto& [n, p] : before)
        if (!after.contains(n))
            text += "\n  -" + n;
    for (auto& [n, p] : after)
        if (!before.contains(n))
            text += "\n  +" + n;
    for (auto& [n, p] : after)
        if (before.contains(n) && before.at(n) != p)
            text += "\n  !" + n;
    return text;
}

/// Escape ends what a widget has opened, and nothing else.
void OpenAndClose(Gambler& gambler)
{
    static const std::regex closers(
        ".*/(Back|Close|Cancel|Exit|OK|Done|Cross|Yes|No|Accept|Save|Take|Go|Go on|Roadmap|Featured "
        "mods|On|Off|Any battle|Key|First|Second|Continue|View/Content/.*)");
    gambler.Run(0.7f);
    const auto before = FindWidgets();
    if (before.empty())
        return;
    const auto& [name, place] = *std::next(before.begin(), gambler.Below(static_cast<int>(before.size())));
    const std::string scene = Scene::GetActive().GetName();
    gambler.Note("opens " + name);
    Input::Inject({.kind = InputEvent::Mouse, .position = place});
    gambler.Run(0);
    gambler.Hold(KeyCode::Mouse0, 0.05f);
    gambler.Run(0.7f);
    if (FindWidgets().contains(name) || scene != Scene::GetActive().GetName() ||
        std::regex_match(name, closers))
        return;
    gambler.Hold(KeyCode::Escape, 0.1f);
    gambler.Run(0.7f);
    const auto after = FindWidgets();
    if (!std::ranges::equal(
            before, after, {}, [](auto& one) { return one.first; }, [](auto& one) { return one.first; }))
        gambler.Complain("Escape doesn't end " + name + PrintChange(before, after));
}

void PressAnything(Gambler& gambler)
{
    const auto widgets = FindWidgets();
    if (widgets.empty())
        return;
    const auto& [name, place] = *std::next(widgets.begin(), gambler.Below(static_cast<int>(widgets.size())));
    for (int times = gambler.Is(0.2f) ? 2 : 1; times > 0; --times)
    {
        Press(gambler, name, place);
        gambler.Run(gambler.Between(0.05f, 0.3f));
    }
}

Vector2 FindPlace(Gambler& gambler)
{
    return {gambler.Between(0, Screen::size.x), gambler.Between(0, Screen::size.y)};
}

void Drag(Gambler& gambler)
{
    const int finger = gambler.Below(3);
    Vector2 place = FindPlace(gambler);
    const Vector2 step = (FindPlace(gambler) - place) * 0.2f;
    gambler.Note(fmt::format("drags {} from {:.0f},{:.0f}", finger, place.x, place.y));
    for (int steps = 0; steps < 5; ++steps, place = place + step)
    {
        gambler.Hold({.kind = InputEvent::Touch, .number = 1 + finger, .isDown = true, .position = place},
                     0.1f);
        gambler.Run(0.02f);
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

void Type(Gambler& gambler)
{
    constexpr const char* texts[]{
        "a",    "Mara",  "-5",  "99999999999999", "  ",
        "<b>x", "../up", "0.5", "%s{0}",          "名字很长很长很长很长很长很长很长很长很长"};
    const std::string text = gambler.AnyOf(texts);
    gambler.Note("types " + text);
    Input::Inject({.kind = InputEvent::Text, .text = text});
}

void ChangeSize(Gambler& gambler)
{
    const Vector2 size = gambler.AnyOf(sizes);
    gambler.Note(fmt::format("makes the window {} x {}", size.x, size.y));
    Screen::size = size;
}

const std::vector<Gambler::Whim> whims{{50, PressAnything},
                                       {10, OpenAndClose},
                                       {20, PressKey},
                                       {5, Drag},
                                       {5, Type},
                                       {2, ChangeSize},
                                       {3, [](Gambler& he) { he.Follow(Fumbling::withSticks, 0.1f); }},
                                       {2, [](Gambler& he) { he.Run(3); }}};

/// Nobody counts how many pictures that takes.
void WaitWhileLoading()
{
    for (int frames = 0;
         frames < 5000 && (GameManager::IsInLoadingScreen() || World::Find<SceneConstructor>()); ++frames)
        World::RunFrame(1 / 60.0f);
}

/// Escape leads there, and where something is to be decided a button that says so.
bool GoesHome(Gambler& gambler)
{
    constexpr const char* ways[]{"Answers/Yes", "Buttons/Yes",        "Title page/Safe/Go on",
                                 "Column/Menu", "Room HUD/Safe/Menu", "Tools Menu/Exit"};
    for (int tries = 0; tries < 30; ++tries)
    {
        gambler.Run(0.5f);
        const auto widgets = FindWidgets();
        const auto find = [&](const char* end) {
            return std::ranges::find_if(widgets, [&](const auto& one) { return one.first.ends_with(end); });
        };
        if (find("Home page/Safe/Battle") != widgets.end())
            return true;
        const auto way =
            std::ranges::find_if(ways, [&](const char* one) { return find(one) != widgets.end(); });
        if (way == std::end(ways))
            gambler.Hold(KeyCode::Escape, 0.1f);
        else
            Press(gambler, find(*way)->first, find(*way)->second);
    }
    return false;
}
} // namespace

TEST(Chance, Menus)
{
    PlayRounds(60, [](Gambler& gambler) {
        Screen::size = gambler.AnyOf(sizes);
        Program program;
        constexpr const char* languages[]{"cn", "en", "en", "ft"};
        Preferences::SetText("Lang", gambler.AnyOf(languages));
        Program::Restart();
        gambler.situation = fmt::format("{} on {} x {}", Texts::language, Screen::size.x, Screen::size.y);
        gambler.look = [&program](Gambler& he) {
            for (const std::string& exception : std::exchange(program.log.exceptions, {}))
                he.Complain(exception);
            WaitWhileLoading();
        };
        for (int phase = 0; phase < 5; ++phase)
        {
            gambler.Follow(whims, gambler.Between(3, 20));
            gambler.LetGo();
            LookForScrawl(gambler);
            gambler.Run(4);
            const auto before = FindWidgets();
            gambler.Run(1);
            if (const auto after = FindWidgets(); GameManager::IsInMainMenu() && after != before)
                gambler.Complain("something moves by itself" + PrintChange(before, after));
            if (!GoesHome(gambler))
            {
                std::string open = Scene::GetActive().GetName();
                for (const auto& [name, place] : FindWidgets())
                    open += "\n  " + name;
                return gambler.Complain("no way leads home from " + open);
            }
        }
    });
    Texts::SetupLanguage("cn");
}
