/*
 * Looks up levels and modes by name or by path, and checks that a bad choice throws
 * std::invalid_argument with a reason. The good lookups come first; then a table pairs each bad
 * one with words that its message must contain.
 */
#include "support/Project.h"

#include "game/BattleChoice.h"
#include "game/Game.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

TEST(BattleChoice, WhatCannotBeHadIsRefusedWithAReason)
{
    Game::Start(InProject("content"));
    EXPECT_EQ(BattleChoice::FindLevel("outpost").sceneName, "outpost");
    EXPECT_TRUE(BattleChoice::FindLevel(InProject("content/levels/outpost.cwld")).isCustomMap);
    EXPECT_TRUE(BattleChoice::FindMode("Domination"));

    const struct
    {
        const char* said;
        std::function<void()> choose;
    } refused[] = {
        {"there is no level nowhere, but there are city, coastline",
         [] { BattleChoice::FindLevel("nowhere"); }},
        {"there is no level ../levels/island", [] { BattleChoice::FindLevel("../levels/island"); }},
        {"there is no map file nowhere.cwld", [] { BattleChoice::FindLevel("nowhere.cwld"); }},
        {"is a plan; build", [] { BattleChoice::FindLevel(InProject("mods/sample-map/meadow.json")); }},
        {"is a folder; build", [] { BattleChoice::FindLevel(InProject("mods/sample-arena")); }},
        {"there is no mode Chess, but there are PointMatch", [] { BattleChoice::FindMode("Chess"); }},
    };
    // Getting past choose() is itself a failure, and an exception of another type isn't caught
    // here, so it fails the test too.
    for (const auto& [said, choose] : refused)
        try
        {
            choose();
            ADD_FAILURE() << "not refused: " << said;
        }
        catch (const std::invalid_argument& error)
        {
            // Only a part is compared, so the rest of a message may change.
            EXPECT_NE(std::string(error.what()).find(said), std::string::npos) << error.what();
        }
}
