#include "chance/Clicking.h"
#include "chance/Legible.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"
#include "support/Program.h"

#include "engine/ui/Screen.h"
#include "localisation/Texts.h"

#include <fmt/format.h>

TEST(Chance, Screens)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr const char *levels[]{"outpost", "highland"}, *languages[]{"cn", "en", "ft"};
        constexpr KeyCode openers[]{KeyCode::Escape, KeyCode::Escape, KeyCode::Return,
                                    KeyCode::B,      KeyCode::M,      KeyCode::Tab};
        Preferences::SetText("Lang", gambler.AnyOf(languages));
        Screen::size = gambler.AnyOf(Clicking::sizes);
        const char* const name = gambler.AnyOf(levels);
        TestLevel::StartGame();
        Program::Restart(); // he may have changed any setting
        const PlayedLevel level(name);
        gambler.situation = fmt::format("{} on {} x {}", name, Screen::size.x, Screen::size.y);
        for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
        {
            gambler.Hold(gambler.AnyOf(openers), 0.1f);
            gambler.Run(0.5f);
            gambler.Follow(Clicking::whims, gambler.Between(1, 6));
            gambler.LetGo();
            gambler.Run(0.7f);
            LookForScrawl(gambler);
            if (PlaysOn::IsOver())
                break;
            PlaysOn::GoOn();
            if (const std::string fault = PlaysOn::FindFault(); !fault.empty())
                gambler.Complain(fault);
        }
    });
    Texts::SetupLanguage("cn");
}
