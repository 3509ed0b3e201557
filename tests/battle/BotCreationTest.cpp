/*
 * Checks how many bots each team gets and in which order their names are given out. Both tests set
 * up the running battle after the level has loaded, then have ActorManager create the bots.
 */
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

#include <algorithm>

struct Teams
{
    int soldiers;
    float balance;
    int playerTeam;
    bool ignoreBalance;
    std::size_t blue, red;
};

TEST(BotCreation, TeamsAreAsLargeAsTheGameWants)
{
    // With the player on team 0, 50 soldiers become 24 and 25 bots, as he fills one place himself.
    // A balance of 0.9 changes nothing when ignored: 7 split into 4 and 3.
    for (const Teams& row : {Teams{50, 0.5f, 0, false, 24, 25}, Teams{7, 0.9f, -1, true, 4, 3},
                             Teams{10, 0, 1, false, 10, 0}, Teams{10, 0.25f, -1, false, 8, 2}})
    {
        const TestLevel level;
        GameModeParameters& game = CurrentBattle::GameParameters();
        game.actorCount = row.soldiers;
        game.balance = row.balance;
        game.playerTeam = row.playerTeam;
        ActorManager::instance->CreateDefaultAiActors(row.ignoreBalance);
        game.playerTeam = -1;
        EXPECT_EQ(ActorManager::ActorsOnTeam(0).size(), row.blue) << row.soldiers << " " << row.balance;
        EXPECT_EQ(ActorManager::ActorsOnTeam(1).size(), row.red) << row.soldiers << " " << row.balance;
    }
}

TEST(BotCreation, NamesComeAgainOnlyWhenAllAreTaken)
{
    const TestLevel level;
    ActorManager& manager = *ActorManager::instance;
    manager.actorNameSet.names = {"A", "B", "C"};
    manager.defaultActorNameSet.names = {"D", "E"};
    std::string names;
    for (int i = 0; i < 5; ++i)
    {
        manager.CreateAIActor(0);
        names += Ref<Fighter>(manager.actors.back())->name;
    }
    // Sorted apart because the order within a set is free, but the first must be used up before
    // the default one.
    std::ranges::sort(names.begin(), names.begin() + 3);
    std::ranges::sort(names.begin() + 3, names.end());
    EXPECT_EQ(names, "ABCDE");
}
