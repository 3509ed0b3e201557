#include "chance/Fumbling.h"
#include "chance/Truth.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

TEST(Chance, OnFoot)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr const char* levels[]{"outpost", "island", "coastline", "highland", "city"};
        gambler.situation = gambler.AnyOf(levels);
        const PlayedLevel level(gambler.situation);
        gambler.look = LookForLies;
        for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
            Fumbling::Play(gambler);
    });
}
