/*
 * Restarts battles again and again and checks that no actors, bots or growing heap survive, and
 * that a restart gets back into the game without passing the main menu. Each test keeps a
 * TestLevel alive for its whole run, drives the game through GameManager and single frames, and
 * reads the outcome from static instances, looked up afresh after each restart.
 */
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "battle/LevelRegistry.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"

#include <gtest/gtest.h>

#include <limits>
#include <malloc.h>
#include <utility>

namespace
{
void Fight()
{
    for (const int team : {0, 1})
        for (int i = 0; i < 3; ++i)
            TestLevel::AddSoldier(team, {static_cast<float>(i), 0, team ? 10.0f : -10.0f});
    TestLevel::Run(0.3f);
}
} // namespace

TEST(Restart, LeavesNothingOfTheLastBattle)
{
    TestLevel level;
    long used = 0, growth = std::numeric_limits<long>::max();
    for (int i = 0; i <= 200; ++i)
    {
        Fight();
        TestLevel::Restart();
        // Messages kept from every round would themselves count as growth of the heap.
        level.log.texts.clear();
        const ActorManager& now = *ActorManager::instance;
        ASSERT_EQ(now.actors.size(), 1u) << "the spectator's own soldier";
        ASSERT_EQ(now.aliveActors[0].size() + now.aliveActors[1].size(), 0u);
        ASSERT_EQ(now.spawnPoints.size(), 2u);
        ASSERT_EQ(now.team0Bots + now.team1Bots, 0);
        if (i % 50 > 0)
            continue;
        // The heap is sampled at rounds 0, 50, 100, 150 and 200. The first two only set the base,
        // so three differences remain, and the smallest must stay under 3000 bytes per 50
        // restarts.
        const long before = std::exchange(used, static_cast<long>(mallinfo2().uordblks));
        if (i > 50)
            growth =
                std::min(growth, used - before); // leaks grow all the time, pools of objects now and then
    }
    EXPECT_LT(growth, 3000);
}

TEST(Restart, ShowsNoOrdersOfTheLastBattle)
{
    const TestLevel level("outpost"); // which takes a while to build
    GameManager::RestartLevel();
    // The test for frames == 0 forces one frame before ingame is read, as it may still be true
    // from the battle that is ending.
    for (int frames = 0; frames == 0 || !GameManager::instance->ingame; ++frames)
    {
        // Even frames press the key and odd ones release it, so that each press is a new one.
        frames % 2 ? Input::Release(KeyCode::F9) : Input::Press(KeyCode::F9);
        World::RunFrame(1 / 60.0f);
        ASSERT_LT(frames, 10000);
    }
}

TEST(Restart, LeadsPastTheMenu)
{
    const TestLevel level;
    GameManager::RestartLevel();
    for (int frames = 0; frames == 0 || !GameManager::instance->ingame; ++frames)
    {
        World::RunFrame(1 / 60.0f);
        ASSERT_FALSE(GameManager::IsInMainMenu());
        ASSERT_LT(frames, 1000);
    }
}

TEST(Restart, LeavesQuietlyWhileBotsManTheirNests)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.noVehicles = parameters.noTurrets = false;
    parameters.actorCount = 40;
    TestLevel level("island", parameters);
    TestLevel::Run(20);
    const int before = level.log.Count(LogKind::Error);
    GameManager::ReturnToMenu();
    Engine::Run(0.2f);
    // The message is built only on failure, so back() is not called while the counts agree.
    EXPECT_EQ(level.log.Count(LogKind::Error), before) << level.log.texts.back();
}
