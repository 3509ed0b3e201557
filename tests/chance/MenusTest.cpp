/*
 * Plays sixty rounds of chance input in the menus and complains when a widget doesn't behave as it
 * should. A round starts its own program with a random choice of sample mods and goes through four
 * phases, in which a run of whims is followed by a fixed row of checks. Each check takes the
 * screen as the previous one left it and compares snapshots of the widgets, name by name or place
 * by place, before and after some input. Files, preferences and the running program are shared by
 * them all, so the order of clearing, starting and restarting matters.
 */
#include "chance/Clicking.h"
#include "chance/Scrawl.h"
#include "support/InstalledMods.h"
#include "support/Program.h"

#include "campaign/CampaignBase.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "menus/MainMenu.h"
#include "player/keys/TamberInput.h"
#include "ui/options/Options.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>
#include <set>

namespace
{
// OpenAndClose, UseArrows and Rest judge the screen only while this holds. The main menu is asked
// for first, so its instance is read only when the menu is there.
bool IsAtLeisure()
{
    return GameManager::IsInMainMenu() && !MainMenu::instance->isMatching && !Input::isTyping;
}

// A widget that has only moved gets a plus line and no minus line. With A and B before, and
// afterwards B elsewhere and a new C, the text is "- A", "+ B", "+ C". Equal snapshots give an
// empty text.
std::string PrintChange(const Clicking::Widgets& before, const Clicking::Widgets& after)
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

/// Escape ends what a widget has opened, and nothing else.
void OpenAndClose(Gambler& gambler)
{
    // The whole name has to match, and a slash must stand before the last part: "Panel/Back" is
    // excused, "Panel/Back row" isn't.
    static const std::regex closers( // they end or change something themselves, or lead elsewhere
        ".*/(Back|Close|Cancel|Exit|OK|Done|Cross|Yes|No|Accept|Save|Title/Button|View/Content/.*|"
        "Take|Go|Go on|Continue|Reload|Any battle|Roadmap|Featured mods|On|Off|Key|First|Second)");
    gambler.Run(0.7f);
    const Clicking::Widgets before = Clicking::FindWidgets();
    const std::string scene = Scene::GetActive().GetName();
    if (before.empty() || !IsAtLeisure())
        return;
    const auto& widget = gambler.AnyOf(before);
    Clicking::Press(gambler, widget);
    LookForScrawl(gambler);
    // If the widget is still in sight, it has opened nothing that took its place, so there is
    // nothing for Escape to end.
    if (Clicking::FindWidgets().contains(widget.first) || scene != Scene::GetActive().GetName() ||
        std::regex_match(widget.first, closers))
        return;
    gambler.Tap(KeyCode::Escape, 0.7f);
    // Only names count here, since widgets may come back at other places. Fewer than before is
    // fine, a new one isn't: after A, B, C the set A, C passes and A, D is a fault. The comparison
    // needs both snapshots sorted by name.
    constexpr auto name = &Clicking::Widgets::value_type::first;
    if (const Clicking::Widgets after = Clicking::FindWidgets();
        !std::ranges::includes(before, after, {}, name, name))
        gambler.Complain("Escape doesn't end " + widget.first + PrintChange(before, after));
}

/// They lead from somewhere to each widget, unless they scroll a list.
void UseArrows(Gambler& gambler)
{
    gambler.Run(0.7f);
    if (!IsAtLeisure())
        return;
    const Clicking::Widgets before = Clicking::FindWidgets();
    Clicking::Widgets now = before;
    std::set<std::string> reached;
    for (const auto& [from, start] : before)
        for (const KeyCode arrow :
             {KeyCode::UpArrow, KeyCode::DownArrow, KeyCode::LeftArrow, KeyCode::RightArrow})
        {
            // The cursor is set on the widget first, so that the arrow sets out from there.
            Input::Inject({.kind = InputEvent::Mouse, .position = start});
            // Letting go first makes the press a fresh one, even if the key was still down from
            // earlier.
            for (const bool isDown : {false, true, false})
            {
                Input::Inject({.kind = InputEvent::Key, .key = arrow, .isDown = isDown});
                gambler.Run(0.001f);
            }
            now = Clicking::FindWidgets();
            // Once anything has moved, the places noted at the start no longer hold, so the whole
            // check ends without a verdict.
            if (now != before)
                return;
            // An arrow counts as leading somewhere when the cursor stands exactly on another
            // widget's place. A cursor that stayed where it was proves nothing.
            for (const auto& [to, place] : now)
                if (place == Input::mousePosition && to != from)
                    reached.insert(to);
        }
    for (const auto& [name, place] : before)
        if (!reached.contains(name) && before.size() > 1)
            gambler.Complain("no arrow leads to " + name);
}

/// Nothing moves by itself.
void Rest(Gambler& gambler)
{
    gambler.LetGo();
    const bool isComing = !IsAtLeisure(); // to the menu, which may have news for him
    // Five seconds let earlier input run its course; only the one second after them is judged.
    gambler.Run(5);
    const Clicking::Widgets before = Clicking::FindWidgets();
    gambler.Run(1);
    if (const Clicking::Widgets after = Clicking::FindWidgets();
        !isComing && IsAtLeisure() && after != before)
        gambler.Complain("something moves by itself" + PrintChange(before, after));
}

bool IsAtHome()
{
    return std::ranges::any_of(Clicking::FindWidgets(),
                               [](const auto& one) { return one.first.ends_with("Home page/Safe/Battle"); });
}

void GoHome(Gambler& gambler)
{
    // With an empty first snapshot, PrintChange lists every widget in sight, which shows where he
    // got stuck.
    if (!Clicking::FindWay(gambler,
                           {"Answers/Yes", "Buttons/Yes", "Title page/Safe/Go on", "Column/Menu",
                            "Column/Surrender", "Room HUD/Safe/Menu", "Tools Menu/Exit", "Row/Auto"},
                           IsAtHome))
        gambler.Complain("no way leads home from " + Scene::GetActive().GetName() +
                         PrintChange({}, Clicking::FindWidgets()));
}

// Writes one line for each option, type after type in the order of the template arguments. Two
// such texts can be compared only if the options are found in the same order both times.
template <class... Options>
std::string PrintSettings()
{
    std::string text;
    const auto print = [&](const auto& options) {
        for (const auto& option : options)
            text += fmt::format("{}: {}\n", option->GetGameObject().name, option->value);
    };
    (print(World::FindAll<Options>()), ...);
    return text;
}

/// What he has set is still there when the game starts again.
void StartAgain(Gambler& gambler)
{
    constexpr auto print = &PrintSettings<OptionToggle, OptionDropdown, OptionSlider>;
    // Saving comes before the restart, so that a difference afterwards means a setting was stored
    // or read wrongly, not that it was never saved.
    Options::instance->Save();
    const std::string before = print();
    Program::Restart();
    if (const std::string after = print(); after != before)
        gambler.Complain("his settings are lost:\n" + before + "and now:\n" + after);
}

/// Saved campaigns, setups and maps.
void ForgetEverything()
{
    // The cached campaign has to go along with the files, or it would live on in memory after its
    // file is gone.
    std::filesystem::remove_all(Folders::GetPersistent());
    CampaignBase::cachedState.reset();
}

} // namespace

