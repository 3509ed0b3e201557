/*
 * Plays rounds in which a random screen is used first and a level is then played with its screens
 * opened over it. Each of up to four phases taps an opening key, follows some whims, looks for
 * scrawl and plays on, until the game is over.
 */
#include "chance/Clicking.h"
#include "chance/Fumbling.h"
#include "chance/Scrawl.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"
#include "support/Program.h"

TEST(Chance, Screens)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr KeyCode openers[]{KeyCode::Escape, KeyCode::Escape, KeyCode::Return,
                                    KeyCode::B,      KeyCode::M,      KeyCode::Tab};
        Clicking::ChooseScreen(gambler);
        TestLevel::StartGame();
        Program::Restart(); // he may have changed any setting
        const PlayedLevel level(Fumbling::ChooseLevel(gambler));
        for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
        {
            gambler.Tap(gambler.AnyOf(openers), 0.5f);
            gambler.Follow(Clicking::whims, gambler.Between(1, 6));
            LookForScrawl(gambler);
            Fumbling::PlayOn(gambler);
        }
    });
}
