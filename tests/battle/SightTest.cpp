/*
 * Places soldiers of two teams, lets the level run and asks ActorManager who sees whom and how far
 * apart they are. Its answers are filled in while frames run, not at the moment of asking, so each
 * test must let time pass after it changes the scene. The tests cover what blocks sight, how soon
 * a change is noticed at different frame rates, sight that works in one direction only, and
 * soldiers removed in the middle of a game.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
struct Encounter
{
    const char* what;
    Vector3 blue, red;
    // Only the x size is tested for whether there is a wall, so a row that wants one needs a
    // positive width.
    Vector3 wall = {}; // its size, halfway between them; a wall of no width isn't there
    Layer layer = Layer::Scenery;
    bool canSee = true;
    // The straight line between the two, as in the last row: 120 metres across and 90 along give
    // 150.
    float distance = 0; // metres
};
} // namespace

TEST(Sight, SoldiersKnowWhomTheySeeAndHowFarAwayHeIs)
{
    for (const Encounter& row :
         {Encounter{"in the open", {0, 0, -10}, {0, 0, 10}, {}, Layer::Scenery, true, 20},
          Encounter{"a wall hides them", {0, 0, -10}, {0, 0, 10}, {8, 8, 1}, Layer::Scenery, false, 20},
          Encounter{"a low wall doesn't", {0, 0, -10}, {0, 0, 10}, {8, 1, 1}, Layer::Scenery, true, 20},
          Encounter{"a vehicle hides them", {0, 0, -10}, {0, 0, 10}, {8, 8, 1}, Layer::Vehicle, false, 20},
          Encounter{"leaves hide them", {0, 0, -10}, {0, 0, 10}, {8, 8, 1}, Layer::SightBlocker, false, 20},
          Encounter{"glass doesn't", {0, 0, -10}, {0, 0, 10}, {8, 8, 1}, Layer::Penetrable, true, 20},
          Encounter{"far away", {-60, 0, -45}, {60, 0, 45}, {}, Layer::Scenery, true, 150}})
    {
        const TestLevel level;
        Fighter &blue = Recruit::Add(0, row.blue).GetFighter(), &red = Recruit::Add(1, row.red).GetFighter();
        if (row.wall.x > 0)
            TestWorld::AddBox((row.blue + row.red) / 2, row.wall).GetGameObject().SetLayer(row.layer);
        // Must come before the level runs, since the first look would already give blue a target.
        EXPECT_EQ(ActorManager::GetNextTargetOfActor(blue), Ref<Fighter>()) << "nobody has looked yet";
        TestLevel::Run(0.5f);
        EXPECT_EQ(ActorManager::ActorsCanSeeEachOther(blue, red), row.canSee) << row.what;
        EXPECT_EQ(ActorManager::ActorsCanSeeEachOther(red, blue), row.canSee) << row.what;
        EXPECT_NEAR(ActorManager::ActorsDistance(red, blue), row.distance, 4) << row.what;
    }
}

TEST(Sight, IsAsQuickWithFewPicturesASecond)
{
    for (const float pictures : {20.0f, 60.0f, 200.0f}) // a second
    {
        const TestLevel level;
        const Ref<BoxCollider> wall = TestWorld::AddBox({0, 2, 0}, {60, 4, 1});
        std::vector<Ref<Actor>> soldiers[2];
        // Even numbers join team 0 at z = -8 and odd ones team 1 at z = 8, twelve on each side.
        // The wall at z = 0 is wide enough to hide all 144 pairs from each other.
        for (int i = 0; i < 24; ++i)
            soldiers[i % 2].push_back(Recruit::Add(i % 2, {i * 2.0f - 24, 0, i % 2 ? 8.0f : -8.0f}).actor);
        const auto seeAll = [&] {
            return std::ranges::all_of(soldiers[0], [&](const Ref<Actor>& a) {
                return std::ranges::all_of(soldiers[1], [&](const Ref<Actor>& b) {
                    return ActorManager::ActorsCanSeeEachOther(*a, *b);
                });
            });
        };
        // Two seconds of game time, whatever the frame rate.
        for (int i = 0; i < pictures * 2; ++i)
            World::RunFrame(1 / pictures);
        ASSERT_FALSE(seeAll());
        DestroyNow(wall->GetGameObject());
        int passed = 0;
        // Counts frames until the last pair has noticed that the wall is gone, and gives up after
        // three seconds. Half a second is expected at each rate: about 10 frames at 20 a second,
        // about 100 at 200.
        for (; passed < pictures * 3 && !seeAll(); ++passed)
            World::RunFrame(1 / pictures);
        EXPECT_NEAR(static_cast<float>(passed) / pictures, 0.5f, 0.15f) << pictures << " pictures a second";
    }
}

TEST(Sight, WhoeverStandsAmongLeavesSeesOutAndIsFoundByHisShots)
{
    const TestLevel level;
    Fighter &blue = Recruit::Add(0, {0, 0, -10}).GetFighter(),
            &red = Recruit::Add(1, {0, 0, 10}).GetFighter();
    // The leaves surround red himself, so they hide him from blue but don't keep him from looking
    // out.
    TestWorld::AddBox({0, 1, 10}, {2, 3, 2}).GetGameObject().SetLayer(Layer::SightBlocker);
    TestLevel::Run(1);
    EXPECT_TRUE(ActorManager::ActorsCanSeeEachOther(red, blue));
    EXPECT_FALSE(ActorManager::ActorsCanSeeEachOther(blue, red));
    // Stands in for his shots: once highlighted he is seen through the leaves, which are still
    // there.
    Ref<Actor>(red)->Highlight(4);
    TestLevel::Run(1);
    EXPECT_TRUE(ActorManager::ActorsCanSeeEachOther(blue, red));
}

TEST(Sight, SoldiersWhomAScriptRemovesAreMissedByNobody)
{
    const PlayedLevel level;
    Fighter& blue = TestLevel::AddSoldier(0, {3, 0, 5});
    // Held as a Ref because the soldier is destroyed below, while the other two stay to the end.
    const Ref<Fighter> gone = TestLevel::AddSoldier(1, {6, 0, 40});
    Fighter& red = TestLevel::AddSoldier(1, {6, 0, 60});
    blue.isInvulnerable = red.isInvulnerable = true;
    // The one to be removed comes first, so the squad has to find a new leader when he is gone.
    new Squad({gone->controller, red.controller}, {}, {}, {}, 0);
    TestLevel::Run(2);
    Destroy(gone->GetGameObject());
    Instantiate(Content::Get<Vehicle>("vehicles/jeep"), {.position = Vector3{-10, 0.8f, 0}})
        .rigidbody->SetVelocity({0, 0, 12}); // looks for people in its way
    // Brings red from about 55 metres to about 25 from blue, so a distance left over from before
    // the removal would fail the check below.
    red.GetTransform().SetPosition({6, 0, 30});
    TestLevel::Run(1);
    EXPECT_NEAR(ActorManager::ActorsDistance(blue, red), Distance(blue.Position(), red.Position()), 3);
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(1).size(), 1u);
    EXPECT_EQ(red.controller->GetSquad()->leader, red.controller);
}
