/*
 * Checks how squads get orders, move together and replace their leader, and how single soldiers
 * behave while they walk, run or fall. Most tests put a few soldiers into the same level, join
 * them in a squad and run time in small steps. Two use a whole battle with 24 actors instead: one
 * looks at how the orders are shared out, the other at whether a seed repeats the battle. Where a
 * test sets the goal itself, it stops the squad from getting other orders, which would lead the
 * men elsewhere.
 */
#include "support/BattleRecord.h"
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <utility>

namespace
{
GameModeParameters GetBattle()
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.actorCount = 24;
    parameters.balance = 0.5f;
    return parameters;
}
} // namespace

TEST(Squad, TheyShareTheWorkAndAllHaveSome)
{
    const TestLevel level("front", GetBattle());
    TestLevel::Run(10);
    for (const int team : {0, 1})
    {
        std::vector<Ref<Order>> orders;
        for (const Ref<Squad>& squad : ActorManager::GetSquadsOnTeam(team))
        {
            ASSERT_TRUE(squad->order);
            EXPECT_EQ(squad->order->source->owner, team);
            EXPECT_EQ(squad->leader, squad->members.front());
            // Squads may share an order, so each one is counted once. More than one per team has
            // to remain.
            if (std::ranges::find(orders, squad->order) == orders.end())
                orders.push_back(squad->order);
        }
        EXPECT_GT(orders.size(), 1u) << "not everybody runs to the same place";
    }
}

TEST(Squad, FollowersKeepTheirPlacesAndSomebodyElseLeadsWhenTheLeaderDies)
{
    const TestLevel level("front");
    Squad::Members members;
    // They start 8 m apart, the last one 24 m from the first, so they have to close up to meet the
    // limit of 15 m below.
    for (int i = 0; i < 4; ++i)
        members.push_back(TestLevel::AddSoldier(0, {static_cast<float>(i) * 8, 0, -70}).controller);
    Squad& squad = *new Squad(members, {}, {}, {}, 0);
    squad.autoAssignNewOrders = false;
    squad.SetFormation(FormationType::File);
    squad.SetFormationSize(3, 3);
    squad.MoveTo({0, 0, 60});
    TestLevel::Run(25);
    // The leader must have covered at least 30 m, so that the distances are those of a squad on
    // the move.
    EXPECT_GT(squad.leader->GetFighter().Position().z, -40);
    for (const Ref<AiActorController>& bot : squad.aiMembers)
        EXPECT_LT(Distance(bot->GetFighter().Position(), squad.leader->GetFighter().Position()), 15);

    // Held before the leader dies, because his death takes him out of the list and shifts the
    // others forward. No time passes between his death and the checks.
    const Ref<ActorController> second = squad.members.at(1);
    squad.leader->GetFighter().Die({}, {}, false);
    EXPECT_EQ(squad.members.size(), 3u);
    EXPECT_EQ(squad.leader, second);
}

TEST(Squad, NobodyCrouchesBetweenTwoSteps)
{
    const TestLevel level("front");
    Fighter& soldier = TestLevel::AddSoldier(0, {30, 0, -60});
    AiActorController& bot = *ActorManager::FindBot(soldier);
    for (int step = 1; step < 5; ++step)
    {
        // Steps of 2 m are so short that he keeps stopping and starting. Neither on the way nor in
        // the half second after it may he crouch.
        bot.GotoDirect(soldier.Position() + Vector3(0, 0, 2));
        while (bot.HasPath())
        {
            TestLevel::Run(0.1f);
            EXPECT_EQ(soldier.stance, Stance::Stand) << step;
        }
        TestLevel::Run(0.5f);
        EXPECT_EQ(soldier.stance, Stance::Stand) << "after step " << step;
    }
    // Once no further step follows, he has up to two more seconds to crouch. This shows that he
    // does it at all, or the checks above would mean nothing.
    for (int times = 0; times < 20 && soldier.stance != Stance::Crouch; ++times)
        TestLevel::Run(0.1f);
    EXPECT_EQ(soldier.stance, Stance::Crouch) << "he stays";
    bot.SprintFor(5);
    bot.GotoDirect(soldier.Position() + Vector3(0, 0, 30));
    // He starts from a crouch and must be upright within 0.4 seconds of setting out.
    TestLevel::Run(0.4f);
    EXPECT_EQ(soldier.stance, Stance::Stand) << "nobody runs bent down";
}

