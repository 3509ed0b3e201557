/*
 * Checks how the conquest opponent sees the board and what he makes of it. Two tests lay out a
 * CommandRoom from short board lines, build a WorldState on top of it, and compare distances or
 * the actions of ConquestAi with numbers known beforehand. The last one lets a Commander play
 * whole turns and looks at the battles he has noted. A room has to stand before a WorldState is
 * built, since that takes no arguments and finds the campaign by itself.
 */
#include "campaign/CampaignBase.h"
#include "campaign/LevelClickable.h"
#include "campaign/ai/ConquestAi.h"
#include "campaign/ai/WorldState.h"
#include "support/CommandRoom.h"
#include "support/Commander.h"

#include <algorithm>

TEST(Opponent, KnowsHowFarEverythingIs)
{
    const CommandRoom room(CommandRoom::MakeState({"Lighthouse 0 1", "Chapel 1 2 1", "Crossing 1 0"}));
    // The world is worked out anew at each call, so that a change to a level shows in the next
    // result. Distances are those of team 1: Chapel is its own and holds battalions, hence 0 to
    // its army and 1 to the enemy's in Lighthouse.
    const auto getDistances = [](const char* level) {
        const WorldState world;
        const LevelState& state = world.GetLevelState(CommandRoom::Find(level));
        return std::array{state.myHqDistance, state.enemyHqDistance, state.myArmyDistance,
                          state.enemyArmyDistance};
    };
    EXPECT_EQ(getDistances("Chapel"), (std::array{2, 3, 0, 1}));
    EXPECT_EQ(getDistances("OldTown"), (std::array{3, 2, 2, 2}));
    CommandRoom::Find("Crossing").SetMoveAgainEnabled(true); // then it costs nothing to leave it
    EXPECT_EQ(getDistances("OldTown"), (std::array{3, 2, 1, 2}));
    EXPECT_EQ(WorldState().GetLevelState(CommandRoom::Find("Chapel")).untappedSoldiers, 1);
}

TEST(Opponent, FindsWhatIsWorthDoing)
{
    struct Case
    {
        const char *what, *level;
        std::vector<std::string> board;
        ConquestAction::Type type;
        float score;
        int min;
    };
    // In numbers, the attack is worth 80 + 12 = 92 and the defence 0.2 * 80 * 0.5 = 8.
    for (const Case& row : {
             // The way to headquarters, and what a level brings: 80 for each 100 gold or 10 research. That
             // counts half where his own income is higher, for defence where it is lower
             Case{"an even attack",
                  "Lighthouse",
                  {"Lighthouse 0 2", "Chapel 1 2", "RedHq 1 0", "Airfield 1 0"},
                  ConquestAction::Attack,
                  80 + 0.5f * 0.3f * 80,
                  1},
             Case{"an empty level on the way",
                  "Lighthouse",
                  {"Chapel 1 1"},
                  ConquestAction::CaptureNeutral,
                  50,
                  1},
             Case{"a threatened one",
                  "Chapel",
                  {"Lighthouse 0 1", "Chapel 1 1"},
                  ConquestAction::Defend,
                  0.2f * 80 * 0.5f,
                  1},
         })
    {
        const CommandRoom room(CommandRoom::MakeState(row.board));
        const std::vector<ConquestAction> actions = ConquestAi::FindAndSortActions(WorldState());
        const auto found = std::ranges::find_if(actions, [&](const ConquestAction& action) {
            return action.destination->GetGameObject().name == row.level;
        });
        // Without a match the test has to end here, for the next lines read through found.
        ASSERT_NE(found, actions.end()) << row.what;
        EXPECT_EQ(found->type, row.type) << row.what;
        EXPECT_NEAR(found->decision.score, row.score, 0.01f) << row.what;
        EXPECT_EQ(found->decision.min, row.min) << row.what;
    }
}

TEST(Opponent, PlaysWholeCampaigns)
{
    const CommandRoom room;
    Commander player;
    for (int turn = 0; turn < 30; ++turn)
        player.PlayTurn();
    EXPECT_GT(std::ranges::count(player.battles, 1, &Commander::Battle::attacker), 0) << "it never attacked";
    EXPECT_EQ(CampaignBase::cachedState->turnNumber, 30);
}
