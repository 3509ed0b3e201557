/*
 * Sends a soldier on foot into a random level, where he fumbles with random devices for up to four
 * phases while LookForLies watches, and asks after each phase whether the game still plays as it
 * should.
 */
#include "chance/Fumbling.h"
#include "chance/Truth.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

namespace
{
constexpr const char* levels[]{"outpost", "island", "coastline", "highland", "city"};

void Fumble(Gambler& gambler)
{
    gambler.look = LookForLies;
    for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
    {
        gambler.Follow(Fumbling::WithAnyDevice(gambler), gambler.Between(2, 8));
        // Keys still held would disturb GoOn and the search for a fault.
        gambler.LetGo();
        if (PlaysOn::IsOver())
            return;
        PlaysOn::GoOn();
        if (const std::string fault = PlaysOn::FindFault(); !fault.empty())
            gambler.Complain(fault);
    }
}
} // namespace

TEST(Chance, OnFoot)
{
    PlayRounds(60, [](Gambler& gambler) {
        gambler.situation = gambler.AnyOf(levels);
        const PlayedLevel level(gambler.situation);
        Fumble(gambler);
    });
}
