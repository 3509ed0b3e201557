/*
 * Checks that Escape undoes exactly one thing, wherever the player is. Print writes the present
 * state as text: the widgets that can be reached, and whether he types, pauses or fights. Check
 * takes its steps, remembers the text from before the last one, presses Escape and expects that
 * text again. The steps before the last stay done, so the checks of a test build on one another
 * and their order counts.
 */
#include "support/Hands.h"
#include "support/OpenedMap.h"
#include "support/PlayedLevel.h"
#include "support/Program.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Selectable.h"
#include "menus/MainMenu.h"
#include "ui/options/Options.h"

#include <gtest/gtest.h>

#include <variant>

namespace
{
using Step = std::variant<KeyCode, const char*>; // a key, or a widget

/// What the player can do just now.
std::string Print()
{
    // Reach depends on where widgets lie, so they are arranged before anything is asked. The short
    // run makes Print advance the game a little each time it is called.
    Canvas::ArrangeAll();
    Engine::Run(0.02f); // bars of lists show up
    std::string text;
    for (const Ref<Selectable>& widget : World::FindAll<Selectable>())
        if (widget->IsInteractable() && Pointers::CanReach(*widget))
            text += widget->GetGameObject().GetPath() + "\n";
    // The flags tell apart states that offer the same widgets, such as a field before and during
    // typing.
    return text + (Input::isTyping ? "types " : "") + (CurrentBattle::IsPaused() ? "paused " : "") +
           (Cursor::isLocked ? "fights" : "");
}

/// The last step opens something, and Escape takes back nothing else.
void Check(const char* what, const std::vector<Step>& steps)
{
    SCOPED_TRACE(what);
    KeyHands mouse;
    std::string before;
    for (const Step& step : steps)
    {
        // Overwritten at each step, so after the loop it holds the state just before the last one.
        // For "Places/Options", "Difficulty/List" that is the options with the list still closed.
        before = Print();
        if (const auto* const key = std::get_if<KeyCode>(&step))
            ArrowHands::Tap(*key);
        else
            mouse.Press(std::get<const char*>(step));
        Engine::Run(0.6f);
    }
    // Makes sure that the last step did something, or there would be nothing for Escape to take
    // back.
    EXPECT_NE(Print(), before);
    ArrowHands::Tap(KeyCode::Escape);
    EXPECT_EQ(Print(), before);
}
} // namespace

TEST(Escape, EndsOneThingInTheMenu)
{
    const Program program;
    const struct
    {
        const char* what;
        MainMenu::Page page;
        std::vector<Step> steps;
    } rows[]{{"the options", MainMenu::PAGE_MENU, {"Places/Options"}},
             {"an option's list", MainMenu::PAGE_MENU, {"Places/Options", "Difficulty/List"}},
             {"the wait for a key", MainMenu::PAGE_MENU, {"Places/Options", "Input tab/Area", "Jump/Key"}},
             {"the news", MainMenu::PAGE_PLAY, {"Corner/Notice"}},
             {"the player's name", MainMenu::PAGE_PLAY, {"Safe/Profile"}},
             {"its writing", MainMenu::PAGE_PLAY, {"Safe/Profile", "Nickname/Sheet/Name"}},
             {"match rewards", MainMenu::PAGE_PLAY, {"Corner/Match"}},
             {"the league", MainMenu::PAGE_PLAY, {"Corner/League"}},
             {"the armoury", MainMenu::PAGE_PLAY, {"Map panel/Safe/Start"}},
             {"its weapons", MainMenu::PAGE_PLAY, {"Map panel/Safe/Start", "Column/Primary"}},
             {"the list of modes", MainMenu::PAGE_INSTANT_ACTION, {"Map/Mode/List"}},
             {"the number of soldiers", MainMenu::PAGE_INSTANT_ACTION, {"Rules/Soldiers/Field"}}};
    for (const auto& row : rows)
    {
        // A row like the option's list leaves the options open, because its single Escape closes
        // the list alone. They are put away before the next row starts.
        Options::Hide();
        Program::Open("MainMenu");
        MainMenu::instance->OpenPageIndex(row.page);
        Check(row.what, row.steps);
    }
}

TEST(Escape, EndsOneThingBeforeTheFirstStart)
{
    const Program program;
    Preferences::DeleteAll(); // nobody has agreed yet
    Program::Open("GameLogin");
    Check("the privacy policy", {"Documents/Privacy"});
    Check("the list of what is collected", {"Documents/List"});
}

TEST(Escape, LeadsBackFromTheChoiceOfAMapToEdit)
{
    const Program program;
    Program::Open("MapEditor"); // without a map
    Check("a new map", {"Start/New Map"});
    Check("the list of maps", {"Start/Load Map"});
    // Opens one frame after the other without Escape between them. The second has to replace the
    // first, so that one Escape closes the frame and the next leads to the main menu.
    for (const char* const button : {"Start/Load Map", "Start/New Map"})
        KeyHands().Press(button);
    EXPECT_EQ(Print().find("Load Frame"), std::string::npos) << "both are open";
    ArrowHands::Tap(KeyCode::Escape);
    ArrowHands::Tap(KeyCode::Escape);
    EXPECT_TRUE(GameManager::IsInMainMenu());
}

TEST(Escape, EndsOneThingInABattle)
{
    const PlayedLevel level("outpost");
    Check("the menu", {KeyCode::Escape});
    Check("the options", {KeyCode::Escape, "Column/Options"});
    // The check before has closed the options but not the menu, so the path starts at the menu's
    // column.
    Check("an option's list", {"Column/Options", "Difficulty/List"});
    // One Escape for the options and one for the menu, so that F8 is pressed in the running
    // battle.
    ArrowHands::Tap(KeyCode::Escape);
    ArrowHands::Tap(KeyCode::Escape);
    Check("a photograph", {KeyCode::F8});
    Check("the squad's map", {KeyCode::B});
    Check("the deployment screen", {KeyCode::Return});
    Check("its weapons", {KeyCode::Return, "Column/Primary"});
}

TEST(Escape, EndsOneThingInTheMapEditor)
{
    const OpenedMap map("outpost");
    Check("a tool", {"Tools/Terrain"});
    Check("a window", {"Tools/Terrain", "Tools Menu/Help"});
    Check("a list in it", {"Tools Menu/Level", "Tabs/Atmosphere", "Presets/Choice"});
    Check("a search", {"Tools Menu/Place", "Assets/Search"});
}