TEST(Chance, Menus)
{
    PlayRounds(60, [](Gambler& gambler) {
        ForgetEverything();
        // Declared before the program and therefore destroyed after it, so the mods outlast the
        // program that uses them.
        const InstalledMods mods;
        for (const char* const mod : {"sample-mutator", "sample-mode", "sample-skin"})
            if (gambler.Is(0.3f))
                mods.Add(mod);
        Program program;
        Clicking::ChooseScreen(gambler);
        Program::Restart();
        if (gambler.Is(0.2f)) // he has never been here before
        {
            Preferences::DeleteAll();
            Program::Open("GameLogin");
        }
        gambler.looks = {[&program](Gambler& he) {
            he.ComplainOf(program.log, {"botnames.txt"}); // he has written none
        }};
        for (int phase = 0; phase < 4; ++phase)
        {
            gambler.Follow(Clicking::whims, gambler.Between(2, 10));
            // StartAgain stands last because it restarts the program: the next phase then begins
            // with a freshly started one.
            for (const auto ask : {OpenAndClose, OpenAndClose, UseArrows, Rest, GoHome, StartAgain})
                ask(gambler);
        }
    });
    ForgetEverything();
    TestLevel::StartGame();
    TamberInput::Setup(Content::Get<GameObject>("player/keys").GetComponent<TamberInputPreset>());
    Program::Restart(); // without mods, in the usual language, with the usual keys
}