TEST(Squad, WhoeverRunsAfterHisLeaderDoesntStopRunningAtOnce)
{
    const TestLevel level("front");
    Squad::Members members;
    for (int i = 0; i < 4; ++i)
        members.push_back(TestLevel::AddSoldier(0, {static_cast<float>(i) * 3, 0, -90}).controller);
    Squad& squad = *new Squad(members, {}, {}, {}, 0);
    squad.autoAssignNewOrders = false;
    squad.MoveTo({0, 0, 90});
    TestLevel::Run(5);
    int changes = 0;
    std::array<bool, 4> ran{};
    for (int i = 0; i < 150; ++i)
    {
        TestLevel::Run(0.1f);
        // Starts with the second man, as the first one leads. exchange stores the new state and
        // returns the old one, so each switch between running and not running adds one, the first
        // start included.
        for (std::size_t who = 1; who < members.size(); ++who)
            changes += std::exchange(ran[who], members[who]->IsSprinting()) != members[who]->IsSprinting();
    }
    // Three men in 150 steps could make up to 450 changes; fewer than 30 means under ten for each
    // on average.
    EXPECT_LT(changes, 30) << "of three men in 15 seconds";
}

TEST(Squad, WhoeverJumpsKeepsHisOrderUntilHeLands)
{
    const TestLevel level("front");
    GameObject& roof = GameObject::Create("Roof");
    // The top of the roof is at 60.5 and its edge at x 20. For someone at height 70 above the
    // origin that is about 22 m away, the ground 70 m.
    roof.GetTransform().SetPosition({30, 60, 0});
    roof.GetTransform().SetLocalScale({20, 1, 20});
    roof.AddComponent<BoxCollider>();
    auto& ways = GameObject::Create("Ways").AddComponent<PathfindingManager>();
    ways.SetupCustomLevelPathfinding();
    // Comes after the setup, as the spawn points are matched with the navmeshes that it makes, the
    // roof included.
    ways.FindClosestNavmeshesToSpawnPoints();

    Fighter& soldier = TestLevel::AddSoldier(0, {0, 70, 0}); // the roof is nearer than the ground
    soldier.KnockOver({1, 0, 0});
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    const Squad& squad = *new Squad({soldier.controller}, points[0],
                                    OrderManager::Make(OrderType::Attack, points[0], points[4], true), {}, 0);
    TestLevel::Run(0.5f);
    ASSERT_TRUE(squad.order);
    EXPECT_EQ(squad.order->type, OrderType::Attack);
    // First he falls until the parachute opens, then the second loop follows him until it is gone
    // again. The order has to be the same kind at the end of both.
    while (!soldier.parachuteDeployed)
        TestLevel::Run(0.1f);
    const float before = soldier.Position().z;
    while (soldier.parachuteDeployed)
        TestLevel::Run(0.1f);
    EXPECT_EQ(squad.order->type, OrderType::Attack);
    EXPECT_GT(soldier.Position().z, before + 10) << "he glides towards his goal";
}

TEST(Squad, WhoHasLostEveryPlaceTakesOneBack)
{
    const TestLevel level("front");
    // Every place goes to the enemy before the squad exists, so it starts without an order and
    // with no place of its own.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->SetOwner(1, false);
    const Squad& squad = *new Squad({TestLevel::AddSoldier(0, {5, 0, -60}).controller}, {}, {}, {}, 0);
    TestLevel::Run(1);
    ASSERT_TRUE(squad.order);
    EXPECT_EQ(squad.order->type, OrderType::Attack);
    // The soldier stands at (5, 0, -60), so the target has to be a place close to him and not just
    // some enemy place.
    EXPECT_LT(Distance(squad.order->target->GetTransform().GetPosition(), {0, 0, -60}), 30);
}

TEST(Squad, StaysAtTheVeryPlaceThatItDefends)
{
    const TestLevel level("front");
    const Vector3 place{30, 0, -20};
    const Ref<SpawnPoint>& base = ActorManager::instance->spawnPoints[0];
    Order& order = OrderManager::Make(OrderType::Defend, base, base, true);
    // Replaces the position of the base as the place to defend. It is some 42 m from where he
    // starts, so he can't pass the check by standing still.
    order.SetOverrideTargetPosition(place);
    Squad& squad = *new Squad({TestLevel::AddSoldier(0, {0, 0, -50}).controller}, {}, order, {}, 0);
    squad.allowRequestNewOrders = false;
    TestLevel::Run(25);
    EXPECT_LT(Distance(squad.leader->GetFighter().Position(), place), 5);
}

TEST(Squad, TheSameSeedGivesTheSameBattleAgain)
{
    std::array<std::string, 2> reports;
    for (std::string& report : reports)
    {
        const GameModeParameters battle = GetBattle();
        // Set before the level is created, so that chance is the same from the setup of the level
        // onwards and not only once the battle runs.
        Random::Seed(5);
        const TestLevel level("front", battle);
        const BattleRecord& record = BattleRecord::Begin();
        TestLevel::Run(30);
        // Makes sure that there was a real fight, since two reports of nothing would be equal as
        // well.
        EXPECT_GT(record.shots, 100);
        report = record.PrintReport();
    }
    EXPECT_EQ(reports[0], reports[1]);
}
